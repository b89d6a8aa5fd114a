import type { Edition } from '#data/edition';

/** What differs between the editions of the details page, beside the launch. */
export interface DetailsDifferences {
  /** Whether the passing score and expiry of the final assessment stand on certificates. */
  readonly certifiesAssessment: boolean;
  /** Whether all paths of the course show, or only the one that led here. */
  readonly showsAllPaths: boolean;
  readonly saysEnrolled: boolean;
  readonly pathWord: 'Elearning' | 'ELEARNING';
  /** Whether phones keep the paths and the steps of the one that led here, as the paths' pages do. */
  readonly keepsPath: boolean;
  /** Whether a path hears of its course when the learner has just joined it. */
  readonly tellsJoinedPath: boolean;
  /** Whether a download joins the path that led here first, as a launch does. */
  readonly joinsToDownload: boolean;
  /** Whether a phone without a network stays on the course when the next one of a path follows. */
  readonly followsOnlineOnly: boolean;
  /** Whether a learner who has completed the course hears of a new badge at once. */
  readonly showsNewBadges: boolean;
  /** What a course that can't be loaded is logged under: module, component, operation. */
  readonly failedLoad: readonly [string, string, string];
}

const failedLoad = ['Elearn', 'coursedetails', 'getCourseDetails'] as const;

export const detailsDifferences: Readonly<Record<Edition, DetailsDifferences>> = {
  business: {
    certifiesAssessment: true,
    showsAllPaths: true,
    saysEnrolled: true,
    pathWord: 'Elearning',
    keepsPath: false,
    tellsJoinedPath: true,
    joinsToDownload: false,
    followsOnlineOnly: false,
    showsNewBadges: true,
    failedLoad,
  },
  calculator: {
    certifiesAssessment: true,
    showsAllPaths: false,
    saysEnrolled: true,
    pathWord: 'Elearning',
    keepsPath: false,
    tellsJoinedPath: false,
    joinsToDownload: false,
    followsOnlineOnly: false,
    showsNewBadges: true,
    failedLoad,
  },
  b2c: {
    certifiesAssessment: false,
    showsAllPaths: false,
    saysEnrolled: false,
    pathWord: 'ELEARNING',
    keepsPath: true,
    tellsJoinedPath: true,
    joinsToDownload: true,
    followsOnlineOnly: true,
    showsNewBadges: false,
    failedLoad: ['Elearn', 'elearncourses', 'getCourseList'],
  },
};
