import { XrqEnquiryStatus as status } from '#protocol/product-requests/enquiries';

/** The buttons below an enquiry, with the status that each sets. */
export const buttons = [
  { btnId: 'withDraw', status: status.CM_Enquiry_Withdrawn },
  { btnId: 'submit', status: status.CM_Enquiry_Approved },
] as const;

export type ButtonID = (typeof buttons)[number]['btnId'];

const open: readonly number[] = [
  status.CM_Draft,
  status.PGM_Draft,
  status.CM_Awaiting_Approval,
  status.CM_Review_Initiated,
  status.CM_Sent_Feedback,
  status.PE_Sent_Feedback,
];

const withdrawn: readonly number[] = [
  status.CM_Enquiry_Withdrawn,
  status.PGM_Enquiry_Withdrawn,
  status.CM_Enquiry_Canceled,
];

/** Whether the enquiry can be submitted: before its approval, and after feedback. */
export function isOpen(enquiryStatus: number): boolean {
  return open.includes(enquiryStatus);
}

/** Whether the enquiry was withdrawn or cancelled, so that nobody can change its answers. */
export function isWithdrawn(enquiryStatus: number): boolean {
  return withdrawn.includes(enquiryStatus);
}
