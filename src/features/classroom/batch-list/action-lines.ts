import type { BatchActionReply } from '#protocol/classroom/paths';
import { saysNo } from '#protocol/says-no';
import type { MessageLine } from '#ui/message-lines/message-lines';

/** The results of an action on batches. Equal successes show once, refusals one by one. */
export function actionLines(reply: readonly BatchActionReply[] | null): MessageLine[] {
  const told = new Set<string>();
  return (reply ?? []).flatMap(({ response: text }) => {
    if (!text || told.has(text)) return [];
    const isDone = !saysNo(text) && text.includes('success');
    if (isDone) told.add(text);
    return { text, isRefusal: !isDone };
  });
}
