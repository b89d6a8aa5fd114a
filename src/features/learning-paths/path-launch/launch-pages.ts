import type { LogPlace } from '#core/load';
import type { Edition } from '#data/edition';
import { olderRunWords, runWords, type StatusWords } from '#protocol/course-run/offline-run';
import type { PathNews } from '#protocol/learning-paths/paths';
import type { StepRules } from './launch-rules';

interface Opening extends Pick<PathNews, 'action' | 'moduleName'> {
  /** The names under which its failure is logged; by default those of other reports. */
  readonly place?: LogPlace;
}

/** The differences between the pages that start the steps of a path themselves. */
export interface LaunchPage {
  readonly rules: StepRules;
  /** The rules for phones, if they differ. */
  readonly phoneRules?: StepRules;
  /** The report to the path before it loads. */
  readonly opening?: Opening;
  /** The names under which a failed load is logged. */
  readonly place: LogPlace;
  /** When the path is named in later requests: when its page opens, or when a step starts. */
  readonly namesPath?: 'onOpening' | 'onLaunch';
  /** Whether a course's window knows the path to which the course belongs. */
  readonly tellsWindow: boolean;
  /** Whether the server hears at once that a step was started. */
  readonly tellsLaunch: boolean;
  /** Whether completed inner paths are reported each time that they load. */
  readonly tellsInnerPaths: boolean;
  /** The page's own words for the status of a course. */
  readonly words: StatusWords;
  /** Whether the end of a course is reported only if that completes its step. */
  readonly reportsClosedOnly: boolean;
  /** The shortest time in milliseconds until the path loads again. */
  readonly pause: number;
  /** The buttons of a step, beside the one that starts it. */
  readonly offers: readonly Offer[];
  /** The buttons of a step in the catalogue, for learners who don't have the path yet. */
  readonly catalogueOffers?: readonly Offer[];
  /** The server's word for the certificate of a path. */
  readonly certificate: 'LEARNINGPATH' | 'LearningPath';
  /** The kind of quiz within the page. Without one, assessments open on their own pages. */
  readonly quiz?: 'embedded' | 'player';
  /** The page to which the feedback form leads back. */
  readonly address: 'masterdetails' | 'withcoursedetails';
}

export type Offer = 'certificate' | 'document' | 'enrol' | 'feedback';

const loading: LogPlace = ['Learning Path', 'Learning Path Details', 'getLearningPathDetails'];

/** The report that only lets the service count the steps of a path. */
export const counting: Opening = { action: 'Percentage', moduleName: 'ELEARNING' };

const masterRules = { hasSeveralShares: true, opens: 'inTurn', saysStages: false } as const;

const master: LaunchPage = {
  rules: { ...masterRules, closes: 'word', locksUntilFeedback: true },
  // Phones store "Completed" for every success, also where the path wants "Passed".
  phoneRules: { ...masterRules, closes: 'reached' },
  opening: {
    ...counting,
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

/** The pages of paths that may contain other paths. */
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

const coursesRules = { hasSeveralShares: false, saysStages: false } as const;

/** The portal's page for a path of courses and assessments. */
export const coursesPage: LaunchPage = {
  rules: { ...coursesRules, closes: 'contains', opens: 'byCount', locksUntilFeedback: true },
  phoneRules: { ...coursesRules, closes: 'reached', opens: 'byShare' },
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
