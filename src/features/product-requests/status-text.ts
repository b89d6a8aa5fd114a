import { XrqEnquiryStatus } from '#protocol/product-requests/enquiries';

/** The text key of an enquiry's status; one that nobody knows shows as its number. */
export function statusText(status: number | string): string {
  const name = XrqEnquiryStatus[Number(status)];
  return name ? `ENQUIRY_${name.toUpperCase()}` : `Status ${status}`;
}
