/*
 * Gathers the four subjects on surveys, from requests for enrolment to the form builder, in one
 * list for the server to take up.
 */
import { enrolmentRequests } from '#demo-server/subjects/surveys/enrolment-requests';
import { feedbackImport } from '#demo-server/subjects/surveys/feedback-import';
import { formBuilder } from '#demo-server/subjects/surveys/form-builder';
import { feedback } from '#demo-server/subjects/surveys/feedback';
import type { Subject } from '#demo-server/world';

export const surveys: readonly Subject[] = [
  enrolmentRequests,
  feedback,
  feedbackImport,
  formBuilder,
];
