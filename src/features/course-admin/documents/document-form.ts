import { fileName } from '#core/file-address';
import { typedText } from '#core/typed-text';
import type {
  DocumentVersionRecord,
  LibraryAdminDocument,
  StoredDocument,
  StoredVersion,
  VersionLogEntry,
} from '#protocol/course-admin/documents';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import { overLatest } from '#ui/edit-form/over-latest';

/** The values of the editor's form. */
export interface DocumentForm {
  languageID: number;
  code: string;
  name: string;
  /** The file of a new document. Stored ones have files in their versions. */
  file: File | string;
  categoryID: number;
  topics: ReadonlySet<string>;
  keywords: ReadonlySet<string>;
  thumbnail: File | string;
  isActive: boolean;
  mayBeKept: boolean;
  hasRating: boolean;
  isUserBased: boolean;
  sendsMail: boolean;
}

/** The values in the dialog for a version. */
export interface VersionForm {
  name: string;
  /** The file. A stored version keeps its own. */
  file: File | string;
  isActive: boolean;
  sendsMail: boolean;
}

export type LoadedDocument = Partial<StoredDocument>;

export const newDocument: DocumentForm = {
  languageID: 0,
  code: '',
  name: '',
  file: '',
  categoryID: 0,
  topics: new Set(),
  keywords: new Set(),
  thumbnail: '',
  isActive: true,
  mayBeKept: true,
  hasRating: true,
  isUserBased: false,
  sendsMail: false,
};

const flag = (isSet: unknown) => (isOn(isSet) ? 1 : 0);

/** The versions of a document. Entries of the log without a version are left out. */
export function versionsOf({ VersionLog }: LoadedDocument): StoredVersion[] {
  return (VersionLog ?? [])
    .filter(({ Ref_Document_ID }) => Ref_Document_ID)
    .map((one) => ({ ...one, Is_Downloadable: 1 }));
}

/** The version that learners open: the first active one, or the first of all if none is active. */
export function presentVersion(document: LoadedDocument): StoredVersion | undefined {
  const versions = versionsOf(document);
  return versions.find(({ Active_Flag }) => isOn(Active_Flag)) ?? versions[0];
}

export function readDocument(document: LoadedDocument): DocumentForm {
  const version = presentVersion(document);
  const topicID = numberOf(document.Ref_Topic_ID);
  return {
    languageID: numberOf(document.Ref_Language_ID),
    code: document.DocumentID ?? '',
    name: version?.Document_Name ?? '',
    file: version?.FilePath ?? '',
    categoryID: numberOf(document.Ref_DocCategory_ID),
    topics: new Set(topicID ? [String(topicID)] : []),
    keywords: new Set((document.Doc_Keywords ?? '').split(',').filter(Boolean)),
    thumbnail: document.ThumbImage ?? '',
    isActive: isOn(document.Active_Flag),
    mayBeKept: isOn(document.DownloadType),
    hasRating: isOn(document.Rating),
    isUserBased: isOn(document.IsUserBasedAssignment),
    sendsMail: isOn(version?.Send_Mail),
  };
}

/** The typed values after a version was changed in its dialog, with the document's new fields. */
export function followVersion(
  typed: DocumentForm,
  before: LoadedDocument,
  after: LoadedDocument,
): DocumentForm {
  const present = readDocument(after);
  return { ...overLatest(typed, readDocument(before), present), file: present.file };
}

/** The paths of the uploaded files. */
export interface DocumentFiles {
  readonly thumbnail: string;
  /** The path of a new document's file. Next comes its size. */
  readonly path?: string;
  readonly size?: string;
}

export function documentRecord(
  form: DocumentForm,
  id: number,
  stored: LoadedDocument | undefined,
  files: DocumentFiles,
  domainID: number,
): LibraryAdminDocument {
  const present = stored && presentVersion(stored);
  const version: VersionLogEntry = {
    Ref_VersionLog_ID: numberOf(present?.Ref_VersionLog_ID),
    Document_Name: typedText(form.name, present?.Document_Name),
    FilePath: present?.FilePath ?? files.path ?? '',
    FileSize: present?.FileSize ?? files.size ?? '',
    Send_Mail: flag(form.sendsMail),
    Active_Flag: flag(form.isActive),
    Is_Downloadable: 1,
  };
  return {
    Ref_DocumentLevel_ID: numberOf(stored?.Ref_DocumentLevel_ID) || 1,
    DownloadType: flag(form.mayBeKept),
    Rating: flag(form.hasRating),
    Active_Flag: version.Active_Flag,
    Send_Mail: version.Send_Mail,
    ThumbImage: files.thumbnail,
    FilePath: version.FilePath,
    Ref_VersionLog_ID: version.Ref_VersionLog_ID,
    IsUserBasedAssignment: flag(form.isUserBased),
    FileSize: version.FileSize,
    VersionLog: stored ? versionsOf(stored) : [version],
    Ref_Document_ID: String(id),
    Ref_Topic_ID: Number([...form.topics].at(-1) ?? 0),
    Ref_Language_ID: form.languageID,
    Ref_DocCategory_ID: form.categoryID,
    DocumentID: typedText(form.code, stored?.DocumentID),
    Document_Name: version.Document_Name,
    Doc_Keywords: [...form.keywords].join(),
    Ref_Domain_ID: domainID,
  };
}

/** A version with the document as it is stored, without changes that aren't saved yet. */
export function versionRecord(
  form: VersionForm,
  document: LoadedDocument,
  file: Pick<VersionLogEntry, 'FilePath' | 'FileSize'>,
  versionID: number,
  domainID: number,
): DocumentVersionRecord {
  const version: VersionLogEntry = {
    Ref_VersionLog_ID: versionID,
    Document_Name: form.name,
    ...file,
    Send_Mail: flag(form.sendsMail),
    Active_Flag: flag(form.isActive),
    Ref_DocType_ID: 0,
    Is_Downloadable: 1,
  };
  return {
    Document_Name: version.Document_Name,
    FilePath: file.FilePath,
    Active_Flag: version.Active_Flag,
    Send_Mail: version.Send_Mail,
    FileSize: file.FileSize,
    Ref_Domain_ID: domainID,
    Doc_Keywords: document.Doc_Keywords ?? '',
    Ref_Document_ID: numberOf(document.Ref_Document_ID),
    Ref_Topic_ID: numberOf(document.Ref_Topic_ID),
    Ref_DocCategory_ID: numberOf(document.Ref_DocCategory_ID),
    Ref_DocumentLevel_ID: numberOf(document.Ref_DocumentLevel_ID),
    Ref_Language_ID: numberOf(document.Ref_Language_ID),
    DocumentID: document.DocumentID ?? '',
    ThumbImage: document.ThumbImage ?? '',
    IsUserBasedAssignment: flag(document.IsUserBasedAssignment),
    DownloadType: flag(document.DownloadType),
    Rating: flag(document.Rating),
    VersionLog: [version],
  };
}

/** A file's size in MiB, with three decimals. */
export const sizeOf = (file: File) => (file.size / 1_048_576).toFixed(3);

/** The name of a stored file without its date: "Report_20210305.pdf" is "Report.pdf". */
export function shownFileName(path = ''): string {
  const name = fileName(path.replaceAll('\\', '/'));
  const mark = name.lastIndexOf('_');
  const [ending = ''] = /\.[^.]*$/.exec(name) ?? [];
  return mark < 0 ? name : name.slice(0, mark) + ending;
}
