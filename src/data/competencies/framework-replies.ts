import { withoutNulls } from '#core/without-nulls';
import { replyText } from '#protocol/reply-text';

/** Some lists come as JSON in a text, others as such. */
export type ListReply<Row> = readonly Row[] | string | null;

export function rowsOf<Row>(reply: ListReply<Row>): readonly Row[] {
  if (typeof reply !== 'string') return reply ?? [];
  const rows = reply ? (JSON.parse(reply) as readonly Row[] | null) : [];
  return withoutNulls(rows ?? []);
}

/** What the server says: a text, or a record with a message, either of them as JSON or not. */
export function messageOf(reply: unknown): string {
  if (typeof reply !== 'string' || !/^\s*["[{]/.test(reply)) return replyText(reply);
  try {
    return replyText(withoutNulls(JSON.parse(reply) as unknown));
  } catch {
    return reply; // a text that only looks like it
  }
}
