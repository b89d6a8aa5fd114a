import { decoded } from '#protocol/decoded';

/** What stands in Base64 in a mailed link; "" where somebody has cut it. */
export function linkID(text: string | null): string {
  try {
    return atob(text ?? '');
  } catch {
    return '';
  }
}

/** A file's address, which the server escapes and then writes in Base64. */
export function fileAddress(reply: string | null): string {
  if (!reply) throw new Error('The server names no address');
  return decoded(atob(reply));
}
