/*
 * Lists the filters that a report or a search offers, as rows in a fixed order. Filters are
 * written as short tuples in groups that several reports share, and one table puts the groups
 * together by module code and report name. A request picks its entry there, adds the searchable
 * fields of the users or the company, and has each tuple spelt out as a row. Keys such as TopicIDs
 * or FromScore are the same words by which course records are later tested, so both places have to
 * change together.
 */
import { assessments, moduleFilters, range } from '#demo-server/subjects/reports/module-filters';
import { companyDefinitionsOf, definitionsOf } from '#demo-server/subjects/users/definitions';
import { companyMasters, mastersOf } from '#demo-server/subjects/users/masters';
import type { Call } from '#demo-server/world';
import type { ReportFilterRow } from '#protocol/reports/paths';

/** A filter: its type, key and name, and its values. */
export type Filter = readonly [
  type: string,
  key: string,
  name: string,
  choices?: readonly (string | { readonly key: string; readonly label?: string })[],
];

/**
 * An entry may set both `LI` and `li`. The spelling goes into the row as FilterUseBy, so the two
 * can't be merged without changing the answer.
 */
export interface Filters {
  /** The filters for the records, beside those for users. */
  readonly LI?: readonly Filter[];
  /** `LI` in small letters, as the service has it for some reports. */
  readonly li?: readonly Filter[];
  /**
   * Filters for what a person did with the item, such as a status or a score, and not for the item
   * itself.
   */
  readonly TRANSACTION?: readonly Filter[];
  /** The filters for users; the usual ones by default. */
  readonly USER?: readonly Filter[];
}

/**
 * Used when an entry doesn't name USER, and also when a report has no entry at all. An entry with
 * an empty list turns them off.
 */
const usualFields: readonly Filter[] = [
  ['text', 'UserCode', 'User code'],
  ['text', 'FirstName', 'First name'],
  ['text', 'LastName', 'Last name'],
  ['text', 'Email', 'E-mail address'],
  ['datepicker', 'DateOfJoining', 'Date of joining'],
  ['dropdown', 'Active', 'Active', ['Yes', 'No']],
];

/**
 * Filters without choices go out with an empty FilterValue, so the row itself brings no values to
 * pick from. CourseDuration only names the range: the course records are tested by the keys of its
 * two ends, DurationFrom and DurationTo.
 */
const courses: readonly Filter[] = [
  ['treeview', 'TopicIDs', 'Course Topic'],
  ['inputlist', 'RefCourseIDs', 'Course Name'],
  ['inputlist', 'CategoryIDs', 'Category'],
  ['inputlist', 'LearningInterventionGroupIDs', 'LI Group'],
  ['inputlist', 'CompetencyType', 'Competency Type'],
  ['inputlist', 'Competency', 'Competency Name'],
  ['inputlist', 'Proficiency', 'Proficiency'],
  ['inputlist', 'LanguageIDs', 'Course Language'],
  ['inputlist', 'CourseType', 'Course Type', ['SCORM Course', 'Video Course', 'Audio Course']],
  ['dropdown', 'Level', 'Course Level', ['Beginner', 'Intermediate', 'Advanced']],
  [
    'text-range',
    'CourseDuration',
    'Course Duration',
    [{ key: 'DurationFrom' }, { key: 'DurationTo' }],
  ],
  ['tag-chips', 'Keywords', 'Words in the course name'],
];

/** Filters for courses that only administrators have. */
const published: readonly Filter[] = [
  ['dropdown', 'CourseStatus', 'Active or inactive', ['Active', 'Inactive']],
  ['dropdown', 'Catalogue', 'In the catalogue', ['Yes', 'No']],
];

/**
 * Course records compare both of these with the same feedback id, so choosing different ids in the
 * two leaves no course.
 */
const feedback: readonly Filter[] = [
  ['inputlist', 'UserFeedback', 'User Feedback'],
  ['inputlist', 'ManagerFeedback', 'Manager Feedback'],
];

/**
 * The status words must stay as they are, with the space in "Not Started", because course records
 * compare them whole.
 */
const courseRecords: readonly Filter[] = [
  ['dropdown', 'ViewMode', 'View Mode', ['Normal', 'History']],
  ['inputlist', 'UserCourseStatus', 'Course Status', ['Not Started', 'In Progress', 'Completed']],
  ['datepicker', 'LastAccessedDate', 'Last Accessed Date'],
  ['text-range', 'Score', 'Score', [{ key: 'FromScore' }, { key: 'ToScore' }]],
];

/**
 * The ends of a range don't follow one pattern: those of ManDays are MDFrom and MDTo, while
 * TrainingSession puts From and To after its full key. So the keys of the ends can't be derived
 * from the filter's key and are written out.
 */
