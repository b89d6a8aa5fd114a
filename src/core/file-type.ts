const office = 'application/vnd.openxmlformats-officedocument.';

const types: Readonly<Record<string, string>> = {
  txt: 'text/plain',
  docx: `${office}wordprocessingml.document`,
  doc: 'application/msword',
  pdf: 'application/pdf',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  bmp: 'image/bmp',
  png: 'image/png',
  xls: 'application/vnd.ms-excel',
  xlsx: `${office}spreadsheetml.sheet`,
  rtf: 'application/rtf',
  ppt: 'application/vnd.ms-powerpoint',
  pptx: `${office}presentationml.presentation`,
  mp3: 'audio/mpeg',
  wma: 'audio/x-ms-wma',
  mov: 'video/quicktime',
  swf: 'application/x-shockwave-flash',
};

/** What a phone has to know to open the file; undefined for others. */
export function fileType(name: string): string | undefined {
  return types[name.slice(name.lastIndexOf('.') + 1).toLowerCase()];
}

/** What people call a media type, such as "JPG". */
export function typeName(type: string): string {
  const ending = Object.keys(types).find((one) => types[one] === type);
  return (ending ?? type.replace(/^.*\/(x-)?|(-compressed|\+xml)$/g, '')).toUpperCase();
}
