import '#protocol/ahead';
import { withoutNulls } from './without-nulls';

/** The reply to a request that the start page has sent ahead. A second try asks anew. */
export function takeAhead<Reply>(path: string): Promise<Reply> | undefined {
  const reply = window.ahead?.[path];
  delete window.ahead?.[path];
  return (reply as Promise<Reply> | undefined)?.then(withoutNulls);
}