const trainings: readonly Filter[] = [
  ['text', 'BatchName', 'Batch Name'],
  ['text', 'TrainerName', 'Trainer Name'],
  ['text', 'Agenda', 'Agenda'],
  ['datepicker', 'TrainingStartDate', 'Training Start Date'],
  ['datepicker', 'TrainingEndDate', 'Training End Date'],
  [
    'text-range',
    'TrainingSession',
    'Number Of Sessions',
    [{ key: 'TrainingSessionFrom' }, { key: 'TrainingSessionTo' }],
  ],
  ['text-range', 'ManDays', 'Man Days', [{ key: 'MDFrom' }, { key: 'MDTo' }]],
  ['inputlist', 'TrainingName', 'Training Name'],
  ['inputlist', 'TrainingCategory', 'Training Category'],
  ['inputlist', 'Language', 'Language'],
  ['inputlist', 'VenueDetails', 'Venue Details'],
  ['inputlist', 'LibraryDoc', 'Library_Doc'],
  [
    'inputlist',
    'TrainingStatus',
    'Training Status',
    ['Available', 'Completed', 'Cancelled', 'Configure', 'Expired'],
  ],
  ['inputlist', 'SelectAssessment', 'Select Assessment'],
  ['inputlist', 'UserFeedback', 'User Feedback'],
  ['inputlist', 'ManagerFeedback', 'Manager Feedback'],
  ['inputlist', 'TrainerFeedback', 'Trainer Feedback'],
];

/**
 * About a participant's answer and not about the training, so the reports list it under
 * TRANSACTION, beside the filters above.
 */
const trainingRecords: readonly Filter[] = [
  [
    'inputlist',
    'TrainingAcceptanceStatus',
    'Training Acceptance Status',
    ['Accepted', 'Rejected', 'Cancelled', 'No Response'],
  ],
];

/**
 * A single filter and not a list, so the organisation report can put it before those for courses.
 * "All" sets no limit, as the course records skip a filter with that value.
 */
const mandatory: Filter = ['switch-control', 'Mandatory', 'Mandatory', ['All', 'Yes', 'No']];

/**
 * Where key and label differ, the label is the wording for people and the key the value behind it:
 * "Not passed" stands for Failed. Changing a label is harmless to the key, but not the other way
 * round.
 */
const lockedRecords: readonly Filter[] = [
  [
    'inputlist',
    'UserAssessmentStatus',
    'What became of it',
    [
      { key: 'Failed', label: 'Not passed' },
      { key: 'Not Attempted', label: 'Never begun' },
    ],
  ],
  ['datepicker', 'AccessDate', 'Last accessed'],
  ['datepicker', 'AssignedDate', 'Assigned'],
  ['datepicker', 'StartDate', 'Starts'],
  ['datepicker', 'DueDate', 'Due'],
  ['datepicker', 'ExpiryDate', 'Expires'],
  range('OverdueCount', 'Days overdue'),
  range('TimeSpent', 'Minutes spent'),
  range('Attempts', 'Attempts made'),
  range('Score', 'Score'),
];

/**
 * One object shared by three learning path reports, so a change here reaches all of them. Yes and
 * no, and active and inactive, have the keys "1" and "0".
 */
const paths: Filters = {
  LI: [
    ['text', 'LPName', 'Learning Path Name'],
    ['treeview', 'LPTopic', 'Learning Path Topic'],
    [
      'inputlist',
      'LIinLearningPath',
      'LI Included In Learning Path',
      [
        { key: 'ELEARNING', label: 'Courses' },
        { key: 'ASSESSMENT', label: 'Assessments' },
        { key: 'TMS', label: 'Trainings' },
      ],
    ],
    ['inputlist', 'LIGroup', 'LI Group'],
    [
      'dropdown',
      'LPStatus',
      'Active or inactive',
      [
        { key: '1', label: 'Active' },
        { key: '0', label: 'Inactive' },
      ],
    ],
    [
      'dropdown',
      'CertificateAvailable',
      'Certificate available',
      [
        { key: '1', label: 'Yes' },
        { key: '0', label: 'No' },
      ],
    ],
    range('Steps', 'Number of steps'),
  ],
  TRANSACTION: [
    [
      'inputlist',
      'LearningPathStatus',
      'Learning Path Status',
      ['Not Started', 'In Progress', 'Completed'],
    ],
  ],
};

/**
 * The filters by module code and report name. Pages that aren't named have only those for users.
 */
