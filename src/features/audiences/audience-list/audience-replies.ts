import type { ReplyTable } from '#core/reply-table';

const invalid: ReplyTable = {
  INVALIDINPUT: { type: 'error', text: 'INVALIDCHARACTER' },
  FIELDREQUIRED: { type: 'error', text: 'AUDIENCE_INCOMPLETE' },
};

/** What the server says to a new name. */
export const addReplies: ReplyTable = {
  ...invalid,
  'Already Exist': { type: 'error', text: 'AUDIENCEMASTERALREADYEXISTs' },
  SUCCESS: { type: 'success', text: 'AUDIENCEMASTERSUCCESS' },
};

/** And to a changed one; it spells one of its words otherwise then. */
export const renameReplies: ReplyTable = {
  ...invalid,
  AlreadyExist: { type: 'warning', text: 'AUDIENCEMASTERALREADYEXIST' },
  SUCCESS: { type: 'success', text: 'AUDIENCEUPDATEFILTERUPDATED' },
};

export const deleteReplies: ReplyTable = {
  SUCCESS: { type: 'success', text: 'AUDIENCEMASTERDELETEDSUCCESS' },
};
