import { decoded } from '#protocol/decoded';

/** The id in a mailed link, which is written in Base64; "" if the link is damaged. */
export function linkID(text: string | null): string {
  try {
    return atob(text ?? '');
  } catch {
    return '';
  }
}

/** The address of a file, which the server writes escaped and in Base64. */
export function fileAddress(reply: string | null): string {
  if (!reply) throw new Error('The server names no address');
  return decoded(atob(reply));
}