const reports: Readonly<Record<string, Filters>> = {
  'RIGHTS AUTHORITYMANAGEMENT': { USER: [] },
  'UserManagement UserManagement': { USER: [] },
  'CompanyManagement CompanyManagement': { USER: [] },
  'ELEARN COURSEINDIVIDUALREPORT': { LI: [...courses, ...published], TRANSACTION: courseRecords },
  'ELEARN COURSEMANDATORYREPORT': { LI: courses, TRANSACTION: courseRecords },
  'ELEARN COURSEORGANIZATIONREPORT': { LI: [mandatory, ...courses] },
  'ELEARN COURSEFEEDBACKREPORT': { LI: [...feedback, ...courses], TRANSACTION: courseRecords },
  'ASSESSMENT UNLOCKASSESSMENT': { LI: assessments, TRANSACTION: lockedRecords },
  'LEARNINGPATH LEARNINGPATHINDIVIDUALREPORT': paths,
  'LEARNINGPATH LEARNINGPATHSUMMARYREPORT': paths,
  'LEARNINGPATH LEARNINGPATHORGREPORT': paths,
  'TRAINING CLASSROOMTRAININGINDIVIDUALREPORT': { LI: trainings, TRANSACTION: trainingRecords },
  'TRAINING CLASSROOMTRAININGFEEDBACKREPORT': { LI: trainings, TRANSACTION: trainingRecords },
  ...moduleFilters,
  'BOMCAL ADDEDARTICALPSREPORT': { LI: [['text', 'ArticleID', 'Article number']] },
  'BOMCAL WISHLISTREPORT': { LI: [['text', 'ArticleID', 'Article number']] },
  'BOMCAL USERACCESSREPORT': { LI: [['datepicker', 'DateAccessed', 'Opened on']] },
  'POINT POINTSINDIVIDUALREPORT': {
    li: [['text-range', 'Points', 'Point Filter', [{ key: 'StepsFrom' }, { key: 'StepsTo' }]]],
  },
  'ORGANISATIONPOINT POINTORGANISATIONREPORT': {
    LI: [
      ['dropdown', 'Validity', 'Validity', ['Valid', 'Lapsed']],
      ['datepicker', 'EarnedOn', 'Earned on'],
      ['inputlist', 'PointActivity', 'Point Activity'],
      ['inputlist', 'PointLevel', 'Point Level', ['Bronze', 'Silver']],
    ],
    li: [['text', 'PointCode', 'Point code']],
  },
  'COUPONCODE COUPONCODEDETAILREPORT': {
    LI: [
      ['text', 'CouponCode', 'Coupon code'],
      ['dropdown', 'CouponStatus', 'Status', ['Active', 'Expired']],
      ['text-range', 'Price', 'Price', [{ key: 'FromPrice' }, { key: 'ToPrice' }]],
    ],
    TRANSACTION: [
      ['dropdown', 'ViewMode', 'View Mode', ['Normal', 'History']],
      ['datepicker', 'UsedOn', 'Used on'],
    ],
  },
};

/** The filters that a report or a search offers. */
export function filterRows({ tenant, query }: Call): ReportFilterRow[] {
  // Both parts and their capitals must match the table, as in "ELEARN COURSEMANDATORYREPORT". A
  // missing parameter leaves its side of the space empty; the lookup then finds no entry, and only
  // filters for users are left.
  const name = `${query.get('ModuleCode') ?? ''} ${query.get('ReportName') ?? ''}`;
  // Defaults replace only what is undefined. `USER: []` therefore stays empty, and a search such
  // as UserManagement offers just the fields that are marked as searchable.
  const { USER = usualFields, LI = [], li = [], TRANSACTION = [] } = reports[name] ?? {};
  // Only the first tenant sells courses for coupons.
  if (name.startsWith('COUPONCODE') && tenant.kind !== 'b2b') return [];
  // The search for companies has fields of its own. Definitions and masters must come from the
  // same side, since they are matched by id below.
  const [known, offered] = name.startsWith('CompanyManagement')
    ? [companyDefinitionsOf(tenant), companyMasters(tenant)]
    : [definitionsOf(tenant), mastersOf(tenant)];
  // Holds the ids as text, which is why KeyID is turned into text before the lookup.
  const searchable = new Set(
    known.definitions.filter(({ record }) => record['allowSearch']).map(({ id }) => id),
  );
  // KeyName serves as both key and name. FilterID comes after the spread because row sets it to 0,
  // and the real id has to win.
  const masters = offered
    .filter(({ KeyID }) => searchable.has(String(KeyID)))
    .map(({ KeyID, KeyName }) => ({
      ...row('USERMASTER', ['inputlist', KeyName, KeyName]),
      FilterID: KeyID,
    }));
  // Numbered only after the groups are joined, so the sequence runs from 1 without gaps. With the
  // six usual fields and two masters, the first filter under `LI` gets 9.
  return [
    ...USER.map((filter) => row('USER', filter)),
    ...masters,
    ...LI.map((filter) => row('LI', filter)),
    ...li.map((filter) => row('li', filter)),
    ...TRANSACTION.map((filter) => row('TRANSACTION', filter)),
  ].map((one, i) => ({ ...one, Sequence: i + 1 }));
}

/**
 * Sequence is 0 only for the moment, until filterRows numbers the joined list.
 */
function row(FilterUseBy: string, filter: Filter): ReportFilterRow {
  const [FilterType, FilterKey, FilterName, choices] = filter;
  // A plain text serves as both key and label: "Yes" becomes {"key":"Yes","label":"Yes"}. Objects
  // pass unchanged, so the ends of a range that have no label stay without one.
  const items = choices?.map((one) => (typeof one === 'string' ? { key: one, label: one } : one));
  return {
    FilterUseBy,
    FilterType,
    FilterID: 0,
    FilterKey,
    FilterName,
    FilterValue: items ? JSON.stringify(items) : '',
    Placeholder: null,
    Sequence: 0,
  };
}
