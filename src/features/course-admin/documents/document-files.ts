import type { FileRule } from '#core/file-rule';
import type { Replies } from '#core/reply-table';
import { replyText } from '#protocol/reply-text';

export const documentRule: FileRule = {
  moduleName: 'LIBRARYADMINDOCUMENT',
  types: [
    'application/pdf',
    'image/jpg',
    'image/jpeg',
    'image/gif',
    'image/png',
    'audio/mp3',
    'video/mp4',
    'application/zip',
    'application/x-zip-compressed',
    'audio/mpeg',
  ],
  otherType: 'VALIDATIONIMAGETYPESELECT',
  bytes: { most: 158_334_976, message: 'VALIDATEFILESIZE' },
};

export const thumbnailRule: FileRule = {
  moduleName: 'LIBRARYADMINTHUMBFILE',
  logPlace: ['addmodifylibrary', 'addmodifylibrary', 'checkResolution'],
  types: ['image/jpeg', 'image/jpg', 'image/png'],
  otherType: 'VALIDATIONIMAGETYPESELECT',
  pixels: { most: { width: 630, height: 260 }, message: 'PICTURE_TOO_LARGE' },
};

export const topicPictureRule: FileRule = {
  moduleName: 'LIBRARYADMINTOPIC',
  types: ['image/jpeg', 'image/jpg', 'image/png', 'image/gif', 'image/bmp'],
  otherType: 'VALIDATIONIMAGETYPESELECT',
  bytes: { most: 3_000_000, message: 'VALIDATEFILESIZE' },
};

/** The result in the reply to a save, which is its second part: "5|Document added|1". */
export const savedWord = (reply: unknown) => replyText(reply).split('|')[1]?.trim() ?? '';

/** The meaning of that result. A changed document is saved even if another one has its name. */
export const saveReplies = (isNew: boolean): Replies => {
  const text = isNew ? 'DOCUMENT SUCCESS' : 'DOCUMENT UPDATE';
  const done = { type: 'success', text, keep: true } as const;
  return {
    '': { type: 'error', text: 'SOMETHING_WENT_WRONG' },
    '*exists*': isNew ? { type: 'error', keep: true } : done,
    '*': done,
  };
};
