/*
 * Turns the course controls of a report form into its criteria and into the saved filter that
 * travels inside them. courseCriteria reads the controls field by field, while savedFilter lists
 * them as pairs of name and value. Both take their days from rangeText, so the two forms agree on
 * the dates.
 */
import type { UserFilterField } from '#protocol/reports/paths';
import { readableDay, yearFirst } from '#protocol/dates';
import type { ChoiceID } from '../choice-field/choice-field';
import type { Ends } from '../day-field/range-field';

/** The controls, in the order in which a saved filter names them. */
export interface CourseControls {
  readonly getCourseGroup: readonly ChoiceID[];
  readonly getCourseName: readonly ChoiceID[];
  readonly lastAccessDate: Ends;
  readonly history: string;
  readonly courseStatus: string;
  readonly assessmentScoreFron: string;
  readonly assessmentScoreTo: string;
  readonly userCompletiontatus: string;
  readonly catalogue: string;
  readonly courseLevel: string;
  readonly courseDetail: string;
}

/** Made anew for each form, which marks what it holds. */
export const newControls = (): CourseControls => ({
  getCourseGroup: [],
  getCourseName: [],
  lastAccessDate: { from: '', to: '' },
  history: 'Normal',
  courseStatus: 'All',
  assessmentScoreFron: '',
  assessmentScoreTo: '',
  userCompletiontatus: 'All',
  catalogue: 'All',
  courseLevel: 'All',
  courseDetail: 'All',
});

/** The chosen criteria as a saved filter stores them. */
export interface SavedCourseFilter {
  readonly userFilterFiled: readonly Omit<UserFilterField, 'isMasterData'>[];
}

/** The criteria that narrow a report to certain courses. */
export interface CustomizeReportCriteria {
  readonly LearningInterventionGroupID: string;
  readonly TopicID: number | string;
  readonly ModuleIDs: string;
  readonly FromAccessDate: string;
  readonly ToAccessDate: string;
  readonly FromModuleScore: string;
  readonly ToModuleScore: string;
  readonly ReportType: string;
  readonly ModuleStatus: string;
  readonly UserModuleStatus: string;
  readonly ModuleMandatory: string;
  readonly ModuleLevel: string;
  readonly Catalogue: string;
  readonly CourseStatus: string;
  readonly userFilter: SavedCourseFilter;
}

export function courseCriteria(controls: CourseControls, TopicID: number): CustomizeReportCriteria {
  const { courseStatus, getCourseGroup, getCourseName, lastAccessDate } = controls;
  // "05/03/2021 - 19/03/2021" gives "05/03/2021 " and " 19/03/2021", blanks included. This needs
  // days written without hyphens. An empty range splits into a single "", and the default fills
  // the second day.
  const [FromAccessDate = '', ToAccessDate = ''] = rangeText(lastAccessDate).split('-');
  // The status goes out twice: "All" stays in ModuleStatus but becomes "" in CourseStatus.
  return {
    LearningInterventionGroupID: getCourseGroup.join(),
    TopicID,
    ModuleIDs: getCourseName.join(),
    FromAccessDate,
    ToAccessDate,
    FromModuleScore: controls.assessmentScoreFron,
    ToModuleScore: controls.assessmentScoreTo,
    ReportType: controls.history,
    ModuleStatus: courseStatus,
    UserModuleStatus: controls.userCompletiontatus,
    ModuleMandatory: controls.courseDetail,
    ModuleLevel: controls.courseLevel,
    Catalogue: controls.catalogue,
    CourseStatus: courseStatus === 'All' ? '' : courseStatus,
    userFilter: savedFilter(controls, TopicID),
  };
}

/** The empty criteria, which the page gets at first. */
export function noCriteria({ userFilter, ...criteria }: CustomizeReportCriteria) {
  // TopicID becomes "" as well, which its type allows. Only userFilter keeps what it holds.
  const empty = Object.keys(criteria).map((name) => [name, '']);
  return { ...(Object.fromEntries(empty) as typeof criteria), userFilter };
}

function savedFilter(controls: CourseControls, topicID: number): SavedCourseFilter {
  const { getCourseGroup, getCourseName, lastAccessDate } = controls;
  // Entries follow the order in which keys are first set: the three added names, then the
  // controls. Setting lastAccessDate after the spread replaces its two ends with text but keeps
  // its place.
  const values: Readonly<Record<string, unknown>> = {
    CourseGroup: getCourseGroup.join(),
    Topic: topicID,
    CourseName: getCourseName.join(),
    ...controls,
    lastAccessDate: rangeText(lastAccessDate),
  };
  // Drops "", 0 and empty lists, while "All" and "Normal" stay. Untouched controls with topic 0
  // thus leave six entries, from history to courseDetail.
  const userFilterFiled = Object.entries(values)
    .filter(([, value]) => (Array.isArray(value) ? value.length : value))
    .map(([filedName, filedValue]) => ({ filedId: 0, filedName, filedValue, filedFlag: true }));
  return { userFilterFiled };
}

/** "05/03/2021 - 19/03/2021"; the blanks belong to the two days that are sent. */
function rangeText({ from, to }: Ends): string {
  const dayOf = (text: string) => readableDay(yearFirst(text), '1');
  // A range with only one end counts as none, so a single day never narrows the report.
  return from && to ? `${dayOf(from)} - ${dayOf(to)}` : '';
}
