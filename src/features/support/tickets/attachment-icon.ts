/** The kinds of attachments, with names for tenants' stylesheets. Capitals matter there. */
const kinds: readonly (readonly [endings: RegExp, name: string, icon: string])[] = [
  [/\.(doc|rtf|txt)/, 'word', 'file-word'],
  [/\.pp[ts]/, 'ppt', 'file-ppt'],
  [/\.xls/, 'excel', 'file-excel'],
  [/\.pdf/, 'pdf', 'file-pdf'],
  [/\.(mov|wma)/, 'mp4', 'play-square'],
  [/\.mp3/, 'mp3', 'audio'],
  [/\.(jpg|GIF|png|jpeg)/, 'image', 'file-image'],
];

/** The icon of an attachment, and the class by which tenants' stylesheets know it. */
export function getDocIcon(path: string): { readonly name: string; readonly icon: string } {
  const [, name = '', icon = 'file'] = kinds.find(([endings]) => endings.test(path)) ?? [];
  return { name, icon };
}
