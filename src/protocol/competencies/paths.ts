/** Competencies, needs analysis and on-the-job training: paths and records. */
export const competency = {
  AddCompetency: 'Admin/Competency/AddCompetency',
  AddCompetencyType: 'Admin/Competency/AddCompetencyType',
  AddProficiency: 'Admin/Competency/AddProficiency',
  Competencies: 'Admin/Competency/Competencies',
  competencyMasterMapping: 'Admin/Competency/CompetencyMasterMapping',
  CompetencyProficiencyMappingData: 'Admin/Competency/CompetencyProficiencyMappingData',
  CompetencyTypes: 'Admin/Competency/CompetencyTypes',
  GetCompetencyProficiencyMappingData: 'Admin/Competency/GetCompetencyProficiencyMappingData',
  GetProficiencies: 'Admin/Competency/GetProficiencies',
  importCompetencyProficiency: 'Admin/Competency/ImportCompetencyProficiency',
  importCompetencyProficiencyRoleMapping: 'Admin/Competency/ImportCompetencyProficiencyRoleMapping',
  ModifyCompetency: 'Admin/Competency/ModifyCompetency',
  ModifyCompetencyProficiencyMappingData: 'Admin/Competency/ModifyCompetencyProficiencyMappingData',
  ModifyCompetencyType: 'Admin/Competency/ModifyCompetencyType',
  ModifyProficiency: 'Admin/Competency/ModifyProficiency',
  RemoveCompetency: 'Admin/Competency/RemoveCompetency',
  RemoveCompetencyProficiencyMappingData: 'Admin/Competency/RemoveCompetencyProficiencyMappingData',
  RemoveCompetencyType: 'Admin/Competency/RemoveCompetencyType',
  RemoveProficiency: 'Admin/Competency/RemoveProficiency',
  SaveCompetencyProficiencyMappingData: 'Admin/Competency/SaveCompetencyProficiencyMappingData',
} as const;

/**
 * The keys can't be turned into paths by a rule: GetCategory reads from Admin/MasterManagement,
 * GetCompetencyProficiencyTypeData from Admin/Competency, BatchExcel and UploadHistoricalData from
 * Admin/TrainingManagement. Three entries lie under v1/LNA instead of Admin/LNA:
 * GetRequestedTraining, GetTrainingList and PostRequestNewTraining. Keep the prefix when you add
 * or move an entry. "as const" gives each value its exact text as type and makes it read-only for
 * the compiler, but doesn't freeze the object at run time.
 */
export const LNA = {
  BatchExcel: 'Admin/TrainingManagement/BatchExcel',
  DeleteTraining: 'Admin/LNA/DeleteTraining',
  GetAssignedTrainingList: 'Admin/LNA/AssignedTrainingList',
  GetCategory: 'Admin/MasterManagement/Category',
  GetCompetencyProficiencyTypeData: 'Admin/Competency/CompetencyProficiencyType',
  getPosition: 'Admin/LNA/Position',
  GetReporAssingedtData: 'Admin/LNA/ReportAssignedData',
  GetReportRequestedData: 'Admin/LNA/ReportRequestedData',
  GetRequestedTraining: 'v1/LNA/RequestedTraining',
  GetTrainingList: 'v1/LNA/TrainingList',
  GettRole: 'Admin/LNA/Role',
  GetUserDetails: 'Admin/LNA/UserDetails',
  PostRequestNewTraining: 'v1/LNA/RequestNewTraining',
  PostRoleTraining: 'Admin/LNA/RoleTraining',
  PostTraining: 'Admin/LNA/Training',
  PostTrainingAcceptanceExcel: 'Admin/LNA/UploadTrainingAcceptance',
  PostXlsxData: 'Admin/LNA/UploadRoleTraining',
  UploadHistoricalData: 'Admin/TrainingManagement/UploadHistoricalData',
} as const;

/**
 * These paths all begin with Admin/OJT, while those in ojtmodule begin with v1/OJT, so the two
 * objects can't stand in for each other. Take the value by its key: OJTTaskGroups, for instance,
 * leads to "TaskGroups" without the prefix.
 */
export const ojt = {
  DownloadAaaignmentExcel: 'Admin/OJT/DownloadAssignmentExcel',
  FormName: 'Admin/OJT/FormName',
  Forms: 'Admin/OJT/Forms',
  OJTTaskGroups: 'Admin/OJT/TaskGroups',
} as const;

/**
 * The last part of each path is its key with a capital first letter. There is a single path for
 * sending a status, whereas the records have two shapes: Is_Submit is false in a TaskChoice, and
 * true in a TaskGroupSubmission, which also needs a comment and a rating.
 */
export const ojtmodule = {
  assignedForms: 'v1/OJT/AssignedForms',
  AssignedTask: 'v1/OJT/AssignedTask',
  completedFormsGraph: 'v1/OJT/CompletedFormsGraph',
  pendingTaskGraph: 'v1/OJT/PendingTaskGraph',
  submitTaskStatus: 'v1/OJT/SubmitTaskStatus',
} as const;

/**
 * The underscore belongs to the path too, as in "v1/User_Competency", and each key equals the last
 * part of its path. Adding ratings and submitting them are separate paths; this matters because
 * submitted ratings can't be changed any more.
 */
export const User_Competency = {
  AddUser_Competencies: 'v1/User_Competency/AddUser_Competencies',
  GetUserHistoryList: 'v1/User_Competency/GetUserHistoryList',
  ManagerTeamList: 'v1/User_Competency/ManagerTeamList',
  User_Competencies: 'v1/User_Competency/User_Competencies',
  UserCompetenciesSubmit: 'v1/User_Competency/UserCompetenciesSubmit',
} as const;
