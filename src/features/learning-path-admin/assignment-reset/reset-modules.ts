/*
 * Holds the modules and the kinds of reset as plain data, from which the page builds its choices
 * and requests. A module names the service method that searches it and brings a `load` that
 * fetches its filters and shapes them. The page starts with the first module of the list.
 */
import { filtersOfAssessments } from '#data/reports/assessment-filters';
import { filtersOfCourses, unseenOfCourses } from '#data/reports/course-filters';
import { filtersOfPaths } from '#data/reports/path-filters';
import type { ResetType } from '#protocol/learning-path-admin/resets';
import type { FilterPlan } from '#ui/report-frame/filter-blocks';
import type { TabLook } from '#ui/tabs/tabs';

/** A module whose assignments can be reset. */
export interface ResetModule extends FilterPlan, TabLook {
  /**
   * Must be names of methods in `LearningInterventionResetService`, because the page calls
   * `service[search]`.
   */
  readonly search: 'searchCourses' | 'searchAssessment' | 'searchLearningPath';
}

const common = {
  unseen: unseenOfCourses,
  learning: 'REPORT_COURSES',
  records: 'REPORT_RECORDS',
} as const;

/**
 * Stands apart from its list entry because that needs the codes twice: as properties of the module
 * and as arguments in `load`.
 */
const courses = { moduleCode: 'ELEARN', reportName: 'COURSEINDIVIDUALREPORT' } as const;
const assessments = {
  moduleCode: 'ASSESSMENT',
  reportName: 'ASSESSMENTINDIVIDUALREPORT',
} as const;
const paths = { moduleCode: 'LEARNINGPATH', reportName: 'LEARNINGPATHINDIVIDUALREPORT' } as const;

/**
 * `satisfies` checks the entries without widening the list to a plain array, so `resetModules[0]`
 * is known to exist.
 */
export const resetModules = [
  {
    ...common,
    ...courses,
    key: courses.moduleCode,
    text: 'E-Learn',
    api: 'ElearnReports',
    search: 'searchCourses',
    // Gets the service as an argument, since these constants are made outside any injection
    // context.
    load: async (service, domainID) =>
      filtersOfCourses(await service.asyncApi(domainID, courses.moduleCode, courses.reportName)),
  },
  {
    ...common,
    ...assessments,
    key: assessments.moduleCode,
    text: 'Assessment',
    api: 'ElearnReports',
    search: 'searchAssessment',
    load: async (service, domainID) =>
      filtersOfAssessments(
        await service.asyncAssessmentApi(domainID, assessments.moduleCode, assessments.reportName),
        { topicsNarrow: true },
      ),
  },
  {
    ...common,
    ...paths,
    key: paths.moduleCode,
    text: 'Learning Path',
    api: 'ElearnReports',
    search: 'searchLearningPath',
    load: async (service, domainID) =>
      filtersOfPaths(await service.asyncLPApi(domainID, paths.moduleCode, paths.reportName), {
        choices: 'label',
      }),
  },
] as const satisfies readonly ResetModule[];

interface Reset {
  /**
   * Sent to the server as `ResetType`. The page also compares it with REMOVESTATUS to recognise
   * rows that need no reset.
   */
  readonly type: ResetType;
  readonly title: string;
  /** A line on what remains after the reset. */
  readonly about: string;
  /**
   * A text key. The page supplies `count` and `names` as its parameters and uses `title` for the
   * button.
   */
  readonly question: string;
  readonly done: string;
}

export const resets: readonly Reset[] = [
  {
    type: 'REMOVESTATUS',
    title: 'REMOVE_STATUS',
    about: 'REMOVE_STATUS_ABOUT',
    question: 'REMOVE_STATUS_QUESTION',
    done: 'RESETSTATUSSUCCSS',
  },
  {
    type: 'DEASSIGNMENT',
    title: 'DEASSIGN',
    about: 'DEASSIGN_ABOUT',
    question: 'DEASSIGN_QUESTION',
    done: 'RESETASSIGNMENTSUCCSS',
  },
  {
    type: 'REMOVEASSIGNMENT',
    title: 'REMOVE_ASSIGNMENT',
    about: 'REMOVE_ASSIGNMENT_ABOUT',
    question: 'REMOVE_ASSIGNMENT_QUESTION',
    done: 'RESETSTATUSSUCCSS',
  },
];
