/** Assessments, questions and their assignment: paths and records. */
export const assessModule = {
  assessment: 'v1/Assess/Assessment/',
  assessmentlistwithtopic: 'v1/Assess/AssessmentListWithTopic',
  attempts: 'v1/Assess/Attempts',
  catalogueListWithTopic: 'v1/Catalogue/CatalogueListWithTopic',
  details: 'v1/Assess/Details',
  expiryComment: 'v1/Assess/ExpiryComment',
  learningPathAssessmentDetails: 'v1/Assess/LearningPathAssessmentDetails',
  status: 'v1/Assess/Status',
} as const;

/**
 * Unlike the paths of `assessModule`, these have no "v1/" in front. They don't begin with a slash
 * either, so whatever joins them to a base address has to supply it. `as const` keeps each path as
 * a literal type, so a changed path changes the type too.
 */
export const UnlockAssessment = {
  locked: 'Admin/AssessManagement/LockedAssessment',
  unlockAssess: 'Admin/AssessManagement/UnlockAssessment',
} as const;

/**
 * Two pairs of keys share a path: `Category` with `categoryListDetails`, and `Complexity` with
 * `complexityListDetails`. A path therefore doesn't tell which key was used, and a change to one
 * of a pair has to be made to the other if they are to stay alike. `getAssessmentList` and
 * `getAssessmentsLists` are easily confused but lead to different paths, AssessmentList and
 * AssessmentSearch.
 */
export const AdminAssessment = {
  assignAssessment: 'Admin/AssignmentManagement/AssessmentToUser',
  Category: 'Admin/AssessManagement/Category',
  categoryListDetails: 'Admin/AssessManagement/Category',
  Complexity: 'Admin/AssessManagement/Complexity',
  complexityListDetails: 'Admin/AssessManagement/Complexity',
  downloadQuestionImportExcel: 'Admin/AssessManagement/DownloadQuestionImportExcel',
  downloadQuestionModifyExcel: 'Admin/AssessManagement/DownloadQuestionModifyExcel',
  getAssessmentDetails: 'Admin/AssessManagement/AssessmentDetails',
  getAssessmentList: 'Admin/AssessManagement/AssessmentList',
  getAssessmentName: 'Admin/AssessManagement/AssessmentName',
  getAssessmentsLists: 'Admin/AssessManagement/AssessmentSearch',
  getbatchName: 'Admin/TrainingManagement/Batch',
  getCompetency: 'Admin/Competency/CompetencyProficiencyType',
  getCourseName: 'Admin/CourseManagement/CourseName',
  getQuestionBankName: 'Admin/AssessManagement/QuestionBank',
  getQuestionDetail: 'Admin/AssessManagement/QuestionDetails',
  getQuestions: 'Admin/AssessManagement/Question',
  getTrainingCategory: 'Admin/MasterManagement/Category',
  getTrainingList: 'Admin/TrainingManagement/TrainingName',
  LearningInterventionsAssignment: 'Admin/AssignmentManagement/LearningInterventionToUser',
  LearningPathName: 'Admin/LearningPathManagement/LearningPathName',
  ManageCategory: 'Admin/AssessManagement/ManageCategory',
  ManageComplexity: 'Admin/AssessManagement/ManageComplexity',
  saveAssessment: 'Admin/AssessManagement/SaveAssessment',
  uploadQuestionBank: 'Admin/AssessManagement/UploadQuestionBank',
} as const;
