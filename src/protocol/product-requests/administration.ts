/** The fields that all requests of the administration share. A record stands beside them. */
export interface XrqRequestEnvelope {
  readonly UserCode: string;
  readonly UserType_Id: 0 | null;
  /** The tenant's id as the session store has it. */
  readonly Ref_Domain_ID: string;
  readonly EnquiryCode: '' | null;
  readonly EnquiryStatus_Id: 0 | null;
  readonly IsTest?: boolean;
}

interface Sender {
  readonly userCode: string;
  readonly domainID: number;
}

/**
 * Adds the common fields to a record. Forms and checklist groups send 0 and "" for empty ones,
 * workflows null. `IsTest` is sent only if it is given.
 */
export function workflowEnvelope<Content extends object>(
  { userCode, domainID }: Sender,
  content: Content,
  { hasNulls = false, isTest }: { readonly hasNulls?: boolean; readonly isTest?: boolean } = {},
): Content & XrqRequestEnvelope {
  return {
    ...content,
    UserCode: userCode,
    UserType_Id: hasNulls ? null : 0,
    Ref_Domain_ID: String(domainID),
    EnquiryCode: hasNulls ? null : '',
    EnquiryStatus_Id: hasNulls ? null : 0,
    ...(isTest !== undefined && { IsTest: isTest }),
  };
}

/** The checklists for a stage of the workflow, in their order. */
export interface ChecklistGroup {
  readonly CheckListGroupCode: string;
  readonly GatewayCode: string;
  readonly CheckListGroupIdentifier: string;
  readonly CheckListGroupSequence: number;
  readonly CheckListGroupName: string;
  readonly IsActive?: boolean;
}

export const newChecklistGroup: ChecklistGroup = {
  CheckListGroupCode: '',
  GatewayCode: '',
  CheckListGroupIdentifier: '',
  CheckListGroupSequence: 0,
  CheckListGroupName: '',
};

export interface ChecklistGroupRequest extends XrqRequestEnvelope {
  readonly objChecklistGroup: ChecklistGroup;
}

export interface ChecklistGroupReply {
  readonly objChecklistGroup?: readonly ChecklistGroup[];
}

/** Asks for the next number of a checklist group. The same path serves for gateways. */
export const groupSequenceFlag = 'ChecklistGroup';

export interface GatewayRow {
  readonly GatewayCode: string;
  readonly GatewayName?: string;
}

export interface GatewayReply {
  readonly objGatewayInfoList?: readonly GatewayRow[];
}

/** A workflow, which works with a form. A new one has no code. */
export interface WorkflowRecord {
  readonly WorkflowTypeCode: string;
  readonly WorkflowCode: string | null;
  readonly WorkflowIdentifier: string;
  readonly WorkflowName: string;
  /** Null leaves the stored value. */
  readonly IsActive: boolean | null;
}

export interface WorkflowMapping {
  readonly WorkflowMappingCode: string | null;
  readonly WorkflowCode: string;
  /** The code of its form. */
  readonly WorkflowOn: string;
}

export interface WorkflowType {
  readonly WorkflowTypeCode: string;
  readonly WorkflowTypeName?: string;
}

export interface WorkflowListReply {
  readonly objWorkflowList?: readonly Partial<WorkflowRecord>[];
}

export interface WorkflowTypeReply {
  readonly objWorkflowTypeInfoList?: readonly WorkflowType[];
}

export interface WorkflowMappingReply {
  readonly objWorkflowMappingList?: readonly Partial<WorkflowMapping>[];
}

export interface WorkflowReply {
  readonly Status?: number;
  readonly objWorkflow?: Partial<WorkflowRecord>;
}

/** An action of a workflow. */
export const emptyWorkflowAction = {
  WorkflowActionCode: null,
  WorkflowCode: null as string | null,
  WorkflowActionTypeCode: null,
  ActionOn: null,
  FormCreatorFieldCode: null,
  FormFieldOptionCode: null,
  StatusIdentifier: null,
  EventIdentifer: null,
  IsConditionBased: null,
  IfConditionTrue: null,
  ConditionIdentifier: null,
};

/** The condition for an action. */
export const emptyWorkflowCondition = {
  WorkflowConditionCode: null,
  ConditionIdentifier: null,
  WorkflowActionCode: null,
  WorkflowConditionTypeCode: null,
  FormFieldCode: null,
  FormFieldValueToCompare: null,
};

/** What happens when a condition is met. */
export const emptyConditionLogic = {
  WorkflowConditionLogicCode: null,
  WorkflowConditionCode: null,
  WorkflowConditionLogicCodeIfTrue: null,
  WorkflowConditionLogicCodeIfFalse: null,
};

export interface SequenceReply {
  readonly SequenceNumber: number;
}
