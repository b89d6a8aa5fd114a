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
}

const portal: LaunchDifferences = {
  done: 'COMPLETED',
  begun: 'incomplete',
  tellsAllPaths: false,
  pathWord: 'ELEARNING',
};
export const launchDifferences: Readonly<Record<Edition, LaunchDifferences>> = {
  business: { done: 'Completed', begun: 'InProgress', tellsAllPaths: true, pathWord: 'Elearning' },
  calculator: { ...portal, pathWord: 'Elearning' },
  b2c: portal,
};
