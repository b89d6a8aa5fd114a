import type { PageLog } from '#core/reply-table';
import type { DownloadManagerEntry } from '#protocol/courses/device-records';

/** What a phone notes of a thing to learn, whatever list it stands in. */
export interface KeptRecord {
  readonly Ref_UserId?: string | number;
  readonly Ref_Domain_ID?: string | number;
  readonly newUpdatedPath?: string;
  readonly fileName?: string;
  readonly dUrl?: string;
  readonly localPath?: string;
  /** The file that opens a package: of a course, or of a step. */
  readonly courseStartFile?: string | null;
  readonly ModuleStartFile?: string;
  readonly [field: string]: unknown;
}

type Change = (record: KeptRecord) => KeptRecord;
type Records = readonly KeptRecord[];

export type KindName = 'course' | 'document' | 'step';

/** What differs between courses, documents and steps of paths when they are downloaded. */
export interface DownloadKind {
  readonly table: string;
  /** What the table holds before anything was written. */
  readonly empty: unknown;
  readonly records: (list: never) => Records;
  readonly change: (list: never, change: Change) => unknown;
  /** Fields of the records: the id, and "0", "pending" or "1". */
  readonly id: 'id' | 'ModuleID';
  readonly state: 'IsDownloaded' | 'IsDownloadedOffline';
  readonly module: NonNullable<DownloadManagerEntry['Module']>;
  /** Which part of the address names the folder: the first is the host. */
  readonly folderPart: number;
  readonly isArchive: (download: { readonly address: string; readonly type?: string }) => boolean;
  /** What the event log says at the end; `clicked` when it begins. */
  readonly log: Pick<PageLog, 'action' | 'message' | 'module' | 'section'>;
  readonly clicked: Pick<PageLog, 'action' | 'message' | 'module' | 'section'>;
  /** What the fields of the learner's progress are called. */
  readonly progress: { readonly status: string; readonly score: string; readonly times: Texts };
}

type Texts = readonly string[];
interface CourseList {
  readonly courses: Records;
}
interface DocumentList {
  readonly documentList?: Records;
}
interface PathEntry {
  readonly StepDetails?: Records;
  readonly IsSyn?: string;
}

const isPackage: DownloadKind['isArchive'] = ({ type = '' }) =>
  ['SCORM Course', 'Microlearning Course'].includes(type);
const fetched = { section: 'DOWNLOADCOURSEFOROFFLINE', action: 'DOWNLOADOFFLINECOURSE' } as const;
const asked = {
  section: 'DOWNLOADCOURSEFOROFFLINE',
  action: 'DOWNLOADOFFLINECOURSECLICKED',
  message: 'USERCLICKEDONDOWNLOADOFFLINECOURSE',
} as const;
const times = ['LastAccessedOn', 'lastAccessedDate'] as const;

export const downloadKinds: Readonly<Record<KindName, DownloadKind>> = {
  course: {
    table: 'courseList.json',
    empty: { topics: [], courses: [] },
    records: ({ courses }: CourseList) => courses,
    change: (list: CourseList, change) => ({ ...list, courses: list.courses.map(change) }),
    id: 'id',
    state: 'IsDownloaded',
    module: 'Elearn',
    folderPart: 4,
    isArchive: isPackage,
    log: { ...fetched, module: 'ELEARN', message: 'DOWNLOADOFFLINECOURSE' },
    clicked: { ...asked, module: 'ELEARN' },
    progress: { status: 'courseStatus', score: 'Score', times },
  },
  document: {
    table: 'libraryList.json',
    empty: { topicList: [], documentList: [] },
    records: ({ documentList = [] }: DocumentList) => documentList,
    change: ({ documentList = [], ...list }: DocumentList, change) => ({
      ...list,
      documentList: documentList.map(change),
    }),
    id: 'id',
    state: 'IsDownloadedOffline',
    module: 'Library',
    folderPart: 5,
    isArchive: ({ address }) => /\.zip$/i.test(address.split(/[?#]/, 1)[0] ?? ''),
    log: {
      module: 'LIBRARY',
      section: 'DOWNLOADDOCUMENTFOROFFLINE',
      action: 'USERDOWNLOADEDDOCUMENT',
      message: 'USERDOWNLOADEDDOCUMENT',
    },
    clicked: {
      module: 'LIBRARY',
      section: 'DOWNLOADDOCUMENTFOROFFLINE',
      action: 'DOWNLOADOFFLINEDOCUMENTCLICKED',
      message: 'USERCLICKEDONDOWNLOADOFFLINEDOCUMENT',
    },
    progress: { status: '', score: '', times: [] },
  },
  step: {
    table: 'LPWithCourseDetails.json',
    empty: [],
    records: (paths: readonly PathEntry[]) => paths.flatMap(({ StepDetails = [] }) => StepDetails),
    change: (paths: readonly PathEntry[], change) =>
      paths.map(({ StepDetails: before = [], ...path }) => {
        const StepDetails = before.map(change);
        const IsSyn = StepDetails.some((step) => step['IsSyn'] === '0') ? '0' : '1';
        return { ...path, IsSyn, StepDetails };
      }),
    id: 'ModuleID',
    state: 'IsDownloadedOffline',
    module: 'Elearn',
    folderPart: 1,
    isArchive: isPackage,
    log: { ...fetched, module: 'LEARNINGPATH', message: 'DOWNLOADOFFLINECOURSE' },
    clicked: { ...asked, module: 'MASTERLEARNINGPATHWITHDETAILS' },
    progress: {
      status: 'ModuleStatus',
      score: 'ModuleScore',
      times: [...times, 'LastAccessedDate'],
    },
  },
};

/** Something on the phone, or on its way there. */
export interface KeptItem {
  readonly kind: KindName;
  readonly id: string | number;
  readonly userID: string | number;
  readonly domainID: string | number;
  /** The path that a step belongs to. */
  readonly pathID?: string | number;
}

/** Numbers and their digits are the same. */
export function same(one: unknown, other: unknown): boolean {
  return String(one) === String(other);
}

/** Whether both are one thing; a course may be a step of several paths. */
export function isSameItem(one: KeptItem, other: KeptItem): boolean {
  return one.kind === other.kind && same(one.id, other.id) && same(one.pathID, other.pathID);
}

/** Whether the record is the item's, as its learner has it. */
export function isRecordOf({ id, kind, pathID, userID }: KeptItem, record: KeptRecord): boolean {
  const isInPath = pathID === undefined || same(record['Ref_LearningPath_ID'], pathID);
  // An assessment of the path may have the same number.
  if (kind === 'step' && !/^\s*elearning\s*$/i.test(String(record['Step']))) return false;
  return same(record[downloadKinds[kind].id], id) && same(record.Ref_UserId, userID) && isInPath;
}
