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

/** What the server's word for a saved banner means; the hint follows a success. */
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
    // It may be a refusal or none: people read it as it stands, and the form stays.
    '*': { type: 'warning', keep: true },
  };
}
