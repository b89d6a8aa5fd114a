import type { Sent } from '#protocol/courses/device-records';
import type { OwnRow, RatingCounts, RatingRow } from '#protocol/courses/paths';

/** The documents of a tenant's library: paths, records, and how paths of files are wrapped. */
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

/** A document as its reader sees it. */
export interface LibraryDocumentRecord {
  readonly id: number | string;
  readonly name: string;
  readonly Topic_ID: number | string;
  /** Host and path of the file, if there is one; may hold backslashes. */
  readonly downloadurl?: string;
  readonly description?: string;
  readonly version?: string | number;
  readonly documentSize?: string | number;
  readonly createdAt?: string;
  readonly thumbImage?: string;
  /** How often the reader has looked at it; 0 for never. */
  readonly IsDownloaded?: number | string;
  /** 0 when the reader may look at it, but not keep it. */
  readonly SaveAs?: number | string;
  /** The reader's own stars; 0 for none. */
  readonly rating?: number | string;
  readonly AVGRating?: RatingRow['AVGRating'];
  readonly AvgRating?: Partial<RatingCounts>;
  /** When its file was replaced last. */
  readonly LastVersionDate?: string;
}

/** A document as the phone keeps it for one of its readers. */
export interface DeviceDocumentRecord extends LibraryDocumentRecord, OwnRow {
  readonly IsSyn?: Sent;
  readonly IsDownloadedOffline?: '0' | '1' | 'pending';
  /** Where the file lies, or what an archive held; "" for nowhere. */
  readonly newUpdatedPath?: string;
  /** The files that an archive held; "" once they are deleted. */
  readonly unzipContent?: readonly { readonly name: string }[] | '';
  readonly showingDocuemntText?: 'Download' | 'Downloading' | 'View Offline';
  /** The `LastVersionDate` that the phone has seen last. */
  readonly courseUpdatedDate?: string;
  readonly localPath?: string;
}

/** The phone's library: topics of its last reader, documents of everybody. */
export interface LibraryListFile {
  readonly topicList?: readonly (LibraryTopicRecord & OwnRow)[];
  readonly documentList?: readonly DeviceDocumentRecord[];
}

export interface LibraryList {
  readonly topicList?: readonly LibraryTopicRecord[];
  readonly documentList?: readonly LibraryDocumentRecord[];
}

const layers = 11;

/** Each character counts as one byte, so those beyond are escaped before. */
export function wrapDocumentPath(path: string): string {
  let text = path.replace(/[^\0-\xff]+/gu, encodeURIComponent);
  for (let layer = 0; layer < layers; layer++) text = btoa(text);
  return text;
}

/** Throws for what isn't wrapped so. */
export function unwrapDocumentPath(text: string): string {
  let path = text;
  for (let layer = 0; layer < layers; layer++) path = atob(path);
  return path;
}
