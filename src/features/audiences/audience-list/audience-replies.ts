import type { ReplyTable } from '#core/reply-table';

const invalid: ReplyTable = {
  INVALIDINPUT: { type: 'error', text: 'INVALIDCHARACTER' },
  FIELDREQUIRED: { type: 'error', text: 'AUDIENCE_INCOMPLETE' },
};

/** The meaning of replies to a new name. */
export const addReplies: ReplyTable = {
  ...invalid,
  'Already Exist': { type: 'error', text: 'AUDIENCEMASTERALREADYEXISTs' },
  SUCCESS: { type: 'success', text: 'AUDIENCEMASTERSUCCESS' },
};

/** The meaning of replies to a changed name. One word is spelt differently there. */
export const renameReplies: ReplyTable = {
  ...invalid,
  AlreadyExist: { type: 'warning', text: 'AUDIENCEMASTERALREADYEXIST' },
  SUCCESS: { type: 'success', text: 'AUDIENCEUPDATEFILTERUPDATED' },
};

export const deleteReplies: ReplyTable = {
  SUCCESS: { type: 'success', text: 'AUDIENCEMASTERDELETEDSUCCESS' },
};
