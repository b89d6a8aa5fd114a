import type { Edition } from '#data/edition';

/** The differences between the editions in a course's page, except for the launch. */
export interface DetailsDifferences {
  /** Whether certificates show the passing score and expiry of the final assessment. */
  readonly certifiesAssessment: boolean;
  /** Whether all learning paths with the course show, or only the one that led here. */
  readonly showsAllPaths: boolean;
  readonly saysEnrolled: boolean;
  readonly pathWord: 'Elearning' | 'ELEARNING';
  /** Whether phones store the learning paths and their steps here, as the pages of paths do. */
  readonly keepsPath: boolean;
  /** Whether a path counts its progress when the learner has just joined it. */
  readonly tellsJoinedPath: boolean;
  /** Whether a download first adds the learner to the path that led here, as a launch does. */
  readonly joinsToDownload: boolean;
  /** Whether phones without a network stay on the course instead of opening the next step. */
  readonly followsOnlineOnly: boolean;
  /** Whether the learner is congratulated on a new badge when he has completed the course. */
  readonly showsNewBadges: boolean;
  /** Module, component and operation under which a failed load is logged. */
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
