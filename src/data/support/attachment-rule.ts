import type { FileRule } from '#core/file-rule';

/** What people may attach to a request: pictures, sounds, films and documents. */
export const attachmentRule: FileRule = {
  moduleName: 'Support',
  isPlain: true,
  types: [
    'image/jpeg',
    'image/jpg',
    'image/png',
    'image/gif',
    'text/plain',
    'audio/x-ms-wma',
    'audio/mp3',
    'application/msword',
    'application/x-shockwave-flash',
    'application/vnd.ms-excel',
    'application/vnd.ms-powerpoint',
    'application/pdf',
    'video/quicktime',
  ],
  otherType: 'VALIDATIONIMAGETYPESELECT',
  bytes: { most: 3_000_000, message: 'VALIDATEFILESIZE' },
};
