import type { PageLog, ReplyMeaning, ReplyTable } from '#core/reply-table';

const passing = (type: ReplyMeaning['type'], text: string): ReplyTable => ({
  '*': { type, text, keep: true, stays: 2000 },
});

/** Messages that disappear after a while, as all on this page do. */
export const done = (text: string) => passing('success', text);
export const refused = (text: string) => passing('error', text);

/** The log entry for a click, whatever its result. */
export const clicked = (section: string, action: string): PageLog => ({
  module: 'RULECONFIG',
  section,
  action,
  message: action,
});
