import { type ReportField, requestNames } from '#data/reports/report-fields';
import type { FlatReportFilter } from '#data/reports/report-filter-util';
import type { AssessmentListQuery } from '#protocol/assessments/assignment';

/** The members of the request in their order, with the filters whose values they get. */
const texts = {
  topicIDs: 'TopicIDs',
  assessmentIDs: 'AssessmentIDs',
  questionBank: 'QuestionBank',
  questionCategoryIDs: 'QuestionCategoryIDs',
  questionComplexityIDs: 'QuestionComplexityIDs',
  competency: 'Competency',
  proficiency: 'Proficiency',
  learningInterventionGroupIDs: 'LearningInterventionGroupIDs',
  assessmentLevel: 'AssessmentLevel',
  catalogue: 'Catalogue',
  assessmentMandatory: 'AssessmentMandatory',
  assessmentSequence: 'AssessmentSequence',
  assessmentStatus: 'AssessmentStatus',
} as const;
const numbers = {
  minimumPassingFrom: 'MinimumPassingFrom',
  minimumPassingTo: 'MinimumPassingTo',
  durationFrom: 'DurationFrom',
  durationTo: 'DurationTo',
  attemptsFrom: 'NumberofAttemptsFrom',
  attemptsTo: 'NumberofAttemptsTo',
} as const;
const heeded: ReadonlySet<string> = new Set([...Object.values(texts), ...Object.values(numbers)]);

/**
 * The search request for the values of the filters. Filters that the tenant doesn't have are left
 * out.
 */
export function assessmentQuery(domainID: number, filters: FlatReportFilter): AssessmentListQuery {
  const text = (name: keyof typeof texts) => ({ [name]: filters[texts[name]] });
  const number = (name: keyof typeof numbers) => {
    const value = filters[numbers[name]];
    return { [name]: value === undefined ? null : Math.trunc(Number(value) || 0) };
  };
  return {
    domainID,
    ...text('topicIDs'),
    ...text('assessmentIDs'),
    assessmentName: '',
    ...text('questionBank'),
    ...text('questionCategoryIDs'),
    ...text('questionComplexityIDs'),
    scoreDisplayType: '',
    ...number('minimumPassingFrom'),
    ...number('minimumPassingTo'),
    ...text('competency'),
    ...text('proficiency'),
    ...text('learningInterventionGroupIDs'),
    ...text('assessmentLevel'),
    ...text('catalogue'),
    certificateAvailable: '',
    ...text('assessmentMandatory'),
    ...text('assessmentSequence'),
    ...text('assessmentStatus'),
    startDate: '',
    endDate: '',
    ...number('durationFrom'),
    ...number('durationTo'),
    ...number('attemptsFrom'),
    ...number('attemptsTo'),
  };
}

/** Whether the search can use one of the tenant's filters. */
export function narrowsAssessments(field: ReportField): boolean {
  // This filter only limits the choice of competencies.
  if (field.name === 'CompetencyType') return true;
  return requestNames(field).some((name) => heeded.has(name));
}
