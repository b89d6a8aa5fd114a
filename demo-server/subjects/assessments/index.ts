/*
 * Collects the subjects about assessments in one array, from the list and its categories to the
 * editor and the unlocking. It adds no behaviour of its own; a new subject of this folder has to
 * be entered here to belong to it.
 */
import { assessmentCategories } from '#demo-server/subjects/assessments/categories';
import { assessmentList } from '#demo-server/subjects/assessments/assessments';
import { assessmentAssignment } from '#demo-server/subjects/assessments/assignment';
import { assessmentEditor } from '#demo-server/subjects/assessments/editor';
import { lockedAssessments } from '#demo-server/subjects/assessments/locked';
import { questionStore } from '#demo-server/subjects/assessments/question-store';
import { questions } from '#demo-server/subjects/assessments/questions';
import type { Subject } from '#demo-server/world';

export const assessments: readonly Subject[] = [
  assessmentList,
  assessmentCategories,
  assessmentAssignment,
  questionStore,
  lockedAssessments,
  assessmentEditor,
  questions,
];
