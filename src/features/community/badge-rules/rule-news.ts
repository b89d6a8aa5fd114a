import type { PageLog, ReplyMeaning, ReplyTable } from '#core/reply-table';

const passing = (type: ReplyMeaning['type'], text: string): ReplyTable => ({
  '*': { type, text, keep: true, stays: 2000 },
});

/** This page's messages go by themselves. */
export const done = (text: string) => passing('success', text);
export const refused = (text: string) => passing('error', text);

/** Notes that somebody has clicked, whatever comes of it. */
export const clicked = (section: string, action: string): PageLog => ({
  module: 'RULECONFIG',
  section,
  action,
  message: action,
});
