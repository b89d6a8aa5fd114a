/** Feedback and surveys: paths and records. */
export const feedbackModuleKeys = {
  downloadFeedbackExcel: 'Admin/FeedbackManagement/DownloadFeedbackExcel',
  feedbackFormGet: 'v1/FeedBack/GetFeedbackForm',
  feedbackFormPost: 'v1/FeedBack/SubmitFeedbackForm',
  getModulesData: 'Admin/FeedbackManagement/ModuleObjects',
  remainingFeedback: 'v1/FeedBack/RemainingFeedback',
  remainingRatings: 'v1/FeedBack/RemainingRatings',
  uploadFeedbackData: 'Admin/FeedbackManagement/UploadFeedbackData',
  validateFeedbackData: 'Admin/FeedbackManagement/ValidateFeedbackData',
} as const;

/**
 * Despite the name, both paths lie under `v1/Catalogue` and not under `v1/FeedBack`: they concern
 * enrolments that a manager decides on, for which `feedback.ts` has the records
 * `CatalogueEnrolmentRequest` and `CatalogueApprovalRecord`.
 */
export const managerfeedback = {
  Approve: 'v1/Catalogue/ApproveEnrolment',
  Users: 'v1/Catalogue/EnrolmentRequests',
} as const;
