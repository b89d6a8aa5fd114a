import type { FieldValueRecord, RequestForm } from '#protocol/product-requests/forms';

const statusNames = [
  'CM_Draft',
  'PGM_Draft',
  'CM_Enquiry_Withdrawn',
  'PGM_Enquiry_Withdrawn',
  'CM_Awaiting_Approval',
  'CM_Review_Initiated',
  'CM_Enquiry_Canceled',
  'CM_Sent_Feedback',
  'CM_Enquiry_Approved',
  'HCM_Initiate_Discussion',
  'PE_Review_Initiated',
  'PE_Enquiry_Decline',
  'PE_Sent_Feedback',
  'PE_Search_Supplier',
  'Suppier_Send_Enquiry_Details',
  'Suppier_Decline_Enquiry',
  'Supplier_Request_for_Clarification',
  'Supplier_Enquiry_Accepted',
  'PE_Send_Feedback',
  'PE_Send_Supplier_Details',
  'PGM_Send_Feedback',
  'PGM_Supplier_Finalise',
  'PGM_Send_Ordering_Information',
  'Supplier_Request_for_RFQ',
  'Supplier_RFQ_Initiated',
  'Supplier_RFQ_Submitted',
  'Sample_Submitted',
  'Offer_Generated',
  'Offer_Project_Withdrawn',
  'Offer_Feedback',
  'Offer_Finalised',
] as const;

type StatusName = (typeof statusNames)[number];

/** The numbers of statuses by their names, and the names by their numbers. */
export const XrqEnquiryStatus = Object.fromEntries(
  statusNames.flatMap((name, i) => [
    [name, i + 1],
    [i + 1, name],
  ]),
) as Readonly<Record<StatusName, number> & Partial<Record<number, StatusName>>>;

/**
 * The user and his role, with the enquiry that he asks about. Users without a role send no
 * `UserType_Id`.
 */
export interface EnquiryRequest {
  readonly UserType_Id?: number;
  readonly UserCode: string;
  readonly Ref_Domain_ID: number;
  /** 0 in requests for lists. */
  readonly EnquiryStatus_Id: number | null;
  readonly EnquiryCode: string | null;
}

export interface FieldValueRequest extends EnquiryRequest {
  readonly objEnquiryFormFieldValueInfo: FieldValueRecord;
}

export interface FlagRequest extends EnquiryRequest {
  readonly objEnquiryFlagInfo: { readonly EnquiryCode: string; readonly IsFlagged: boolean };
}

export interface AdvancedFilterRequest {
  readonly UserType_Id?: number;
  /** The tenant's id as the session store has it. */
  readonly Ref_Domain_ID: string;
}

/** A reply in which `Status` 0 means a refusal. */
export interface StatusReply {
  readonly Status: number;
}

export interface EnquiryRow {
  readonly EnquiryCode: string;
  readonly EnquiryStatus_Id: number;
  readonly IsFlagged: boolean;
  /** The answer to the first question, which serves as the enquiry's name. */
  readonly EnquiryName?: string;
  readonly CreatedBy?: string;
  readonly CreatedOn?: string;
}

export interface EnquiryListReply extends Partial<StatusReply> {
  readonly objProductEnquiryInfoList?: readonly EnquiryRow[];
}

export interface StatusCount {
  readonly EnquiryStatus_Id: number;
}

export interface StatusCountReply extends Partial<StatusReply> {
  readonly objUserProductEnquiryStatusCountList?: readonly StatusCount[];
}

/** A stage of the workflow with its statuses. */
export interface GatewayStatuses {
  readonly GatewayCode?: string;
  readonly GatewayName?: string;
  readonly objProductEnquiryStatuInfoList?: readonly { readonly EnquiryStatus_Id: number }[];
}

export interface AdvancedFilterReply extends Partial<StatusReply> {
  readonly objGatewayInfoList?: readonly GatewayStatuses[];
}

/** An enquiry's form with its answers. */
export interface EnquiryFormReply extends StatusReply {
  readonly objEnquiryFormInfo?: {
    readonly EnquiryCode: string;
    readonly objFormInfo?: RequestForm;
  };
}

export interface FeedbackReply extends Partial<StatusReply> {
  readonly objEnquiryFeedbackList?: readonly {
    readonly Feedback: string;
    readonly CreatedBy: string;
    readonly CreatedOn: string;
  }[];
}

export interface StatusHistoryReply extends Partial<StatusReply> {
  readonly objEnquiryStatusActionHistoryList?: readonly {
    readonly EnquiryStatus_Id: number;
    readonly Reason?: string;
    readonly ActionBy: string;
    readonly ActionOn: string;
  }[];
}
