import type { Sent } from '#protocol/courses/device-records';
import type { OwnRow, RatingCounts, RatingRow } from '#protocol/courses/paths';

/** Documents of the library: paths, records, and the wrapping of file paths. */
export const library = {
  list: 'v1/Document/DocumentWithTopic',
  count: 'v1/Document/download',
  copy: 'v1/Document/View',
} as const;

export interface LibraryTopicRecord {
  readonly Topic_ID: number | string;
  readonly Topic_Name: string;
  /** 0 for the top level. */
  readonly ParentID: number | string;
}

/** A document as learners get it. */
export interface LibraryDocumentRecord {
  readonly id: number | string;
  readonly name: string;
  readonly Topic_ID: number | string;
  /** The file's host and path; missing without a file. It may have backslashes. */
  readonly downloadurl?: string;
  readonly description?: string;
  readonly version?: string | number;
  readonly documentSize?: string | number;
  readonly createdAt?: string;
  readonly thumbImage?: string;
  /** How often the learner has opened it; 0 for never. */
  readonly IsDownloaded?: number | string;
  /** 0 if the learner may open the file, but not save it. */
  readonly SaveAs?: number | string;
  /** The learner's own stars; 0 for none. */
  readonly rating?: number | string;
  readonly AVGRating?: RatingRow['AVGRating'];
  readonly AvgRating?: Partial<RatingCounts>;
  /** When its file was last replaced. */
  readonly LastVersionDate?: string;
}

/** A document in the phone's library, which belongs to one of its users. */
export interface DeviceDocumentRecord extends LibraryDocumentRecord, OwnRow {
  readonly IsSyn?: Sent;
  readonly IsDownloadedOffline?: '0' | '1' | 'pending';
  /** Where its file lies on the phone, or the files of its archive; "" if it isn't there. */
  readonly newUpdatedPath?: string;
  /** The files of its archive; "" once they were deleted. */
  readonly unzipContent?: readonly { readonly name: string }[] | '';
  readonly showingDocuemntText?: 'Download' | 'Downloading' | 'View Offline';
  /** The last `LastVersionDate` that the phone has seen. */
  readonly courseUpdatedDate?: string;
  readonly localPath?: string;
}

/**
 * The phone's library: the topics of the user who opened it last, and the documents of all users.
 */
export interface LibraryListFile {
  readonly topicList?: readonly (LibraryTopicRecord & OwnRow)[];
  readonly documentList?: readonly DeviceDocumentRecord[];
}

export interface LibraryList {
  readonly topicList?: readonly LibraryTopicRecord[];
  readonly documentList?: readonly LibraryDocumentRecord[];
}

const layers = 11;

/** Wraps a path in Base64. That takes only characters of one byte, so others are escaped first. */
export function wrapDocumentPath(path: string): string {
  let text = path.replace(/[^\0-\xff]+/gu, encodeURIComponent);
  for (let layer = 0; layer < layers; layer++) text = btoa(text);
  return text;
}

/** The path inside a wrapped one. Throws if the text isn't wrapped. */
export function unwrapDocumentPath(text: string): string {
  let path = text;
  for (let layer = 0; layer < layers; layer++) path = atob(path);
  return path;
}
