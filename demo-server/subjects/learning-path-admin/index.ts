/*
 * Gathers the subjects for administering learning paths, their groups, equivalences and
 * assignments into one list, through which the index of all subjects passes them on; a new subject
 * in this folder has to be added here.
 */
import { assessmentPaths } from '#demo-server/subjects/learning-path-admin/assessment-paths';
import { assignedLearning } from '#demo-server/subjects/learning-path-admin/assigned-learning';
import { equivalences } from '#demo-server/subjects/learning-path-admin/equivalences';
import { groups } from '#demo-server/subjects/learning-path-admin/groups';
import { pathEditor } from '#demo-server/subjects/learning-path-admin/path-editor';
import { pathLists } from '#demo-server/subjects/learning-path-admin/path-lists';
import type { Subject } from '#demo-server/world';

export const learningPathAdmin: readonly Subject[] = [
  pathLists,
  pathEditor,
  assessmentPaths,
  equivalences,
  groups,
  assignedLearning,
];
