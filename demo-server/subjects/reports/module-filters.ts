import type { Filter, Filters } from '#demo-server/subjects/reports/filter-rows';

const viewMode: Filter = ['dropdown', 'ViewMode', 'View Mode', ['Normal', 'History']];

const assessments: readonly Filter[] = [
  ['treeview', 'TopicIDs', 'Assessment Topic'],
  ['inputlist', 'AssessmentIDs', 'Assessment Name'],
  ['inputlist', 'CompetencyType', 'Competency Type'],
  ['inputlist', 'Competency', 'Competency'],
  ['inputlist', 'Proficiency', 'Proficiency'],
];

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

/** Of the reports on assessments, documents, requests, sign-ins, support and work on the job. */
export const moduleFilters: Readonly<Record<string, Filters>> = {
  'ASSESSMENT ASSESSMENTORGANIZATIONREPORT': { LI: assessments },
  'ASSESSMENT ASSESSMENTQUESTIONATTEMPTREPORT': {
    LI: assessments,
    TRANSACTION: [
      viewMode,
      [
        'inputlist',
        'AssessmentStatus',
        'Assessment Status',
        [
          { key: 'Passed', label: 'Has passed' },
          { key: 'Failed', label: 'Has failed' },
        ],
      ],
    ],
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
