import type { PageLog, ReplyTable } from '#core/reply-table';

const refused = { type: 'error', keep: true } as const;

const added: PageLog = {
  module: 'ADDBANNER',
  section: 'BANNERMANAGEMENT',
  action: 'ADDBANNERCLICK',
  message: 'BANNERSUCCESS',
  result: 'BANNERSUCCESS',
};
const changed: PageLog = {
  module: 'MODIFYBANNER',
  section: 'BANNERMANAGEMENT',
  action: 'MODIFYBANNERCLICK',
  message: 'MODIFYBANNERSUCCESS',
  result: 'MODIFYBANNERSUCCESS',
};

/** What the server says to a saved banner; the hint follows a success. */
export function savedReplies(hint: string): ReplyTable {
  const done = (word: string, log: PageLog) => ({
    [word]: { type: 'success', text: word + hint, keep: true, log } as const,
  });
  return {
    ...done('Banner Added Successfully.', added),
    ...done('Banner Modified Successfully.', changed),
    '*': refused,
  };
}
