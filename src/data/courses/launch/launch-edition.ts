import { olderRunWords, runWords, type StatusWords } from '#protocol/course-run/offline-run';
import type { PathNews } from '#protocol/learning-paths/paths';
import type { Edition } from '../../edition';

/** What differs between the editions when a course is launched. */
export interface LaunchDifferences {
  /** Status words that the client itself reports. */
  readonly done: string;
  readonly begun: string;
  /** Whether every path that holds the course hears of it, or only the one that led here. */
  readonly tellsAllPaths: boolean;
  readonly pathWord: PathNews['moduleName'];
  /** What a phone calls a status without asking the server. */
  readonly offline: StatusWords;
  /**
   * Whether the path hears of every launch, and before anything else. Others hear afterwards, and of
   * what lies on the phone only where that has no run-time of its own.
   */
  readonly tellsPathFirst: boolean;
  /** The operation that the log names when a path can't be told of a downloaded course. */
  readonly offlineTeller: 'getLearningPathDetails' | 'launchCourse';
}

const portal: LaunchDifferences = {
  done: 'COMPLETED',
  begun: 'incomplete',
  tellsAllPaths: false,
  pathWord: 'ELEARNING',
  offline: runWords,
  tellsPathFirst: true,
  offlineTeller: 'launchCourse',
};
export const launchDifferences: Readonly<Record<Edition, LaunchDifferences>> = {
  business: {
    done: 'Completed',
    begun: 'InProgress',
    tellsAllPaths: true,
    pathWord: 'Elearning',
    offline: runWords,
    tellsPathFirst: false,
    offlineTeller: 'getLearningPathDetails',
  },
  calculator: { ...portal, pathWord: 'Elearning', offline: olderRunWords, tellsPathFirst: false },
  b2c: portal,
};
