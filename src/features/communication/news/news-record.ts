/*
 * Translates news between the stored row, the editor's form and the record that is posted, and
 * holds the rules for the two files. `newsForm` turns a row into form values, and `newsRecord`
 * joins such values with the uploaded paths. `withNulls` can then be applied to the finished
 * record. None of these functions changes its input.
 */
import type { FileRule } from '#core/file-rule';
import type { PictureSize } from '#core/picture-size';
import type { NewsAnnouncementRecord, NewsRow } from '#protocol/communication/news';
import { dayText, monthFirst, yearFirst } from '#protocol/dates';

export const moduleName = 'NEWSANDANNOUNCEMENT';
/**
 * Both rules use this list, so a type added here is also accepted as an attachment.
 */
const pictures = ['image/jpeg', 'image/jpg', 'image/png', 'image/gif'];

/**
 * The limit is in decimal bytes: 2,000,000 is a little less than 2 MiB.
 */
export const pictureRule: FileRule = {
  moduleName,
  types: pictures,
  otherType: 'NEWS_PICTURE_TYPE',
  bytes: { most: 2_000_000, message: 'NEWS_PICTURE_SIZE' },
};

export const attachmentRule: FileRule = {
  moduleName,
  types: [
    ...pictures,
    'text/plain',
    'application/msword',
    'application/vnd.ms-excel',
    'application/vnd.ms-powerpoint',
    'application/pdf',
  ],
  otherType: 'NEWS_FILE_TYPE',
  bytes: { most: 100_000_000, message: 'NEWS_FILE_SIZE' },
};

/**
 * Serves to mark a picture as unusual in the record; it doesn't stop the save.
 */
const usual: PictureSize = { width: 110, height: 81 };

export interface NewsForm {
  readonly flag: string;
  readonly day: string;
  readonly News_Header: string;
  readonly News_Headline: string;
  readonly News_ShortContent: string;
  readonly News_LongContent: string;
  readonly News_ExternalLink: string;
  /**
   * A `File` was newly chosen and is yet to be uploaded. A string is the path of a stored file, or
   * empty for none.
   */
  readonly picture: File | string;
  readonly attachment: File | string;
}

export function newsForm(row?: NewsRow): NewsForm {
  // The stored date is tried with the year first, then with the month first. If neither can read
  // it, the day stays empty.
  const date = yearFirst(row?.News_Date) ?? monthFirst(row?.News_Date);
  return {
    flag: String(row?.flag ?? ''),
    day: date ? dayText(date) : '',
    News_Header: row?.News_Header ?? '',
    News_Headline: row?.News_Headline ?? '',
    News_ShortContent: row?.News_ShortContent ?? '',
    News_LongContent: row?.News_LongContent ?? '',
    News_ExternalLink: row?.News_ExternalLink ?? '',
    picture: row?.News_Image ?? '',
    attachment: row?.SingleCourseFilePath ?? '',
  };
}

/** The paths of the uploaded files. */
export interface NewsFiles {
  readonly picture: string;
  readonly attachment: string;
  readonly attachmentName: string;
  readonly size?: PictureSize;
}

/**
 * `attachment` is taken out so that it doesn't slip into the record with the remaining texts; its
 * path comes from `files`.
 */
export function newsRecord(
  { attachment: _, day, flag, picture, ...texts }: NewsForm,
  files: NewsFiles,
  { id, domainID, stored }: { id: number; domainID: number; stored?: NewsRow },
): NewsAnnouncementRecord {
  // Without a measured picture the record says 0 by 0.
  const { height, width } = files.size ?? { height: 0, width: 0 };
  // At this time it is the same day everywhere. An unchanged day stays as it was stored.
  const isUnchanged = day !== '' && day === newsForm(stored).day;
  // A changed day such as 2024-03-05 is sent as 2024-03-05T10:00:00.000Z, and an empty one as an
  // empty text. An empty `flag` also stays empty, since `Number('')` would make it 0, which means
  // news. `invalidResolution` needs a measured size, so the 0 by 0 of a missing one doesn't count
  // as unusual.
  return {
    NewID: id,
    News_Date: isUnchanged ? (stored?.News_Date ?? '') : day && `${day}T10:00:00.000Z`,
    ...texts,
    News_Image: files.picture,
    SingleCourseFilePath: files.attachment,
    SingleCourseFileName: files.attachmentName,
    CREATED_BY: '',
    LAST_UPDATED_BY: '',
    Ref_Domain_ID: domainID,
    flag: flag === '' ? '' : Number(flag),
    isValiImageSize: true,
    isValiImageFile: true,
    isValiSize: true,
    isValiFile: true,
    imageHeight: height,
    imageWight: width,
    invalidResolution: Boolean(files.size) && (height !== usual.height || width !== usual.width),
    imageName: picture instanceof File ? picture.name : '',
  };
}

/**
 * Fields outside this set keep their empty text, such as `CREATED_BY` and `imageName`.
 */
const emptied = new Set([
  'flag',
  'News_Date',
  'News_Header',
  'News_Headline',
  'News_ShortContent',
  'News_LongContent',
  'News_ExternalLink',
  'News_Image',
  'SingleCourseFilePath',
  'SingleCourseFileName',
]);

/**
 * The record with null for empty fields, which is sent after an earlier save has cleared the form.
 */
export function withNulls(record: NewsAnnouncementRecord): object {
  // The strict comparison turns just the empty text into null. A `flag` of 0, which stands for
  // news, is kept.
  const members = Object.entries(record).map(([name, value]) => [
    name,
    value === '' && emptied.has(name) ? null : (value as unknown),
  ]);
  return Object.fromEntries(members) as object;
}
