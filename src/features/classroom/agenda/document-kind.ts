import type { DocumentLook } from '#ui/document-dialog/document-look';

const kinds: readonly (readonly [endings: RegExp, DocumentLook])[] = [
  [/\.pdf/i, 'pdf'],
  [/\.mp4/i, 'film'],
  [/\.mp3/i, 'sound'],
  [/\.(jpg|gif|png)/i, 'picture'],
];

/**
 * How a document shows within the client; undefined if it can't. Its ending may be followed by
 * another one, or by a query.
 */
export function documentKind(address: string): DocumentLook | undefined {
  const [path = '', ...query] = address.split('?');
  const file = [path.slice(path.lastIndexOf('/') + 1), ...query].join('?');
  return kinds.find(([endings]) => endings.test(file))?.[1];
}
