import type { FileRule } from '#core/file-rule';
import { courseTypes } from '#protocol/course-admin/courses';
import { AdminCourse } from '#protocol/course-admin/paths';

export const youTube = 20008;
export const scorm = 2;

const types: Readonly<Record<number, readonly string[]>> = {
  5: ['video/mp4', 'audio/mp3', 'audio/mpeg', 'video/quicktime', 'audio/ogg'],
  3: ['video/mp4'],
  4: ['image/jpeg', 'image/jpg', 'image/png', 'image/gif', 'application/pdf'],
  [scorm]: ['application/zip', 'application/x-zip-compressed'],
};

/** The rule for files of courses of a type; undefined if these have only an address. */
export function courseFileRule(typeID: number): FileRule | undefined {
  const type = courseTypes.find(({ id }) => id === typeID);
  if (!type || !('upload' in type)) return undefined;
  const most = 400 * 1024 * 1024;
  return {
    moduleName: 'ELEARNADMIN',
    path: ({ domainID }) =>
      `${AdminCourse.singleFile}?DomainID=${domainID}&CourseType=${type.upload}`,
    isPlain: true,
    types: types[typeID] ?? [],
    otherType: 'VALIDATIONIMAGETYPESELECT',
    ...(typeID !== scorm && { bytes: { most, message: 'VALIDATEFILESIZE' } }),
  };
}

export const thumbnailRule: FileRule = {
  moduleName: 'ELEARNADMIN',
  types: ['image/jpeg', 'image/jpg', 'image/png'],
  otherType: 'VALIDATIONIMAGETYPESELECT',
  bytes: { most: 2_111_546, message: 'VALIDATEFILESIZE' },
  pixels: { exactly: { width: 350, height: 142 }, message: 'VALIDATEFILESIZEWITHRESOLUTION' },
};

export const topicPictureRule: FileRule = {
  moduleName: 'ELEARNADMIN',
  types: ['image/jpeg', 'image/jpg', 'image/png', 'image/gif', 'image/bmp'],
  otherType: 'VALIDATIONIMAGETYPESELECT',
  bytes: { most: 3_000_000, message: 'VALIDATEFILESIZE' },
};

/**
 * The folder of an unpacked package and the id of its run-time. The id is 0 if the archive is no
 * package.
 */
export function packageIn(value: string): { coursePath: string; scormItemID: number } {
  const [coursePath = '', id = ''] = value.split('|');
  return { coursePath, scormItemID: Math.max(0, Number(id)) || 0 };
}

/** Whether a text is a web address. Learners open it, so no other scheme is allowed. */
export function isWebAddress(text: string): boolean {
  // Code to embed, or a title before the address, would open for nobody.
  if (/[<>]|\s\S*:\/\//.test(text.trim())) return false;
  const scheme = /^\s*([a-z][a-z\d+.-]*):/i.exec(text)?.[1]?.toLowerCase();
  return text.trim() !== '' && (!scheme || ['http', 'https'].includes(scheme));
}
