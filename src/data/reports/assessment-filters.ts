/*
 * Builds the filter fields of assessment reports from lists that the report service has loaded.
 * The rows of AssessmentReportFilter are split into those about learning and those about records,
 * and each part becomes a group of fields. The learning fields also get a table that tells, by
 * label, where a field's entries come from and which members hold their text, id and parent.
 * Nothing is kept between calls.
 */
import {
  type FieldList,
  type FieldOptions,
  recordRows,
  type ReportFilters,
  rowsFor,
} from './report-fields';
import { ReportFilterUtil } from './report-filter-util';
import type { ReportService } from './report.service';

/**
 * Taken from what the service returns, so a change of its answer shows up here as a type error.
 */
type AssessmentLists = Awaited<ReturnType<ReportService['asyncAssessmentApi']>>;

interface AssessmentFilterOptions extends Pick<FieldOptions, 'others'> {
  /** Whether ticked topics leave only their own assessments on offer. */
  readonly topicsNarrow?: boolean;
}

const ofAssessments: FieldOptions = { first: { '*': 'All', 'Assessment Sequence': 'Both' } };
const ofRecords: FieldOptions = { first: { '*': 'All', 'View Mode': 'Normal' } };

/**
 * By what assessments, and what people have done of them, can be narrowed. Requests tell the labels
 * of ticks in the records' lists unless they want the keys.
 */
export function filtersOfAssessments(
  lists: AssessmentLists,
  { others = 'label', topicsNarrow = false }: AssessmentFilterOptions = {},
): ReportFilters | undefined {
  const rows = lists.AssessmentReportFilter;
  // No rows give undefined, not two empty groups, so callers have to handle both outcomes.
  if (!rows.length) return undefined;
  return {
    learning: ReportFilterUtil.dynamicFieldsCreate(
      rowsFor('LI', rows),
      assessmentLists(lists, topicsNarrow),
      ofAssessments,
    ),
    records: ReportFilterUtil.dynamicFieldsCreate(recordRows(rows), {}, { ...ofRecords, others }),
  };
}

/**
 * Topics get `narrows` only on request: spreading false adds no key at all, so the member is then
 * missing instead of being undefined.
 */
function assessmentLists(
  lists: AssessmentLists,
  topicsNarrow: boolean,
): Readonly<Record<string, FieldList>> {
  // Proficiencies come nested in their competencies and are flattened below. Two competencies with
  // three proficiencies and none give three entries, each with the code and name of its
  // competency.
  const { competency, competencyType } = lists.Competency;
  return {
    'ASSESSMENT TOPIC': {
      entries: lists.AssessmentTopic,
      text: 'name',
      id: 'topicID',
      parent: 'parentID',
      ...(topicsNarrow && { narrows: 'AssessmentIDs' }),
      isLeftOut: true,
    },
    'ASSESSMENT NAME': { entries: lists.AssessmentName, text: 'name', id: 'assessmentID' },
    'QUESTION CATEGORY': {
      entries: lists.QuestionCategory,
      text: 'name',
      id: 'categoryID',
      parent: 'parent_ID',
      isLeftOut: true,
    },
    'QUESTION BANK': { entries: lists.QuestionBankName, text: 'QuestionBank', id: 'QuestionBank' },
    'QUESTION COMPLEXITY LEVEL': {
      entries: lists.QuestionComplexityLevel,
      text: 'name',
      id: 'complexityID',
    },
    'LI GROUP': {
      entries: lists.AssessmentInterventionGroup,
      text: 'name',
      id: 'learningInterventionGroupID',
    },
    'COMPETENCY TYPE': {
      entries: competencyType,
      text: 'competencyTypeName',
      id: 'competencyTypeCode',
      narrows: 'Competency',
    },
    COMPETENCY: {
      entries: competency,
      text: 'competencyName',
      id: 'competencyCode',
      narrows: 'Proficiency',
    },
    PROFICIENCY: {
      entries: competency.flatMap(({ proficiency = [], competencyCode, competencyName }) =>
        proficiency.map((one) => ({ ...one, competencyCode, competencyName })),
      ),
      text: 'proficiencyName',
      id: 'proficiencyCode',
    },
  };
}
