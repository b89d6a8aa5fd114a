import { fileName } from '#core/file-address';
import type { DocumentLook } from '../document-dialog/document-look';

/** What kind of file it is, which tenants' stylesheets give an icon. */
export type DocumentKind = 'word' | 'ppt' | 'excel' | 'pdf' | 'mp3' | 'mp4' | 'image' | 'zip';

/** Upper and lower case differ, as they do on the server. */
const kinds: readonly (readonly [RegExp, DocumentKind])[] = [
  [/\.doc/, 'word'],
  [/\.ppt/, 'ppt'],
  [/\.xls/, 'excel'],
  [/\.pdf/, 'pdf'],
  [/\.mp3/, 'mp3'],
  [/\.(mp|mov)/, 'mp4'],
  [/\.(jp|gif|png)/, 'image'],
];

const looks: readonly (readonly [RegExp, DocumentLook])[] = [
  [/\.pdf/, 'pdf'],
  [/\.mp4/, 'film'],
  [/\.mp3/, 'sound'],
  [/\.(jpg|gif|png)/, 'picture'],
];

const icons: Readonly<Record<DocumentKind, string>> = {
  word: 'file-word',
  ppt: 'file-ppt',
  excel: 'file-excel',
  pdf: 'file-pdf',
  mp3: 'audio',
  mp4: 'play-square',
  image: 'file-image',
  zip: 'file-zip',
};

/** The file's own name; hosts and folders hold dots too. */
const nameIn = (address = '') => fileName(address.replaceAll('\\', '/'));

export function documentKind(address?: string): DocumentKind {
  return kinds.find(([ending]) => ending.test(nameIn(address)))?.[1] ?? 'zip';
}

export function documentIcon(address?: string): string {
  return icons[documentKind(address)];
}

/** How the dialog shows it; undefined for what opens in a window. */
export function documentLook(address?: string): DocumentLook | undefined {
  return looks.find(([ending]) => ending.test(nameIn(address)))?.[1];
}
