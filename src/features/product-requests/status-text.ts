import { XrqEnquiryStatus } from '#protocol/product-requests/enquiries';

/** The text key of an enquiry's status; the number of an unknown one. */
export function statusText(status: number | string): string {
  const name = XrqEnquiryStatus[Number(status)];
  return name ? `ENQUIRY_${name.toUpperCase()}` : `Status ${status}`;
}
