/** Product requests, their workflow and compliance: paths and records. */
export const xrq = {
  activedeactivedeleteform: 'BrenholtXRQ/Admin/Form/ActiveDeactiveDeleteForm',
  addControl: 'BrenholtXRQ/Admin/Form/AddControl',
  addFormName: 'BrenholtXRQ/Admin/Form/AddFormName',
  addOptions: 'BrenholtXRQ/Admin/Form/AddOption',
  addSectionName: 'BrenholtXRQ/Admin/Form/AddSectionName',
  controlTypes: 'BrenholtXRQ/Admin/Form/ControlTypes',
  deleteOption: 'BrenholtXRQ/Admin/Form/DeleteOption',
  deleteQuestion: 'BrenholtXRQ/Admin/Form/DeleteQuestion',
  deleteSectionName: 'BrenholtXRQ/Admin/Form/DeleteSectionName',
  FormNameWithSectionList: 'BrenholtXRQ/Admin/Form/FormNameWithSectionList',
  formSectionDetailsList: 'BrenholtXRQ/Admin/Form/FormSectionDetailsList',
  GetEnquiryFeedbacks: 'BrenholtXRQ/Admin/Enquiry/GetEnquiryFeedbacks',
  GetEnquiryStatusActionHistory: 'BrenholtXRQ/Admin/Enquiry/GetEnquiryStatusActionHistory',
  GetProductEnquiryByUser: 'BrenholtXRQ/Admin/Enquiry/GetProductEnquiryByUser',
  GetProductEnquiryFormFields: 'BrenholtXRQ/Admin/Enquiry/GetProductEnquiryFormFields',
  GetProductEnquiryStatusCount: 'BrenholtXRQ/Admin/Enquiry/GetProductEnquiryStatusCount',
  GetUserProductEnquiryStatus: 'BrenholtXRQ/Admin/Enquiry/GetUserProductEnquiryStatus',
  SaveEnquiryFlag: 'BrenholtXRQ/Admin/Enquiry/SaveEnquiryFlag',
  SaveEnquiryFormFieldValue: 'BrenholtXRQ/Admin/Enquiry/SaveEnquiryFormFieldValue',
  SaveNewProductEnquiry: 'BrenholtXRQ/Admin/Enquiry/SaveNewProductEnquiry',
  SaveProductEnquiryStatus: 'BrenholtXRQ/Admin/Enquiry/SaveProductEnquiryStatus',
  updateControl: 'BrenholtXRQ/Admin/Form/UpdateControl',
  updateOptions: 'BrenholtXRQ/Admin/Form/UpdateOption',
  updateSettings: 'BrenholtXRQ/Admin/Form/UpdateSettings',
} as const;

/**
 * Paths for the compliance records in `compliance.ts`. The keys are the app's own names and often
 * differ from the last part of the path: `getICTaskCount` leads to `TaskCount`, `UpdateSlider_IC`
 * to `UpdateTaskStatus`, and `scheduleRemainder` to `ScheduleReminder`. So a path can't be derived
 * from its key, and a search for an endpoint has to look at the values. Like the other groups
 * here, these have no leading slash and no host, which the sender has to put before them.
 */
export const brenholtcms = {
  active_Deactivate_Task: 'BrenholtXRQ/Admin/Compliance/ActiveDeactivateTask',
  createActionPlanTask: 'BrenholtXRQ/Admin/Compliance/CreateActionPlanTask',
  getICTaskCount: 'BrenholtXRQ/Admin/Compliance/TaskCount',
  GetNote: 'BrenholtXRQ/Admin/Compliance/GetNote',
  loadBarometer: 'BrenholtXRQ/Admin/Compliance/Barometer',
  scheduleRemainder: 'BrenholtXRQ/Admin/Compliance/ScheduleReminder',
  strategyAndTacticsDetails: 'BrenholtXRQ/Admin/Compliance/StrategyAndTacticsDetails',
  SubmitNote: 'BrenholtXRQ/Admin/Compliance/SubmitNote',
  updateActionPlanTask: 'BrenholtXRQ/Admin/Compliance/UpdateActionPlanTask',
  UpdateSlider_IC: 'BrenholtXRQ/Admin/Compliance/UpdateTaskStatus',
} as const;

