/*
 * Lists the filters that each report offers, as tuples of a control type, a request key, a label
 * and, for some, the choices. Shared lists come first, and `moduleFilters` puts them together
 * under keys of two words with a space between. Within a report the filters are split into lists
 * such as `LI` and `TRANSACTION`. Everything is built once when the module loads, so reports that
 * name the same list share one object.
 */
import type { Filter, Filters } from '#demo-server/subjects/reports/filter-rows';

/**
 * Shared by the assessment records and the sign-in history. The record functions test for the
 * exact text "History", so that choice can't be renamed here alone.
 */
const viewMode: Filter = ['dropdown', 'ViewMode', 'View Mode', ['Normal', 'History']];

const yesOrNo = ['All', 'Yes', 'No'];
/**
 * Makes one filter that fills two request keys: `range('Duration', …)` has the key "Duration"
 * itself and the ends "DurationFrom" and "DurationTo".
 */
export const range = (key: string, name: string): Filter => [
  'text-range',
  key,
  name,
  [{ key: `${key}From` }, { key: `${key}To` }],
];

/** The filters for assessments. */
export const assessments: readonly Filter[] = [
  ['treeview', 'TopicIDs', 'Assessment Topic'],
  ['inputlist', 'AssessmentIDs', 'Assessment Name'],
  ['inputlist', 'QuestionBank', 'Question Bank'],
  ['treeview', 'QuestionCategoryIDs', 'Question Category'],
  ['multiselect', 'QuestionComplexityIDs', 'Question Complexity Level'],
  ['inputlist', 'CompetencyType', 'Competency Type'],
  ['inputlist', 'Competency', 'Competency'],
  ['inputlist', 'Proficiency', 'Proficiency'],
  ['inputlist', 'LearningInterventionGroupIDs', 'LI Group'],
  ['multiselect', 'AssessmentLevel', 'Assessment Level', ['Beginner', 'Intermediate', 'Advanced']],
  ['dropdown', 'AssessmentSequence', 'Assessment Sequence', ['PRE', 'POST']],
  ['dropdown', 'AssessmentStatus', 'Assessment Status', ['Active', 'Inactive']],
  ['dropdown', 'Catalogue', 'In the catalogue', ['Yes', 'No']],
  ['switch-control', 'AssessmentMandatory', 'Mandatory', yesOrNo],
  ['dropdown', 'ScoreDisplayType', 'Score display type', ['Highest Score', 'Average Score']],
  ['switch-control', 'CertificateAvailable', 'Certificate available', yesOrNo],
  range('MinimumPassing', 'Minimum passing score'),
  range('Duration', 'Duration in minutes'),
  range('NumberofAttempts', 'Attempts allowed'),
];

/** The filters for assessments in reports, whose records have another status under that name. */
const reportedAssessments = assessments.filter(([, key]) => key !== 'AssessmentStatus');

/**
 * Uses the key that `reportedAssessments` leaves out, so a report never has two filters writing to
 * "AssessmentStatus". The caller gives the choices because their keys differ by report: one takes
 * them from the position in its list, where "Failed" gets "1", so the order matters there.
 */
const assessmentRecords = (statuses: NonNullable<Filter[3]>): readonly Filter[] => [
  viewMode,
  ['inputlist', 'AssessmentStatus', 'Assessment Status', statuses],
];

/**
 * Both library reports use this object, so a change here reaches both. `LI` and `li` are separate
 * keys that differ only in case. "Views" has the shape that `range` makes, and the records read
 * its two ends, "ViewsFrom" and "ViewsTo".
 */
const documents: Filters = {
  LI: [
    ['treeview', 'TopicIDs', 'Topic'],
    ['inputlist', 'LanguageIDs', 'Language'],
    ['inputlist', 'DocTypeIDs', 'Format'],
    ['inputlist', 'Shelf', 'Shelf', ['Quay', 'Yard']],
    ['text', 'DocumentName', 'Name of the document'],
  ],
  li: [['text', 'OldName', 'Former name']],
  TRANSACTION: [
    ['text-range', 'Views', 'Times opened', [{ key: 'ViewsFrom' }, { key: 'ViewsTo' }]],
  ],
};

/**
 * The filters of reports on assessments, documents, requests, sign-ins, support and learning at
 * work.
 */
export const moduleFilters: Readonly<Record<string, Filters>> = {
  'ASSESSMENT ASSESSMENTINDIVIDUALREPORT': {
    LI: reportedAssessments,
    TRANSACTION: assessmentRecords(
      ['Not Attempted', 'Failed', 'Passed'].map((label, i) => ({ key: String(i), label })),
    ),
  },
  'ASSESSMENT ASSESSMENTORGANIZATIONREPORT': { LI: reportedAssessments },
  'ASSESSMENT ASSESSMENTQUESTIONATTEMPTREPORT': {
    LI: reportedAssessments,
    TRANSACTION: assessmentRecords([
      { key: 'Passed', label: 'Has passed' },
      { key: 'Failed', label: 'Has failed' },
    ]),
  },
  'LIBRARY LIBRARYINDIVIDUALREPORT': documents,
  'LIBRARY LIBRARYORGANIZATIONREPORT': documents,
  'LEARNINGPATH LEARNINGPATHREFERENCEREPORT': {
    LI: [
      ['text', 'LPName', 'Learning Path Name'],
      ['inputlist', 'LearningPathIDs', 'Learning path', ['Safe on the quay', 'Radio']],
      ['inputlist', 'Trade', 'Trade'],
    ],
  },
  'TRAINING CLASSROOMTRAININGNEWREQUESTREPORT': {
    LI: [
      ['text', 'RequestMessage', 'Training asked for'],
      ['datepicker', 'RequestDate', 'Asked on'],
    ],
  },
  'LOGIN LOGINHISTORYREPORT': { LI: [viewMode, ['datepicker', 'AccessDate', 'Signed in on']] },
  'IMSREPORT IMSGENERALREPORT': {
    LI: [
      ['text', 'Subject', 'Subject'],
      ['dropdown', 'TicketStatus', 'Status', ['Open', 'Closed']],
    ],
  },
  'OJT OJTINDIVIDUALREPORT': {
    LI: [
      ['inputlist', 'FormCodes', 'OBPF Name'],
      ['inputlist', 'TaskGroups', 'Task group', ['Before the shift', 'During the shift']],
    ],
    li: [['text', 'OldCode', 'Former code']],
  },
};
