import type { LogPlace } from '#core/load';
import type { Edition } from '#data/edition';
import { olderRunWords, runWords, type StatusWords } from '#protocol/course-run/offline-run';
import type { PathNews } from '#protocol/learning-paths/paths';
import type { StepRules } from './launch-rules';

/** What differs between the pages that launch the steps of a path themselves. */
export interface LaunchPage {
  readonly rules: StepRules;
  /** On phones, where it differs. */
  readonly phoneRules?: StepRules;
  /** What the path hears before it is loaded. */
  readonly opening?: Pick<PathNews, 'action' | 'moduleName'> & {
    /** Where its failure belongs in the log, if not where that of other news does. */
    readonly place?: LogPlace;
  };
  /** Where a path that doesn't load belongs in the log. */
  readonly place: LogPlace;
  /** Where requests learn which path they are about: from its page, or from the launched step. */
  readonly namesPath?: 'onOpening' | 'onLaunch';
  /** Whether a course's window learns which path holds it. */
  readonly tellsWindow: boolean;
  /** Whether the path hears at once that a step was launched. */
  readonly tellsLaunch: boolean;
  /** Whether finished inner paths are reported each time that they load. */
  readonly tellsInnerPaths: boolean;
  /** What the page itself calls the status of a course. */
  readonly words: StatusWords;
  /** Whether the path hears of an ended course only when that closes its step. */
  readonly reportsClosedOnly: boolean;
  /** Milliseconds before the path loads again, at least. */
  readonly pause: number;
  /** What a step offers beside its launch. */
  readonly offers: readonly Offer[];
  /** The same below the catalogue, where nobody has joined the path yet. */
  readonly catalogueOffers?: readonly Offer[];
  /** What the server calls the certificate of a path. */
  readonly certificate: 'LEARNINGPATH' | 'LearningPath';
  /** The quiz that the page holds; without one, assessments open on their own pages. */
  readonly quiz?: 'embedded' | 'player';
  /** Where the feedback form leads back to. */
  readonly address: 'masterdetails' | 'withcoursedetails';
}

export type Offer = 'certificate' | 'document' | 'enrol' | 'feedback';

const loading: LogPlace = ['Learning Path', 'Learning Path Details', 'getLearningPathDetails'];

const masterRules = { hasSeveralShares: true, opens: 'inTurn', saysStages: false } as const;

const master: LaunchPage = {
  rules: { ...masterRules, closes: 'word' },
  // A phone writes "Completed" for every good end, also where the path asks for "Passed".
  phoneRules: { ...masterRules, closes: 'reached' },
  opening: {
    action: 'Percentage',
    moduleName: 'ELEARNING',
    place: ['CourseDeatilsModule', 'CourseDeatilsComponent', 'ionViewDidEnter'],
  },
  place: loading,
  namesPath: 'onOpening',
  tellsWindow: false,
  tellsLaunch: false,
  tellsInnerPaths: false,
  words: olderRunWords,
  reportsClosedOnly: false,
  pause: 0,
  offers: ['feedback'],
  catalogueOffers: ['enrol', 'feedback'],
  certificate: 'LEARNINGPATH',
  quiz: 'embedded',
  address: 'masterdetails',
};

const portalRules = { closes: 'reached', hasSeveralShares: false, saysStages: true } as const;

/** A path whose steps can be paths. */
export const masterPages: Readonly<Record<Edition, LaunchPage>> = {
  business: master,
  calculator: master,
  b2c: {
    rules: { ...portalRules, opens: 'afterDone' },
    opening: { action: 'UpdateLearningPath', moduleName: 'ALL' },
    place: loading,
    namesPath: 'onLaunch',
    tellsWindow: true,
    tellsLaunch: true,
    tellsInnerPaths: true,
    words: runWords,
    reportsClosedOnly: false,
    pause: 500,
    offers: ['certificate', 'document', 'enrol', 'feedback'],
    certificate: 'LearningPath',
    quiz: 'player',
    address: 'masterdetails',
  },
};

/** The portal's page for a path of courses and assessments. */
export const coursesPage: LaunchPage = {
  rules: { closes: 'contains', hasSeveralShares: false, opens: 'byCount', saysStages: false },
  phoneRules: { closes: 'reached', hasSeveralShares: false, opens: 'byShare', saysStages: false },
  place: ['Learning Path With Course Details', 'Learning Path Details', 'getLearrningPathDetails'],
  tellsWindow: false,
  tellsLaunch: true,
  tellsInnerPaths: false,
  words: runWords,
  reportsClosedOnly: true,
  pause: 150,
  offers: ['certificate', 'feedback'],
  certificate: 'LearningPath',
  address: 'withcoursedetails',
};
