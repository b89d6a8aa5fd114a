/*
 * Joins the learner's path lists and the launch page into one list of subjects.
 */
import { pathLaunch } from '#demo-server/subjects/learning-paths/launched-paths';
import { pathList } from '#demo-server/subjects/learning-paths/learning-paths';
import type { Subject } from '#demo-server/world';

export const learningPaths: readonly Subject[] = [pathList, pathLaunch];
