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

/** The meaning of replies to a save. After a success, `hint` is added. */
export function savedReplies(word: string, hint: string): ReplyTable {
  const done = { type: 'success', text: word + hint, keep: true } as const;
  return {
    'Banner Added Successfully.': { ...done, log: added },
    'Banner Modified Successfully.': { ...done, log: changed },
    'Atleast one banner should be Active': refused,
    'Banner Name Already Exists.': refused,
    '': refused,
    '* not *': refused,
    '*unsuccess*': refused,
    '*success*': done,
    // An unknown reply may be a refusal, so it shows as it is, and the form stays.
    '*': { type: 'warning', keep: true },
  };
}
