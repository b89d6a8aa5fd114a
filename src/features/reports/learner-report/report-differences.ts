import type { Edition } from '#data/edition';
import type { Paper } from '#ui/print/report-output';

/** One of the learner's own reports. All texts are text keys. */
export interface OwnReport {
  readonly title: string;
  /** The file name of the chart as a picture; missing if it can't be saved as one. */
  readonly png?: string;
  readonly pdf?: string;
  readonly paper?: Paper;
  /** Whether the report can be limited to one course or assessment. */
  readonly hasItems?: boolean;
  /** Whether the chart only counts statuses. Scores and dates then show in the table alone. */
  readonly countsStates?: boolean;
}

export interface ReportDifferences {
  readonly trail: readonly [label: string, title: string];
  /** The type of the first report, which also shows after a reset. */
  readonly first: number;
  /** Whether the side that was last open on the home page decides which tab opens. */
  readonly remembersTeam: boolean;
  /** Whether the learner's records load at once, not with the first report that needs them. */
  readonly loadsAtOnce: boolean;
  /** Whether the first report can be limited to a course also before a reset. */
  readonly listsAtOnce: boolean;
  /** The reports by their types at the server. */
  readonly own: Readonly<Record<number, OwnReport>>;
  /** The title of a report whose type is unknown. */
  readonly otherTitle: string;
  /** Whether a value in a user master limits the values of the next one. */
  readonly narrows: boolean;
  /** The chosen values of all user masters as they are sent; "" for none. */
  readonly sentMasters: (chosen: readonly string[]) => string;
  /** Whether the team has a report that goes down level by level, and charts that can be saved. */
  readonly hasDrillDown: boolean;
}

const learner: ReportDifferences = {
  trail: ['REPORT', 'REPORT'],
  first: 1,
  remembersTeam: true,
  loadsAtOnce: true,
  listsAtOnce: false,
  own: {
    1: {
      title: 'ELEARNCOMPATIBILITY',
      png: 'COURSECOMPLETION',
      pdf: 'COURSECOMPLETION',
      paper: 'B4',
      countsStates: true,
    },
    2: {
      title: 'ELEARNATTEMPTHISTORY',
      png: 'COURSEATTEMPTHISTORY',
      pdf: 'ELEARNATTEMPTHISTORY',
      paper: 'B3',
      hasItems: true,
    },
    3: {
      title: 'ASSESSATTEMPTHISTORY',
      png: 'ASSESSATTEMPTHISTORY',
      pdf: 'ASSESSATTEMPTHISTORY',
      paper: 'B3',
      hasItems: true,
    },
    4: {
      title: 'ASSESSMENTPASSING',
      png: 'ASSESSMENTPASSING',
      pdf: 'ASSESSMENTPASSING',
      paper: 'B3',
      hasItems: true,
      countsStates: true,
    },
    5: {
      title: 'CLASSROOMATTENDANCE',
      png: 'ATTENDANCE',
      pdf: 'CLASSROOMATTENDANCE',
      paper: 'B4',
      hasItems: true,
      countsStates: true,
    },
    6: {
      title: 'LEARNINGPATHCOMP',
      png: 'LEARNINGPATHCOMP',
      pdf: 'LEARNINGPATHCOMP',
      paper: 'B4',
      hasItems: true,
      countsStates: true,
    },
  },
  otherTitle: 'ELEARNCOMPATIBILITY',
  narrows: true,
  sentMasters: (chosen) => chosen.filter(Boolean).join(),
  hasDrillDown: true,
};

const portal: ReportDifferences = {
  trail: ['Report', 'Reports'],
  first: 6,
  remembersTeam: false,
  loadsAtOnce: false,
  listsAtOnce: true,
  own: {
    1: { title: 'COURSECOMPLETION', pdf: 'COURSECOMPLETION', countsStates: true },
    2: { title: 'COURSEATTEMPTHISTORY', pdf: 'COURSEATTEMPTHISTORY', hasItems: true },
    3: { title: 'ASSESSATTEMPTHISTORY', pdf: 'ASSESSATTEMPTHISTORY', hasItems: true },
    4: {
      title: 'ASSESSMENTPASSING',
      pdf: 'ASSESSMENTPASSING',
      hasItems: true,
      countsStates: true,
    },
    5: { title: 'ATTENDANCE', pdf: 'ATTENDANCE', hasItems: true, countsStates: true },
    6: { title: 'LEARNINGPATHCOMP', pdf: 'LEARNINGPATHCOMP', countsStates: true },
    7: { title: 'CERTIFICATEEARNED', hasItems: true },
    8: { title: 'MASTERMINDREPORT' },
    9: { title: 'QUIZREPORT' },
    10: { title: 'TOP3PERFORMERS' },
  },
  otherTitle: 'LEARNINGPATHCOMP',
  narrows: false,
  sentMasters: (chosen) => chosen.map((id) => `${id || 0},`).join(''),
  hasDrillDown: false,
};

export const reportDifferences: Readonly<Record<Edition, ReportDifferences>> = {
  business: learner,
  calculator: learner,
  b2c: portal,
};