/**
 * Here each key equals the last part of its path. `AddModifyWorkflow` serves new and existing
 * workflows alike: a `WorkflowRecord` whose `WorkflowCode` is null is a new one. The form that a
 * workflow works with isn't part of that record. It goes through the mapping paths, as
 * `WorkflowOn` in a `WorkflowMapping`.
 */
export const workflow = {
  WorkflowList: 'Admin/V2/Workflow/WorkflowList',
  WorkflowTypeList: 'Admin/V2/Workflow/WorkflowTypeList',
  AddModifyWorkflow: 'Admin/V2/Workflow/AddModifyWorkflow',
  RemoveWorkflow: 'Admin/V2/Workflow/RemoveWorkflow',
  ActivateDeactivateWorkflow: 'Admin/V2/Workflow/ActivateDeactivateWorkflow',
  WorkflowConditionTypeList: 'Admin/V2/Workflow/WorkflowConditionTypeList',
  SaveWorkflowMapping: 'Admin/V2/Workflow/SaveWorkflowMapping',
  WorkflowMappingList: 'Admin/V2/Workflow/WorkflowMappingList',
  WorkflowActionTypeList: 'Admin/V2/Workflow/WorkflowActionTypeList',
  GetWorkflowActions: 'Admin/V2/Workflow/GetWorkflowActions',
  GetWorkflowConditions: 'Admin/V2/Workflow/GetWorkflowConditions',
  GetWorkflowConditionLogics: 'Admin/V2/Workflow/GetWorkflowConditionLogics',
  SaveWorkflowAction: 'Admin/V2/Workflow/SaveWorkflowAction',
} as const;

/**
 * Checklist groups belong to a gateway by their `GatewayCode`, and their paths lie below
 * `Gateway`, too. `getAvailableSequenceNumber` is the very path that
 * `gateway.GetAvailableGatewaySequence` has, so the path alone doesn't tell whose number is
 * wanted; `groupSequenceFlag` marks the request for a group.
 */
export const checkListgroup = {
  getChecklistGroupDetails: 'Admin/V2/Gateway/getChecklistGroupDetails',
  saveChecklistGroup: 'Admin/V2/Gateway/SaveChecklistGroup',
  deleteChecklistGroup: 'Admin/V2/Gateway/DeleteChecklistGroup',
  getGatewayDetails: 'Admin/V2/Gateway/getGatewayDetails',
  activateDeactivateChecklistGroup: 'Admin/V2/Gateway/ActivateDeactivateChecklistGroup',
  getAvailableSequenceNumber: 'Admin/V2/Gateway/GetAvailableSequenceNumber',
  validateChecklistGroupSequence: 'Admin/V2/Gateway/ValidateChecklistGroupSequence',
  validateChecklistGroupName: 'Admin/V2/Gateway/ValidateChecklistGroupName',
} as const;

/**
 * The checklists themselves, not their groups: this path differs from
 * `checkListgroup.getChecklistGroupDetails` only by the word "Group".
 */
export const checklist = {
  getchecklist: 'Admin/V2/Gateway/getChecklistDetails',
} as const;

/**
 * `getGatewayList` writes "GateWay" with a capital W, where `checkListgroup.getGatewayDetails` has
 * "Gateway". The two strings are different keys wherever case counts, such as in a cache or a
 * table of mocked replies.
 */
export const gateway = {
  getGatewayList: 'Admin/V2/Gateway/getGateWayDetails',
  deletegateway: 'Admin/V2/Gateway/DeleteGateWayInfo',
  addmodifygateway: 'Admin/V2/Gateway/SaveGateWayInfo',
  GetAvailableGatewaySequence: 'Admin/V2/Gateway/GetAvailableSequenceNumber',
  CheckSequenceExists: 'Admin/V2/Gateway/CheckSequenceExists',
  ActivateDeactivateGateway: 'Admin/V2/Gateway/ActivateDeactivateGateway',
  CheckGatewayNameExists: 'Admin/V2/Gateway/CheckGatewayNameExists',
} as const;

/**
 * One path stands for deleting, activating and deactivating, so it doesn't show by itself which of
 * them a request means.
 */
export const integration = {
  addModifyIntegration: '',
  getIntegrationList: 'BrenholtXRQ/Admin/integration/integrationlist',
  deleteactivedeactiveintegration: 'BrenholtXRQ/Admin/integration/deleteactivedeactiveintegration',
  getintegrationdetail: '',
} as const;
