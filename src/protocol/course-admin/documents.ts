import type { TopicRequest } from '#protocol/course-admin/courses';

/** The kinds of documents that administrators can choose. */
export const documentCategories = [
  { id: 1, text: 'Library Document' },
  { id: 2, text: 'Training Document' },
] as const;

/** A format that a document's file can have. */
export interface DocumentFormat {
  readonly Ref_DocType_ID: number;
  readonly Doc_Type: string;
}

export interface DocumentFormatRequest extends DocumentFormat {
  readonly response: '';
  readonly domainID: number;
}

export interface LibraryTopicRequest extends TopicRequest {
  readonly isParent?: 0;
}

type Flag = 0 | 1;

/** A version of a document with its file, as it is saved. */
export interface VersionLogEntry {
  /** 0 for a new one. */
  readonly Ref_VersionLog_ID: number;
  readonly Document_Name: string;
  readonly FilePath: string;
  /** In MiB. */
  readonly FileSize: string;
  readonly Send_Mail: Flag;
  readonly Active_Flag: Flag;
  readonly Ref_DocType_ID?: number | '';
  readonly Is_Downloadable: 1;
}

/** A version of a stored document. A save sends it back with all its fields. */
export interface StoredVersion extends VersionLogEntry {
  readonly Ref_Document_ID?: number;
  readonly Document_Version_SeqNo: number;
  /** The name of its format. */
  readonly DocumentType: string;
  readonly DocCategory: string;
}

/** The fields of a document that are the same in requests and replies. */
interface DocumentFields {
  readonly Ref_Topic_ID: number;
  readonly Ref_Language_ID: number;
  readonly Ref_DocCategory_ID: number;
  readonly Ref_DocumentLevel_ID: number;
  /** The document's code, which administrators choose. */
  readonly DocumentID: string;
  readonly Ref_Domain_ID: number;
  readonly ThumbImage: string;
  /** Joined by ",". */
  readonly Doc_Keywords: string;
  readonly DownloadType: Flag;
  readonly IsUserBasedAssignment: Flag;
  readonly Active_Flag: Flag;
  readonly Rating: Flag;
}

/** A document as it is saved. Its name, file and mail flag are those of the present version. */
export interface LibraryAdminDocument extends DocumentFields {
  /** "0" for a new one. */
  readonly Ref_Document_ID: string;
  readonly Document_Name: string;
  readonly FilePath: string;
  readonly FileSize: string;
  readonly Send_Mail: Flag;
  /** The present version; 0 for a new document. */
  readonly Ref_VersionLog_ID: number;
  readonly VersionLog: readonly VersionLogEntry[];
}

/** A single version as it is saved, with the fields of its document. */
export interface DocumentVersionRecord extends DocumentFields {
  readonly Ref_Document_ID: number;
  readonly Document_Name: string;
  readonly FilePath: string;
  readonly FileSize: string;
  readonly Send_Mail: Flag;
  readonly VersionLog: readonly [VersionLogEntry];
}

/** A stored document. */
export interface StoredDocument extends DocumentFields {
  readonly Ref_Document_ID: number;
  readonly VersionLog: readonly StoredVersion[];
}

/** A document that a search has found. The server decides which further columns it has. */
export interface FoundDocument {
  readonly Ref_Document_ID: number;
  readonly Document_Name: string;
  readonly Active_Flag: number | string;
  readonly Is_Downloadable: number | string;
}

/** The actions on documents and topics, in the server's words. */
export type LibraryAction = 'ACTIVE' | 'DEACTIVE' | 'DELETE';

export interface DocumentStatusChange {
  readonly Ref_Domain_ID: number;
  /** Joined by ",". */
  readonly Ref_Document_IDs: string;
  readonly DocFlag: LibraryAction;
}

export interface TopicAction {
  readonly domainID: number;
  readonly action: LibraryAction;
  readonly topicIDs: string;
}
