import type { DownloadManagerEntry } from '#protocol/courses/device-records';

/** The icon for each kind of file, and the class by which tenants' stylesheets know it. */
const icons: readonly (readonly [RegExp, css: string, icon: string])[] = [
  [/^pdf$/, 'pdf_download', 'file-pdf'],
  [/^zip$/, 'zip_download', 'file-zip'],
  [/^docx?$/, 'word_download', 'file-word'],
  [/^xlsx?$/, 'xls_download', 'file-excel'],
  [/^pptx?$/, 'ppt_download', 'file-ppt'],
  [/^(png|jpe?g|bmp)$/i, 'image_download', 'file-image'],
  [/^mp3$/i, 'mp3_download', 'audio'],
  [/^mp4$/i, 'mp4_download', 'play-square'],
];

export function fileIcon(type = ''): { readonly css: string; readonly icon: string } | undefined {
  const found = icons.find(([ending]) => ending.test(type));
  return found && { css: found[1], icon: found[2] };
}

/** The label of the module that a download belongs to. */
export function ModuleType(
  module: DownloadManagerEntry['Module'],
): { readonly css: string; readonly text: string } | undefined {
  if (!module) return undefined;
  return {
    Elearn: { css: 'breadCrumb_elearn', text: 'ELEARN' },
    Library: { css: 'breadCrumb_library', text: 'LIBRARY' },
  }[module];
}

/** A size as text: 512 Bytes, 1.50 Kb, 1.00 Mb; "" from 1024 Gb on. */
export function FileSize(size: string | number | undefined): string {
  let left = Number(size) || 0;
  if (left < 1024) return `${left} Bytes`;
  for (const unit of ['Kb', 'Mb', 'Gb']) {
    left /= 1024;
    if (left < 1024) return `${left.toFixed(2)} ${unit}`;
  }
  return '';
}
