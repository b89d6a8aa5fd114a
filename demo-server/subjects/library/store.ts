/*
 * Holds the document library in memory, one per tenant, and works out from it what learners get to
 * see. `libraryOf` turns the demo documents into the records that administrators see, each with
 * its list of versions. `activeDocuments` goes the other way: it reduces each record to its
 * present version and drops what learners can't open, and `documentsFor` then narrows that list to
 * one user. The learners' list is worked out anew on each call, so a change to a tenant's records
 * shows in the next answer.
 */
import { perTenant } from '#demo-server/memory';
import { isGiven } from '#demo-server/subjects/assignment/assignments';
import {
  type DemoDocument,
  demoDocuments,
  demoTopics,
  inactiveDocuments,
  phoneDocuments,
} from '#demo-server/subjects/library/demo-documents';
import type { Call, Tenant } from '#demo-server/world';
import type { StoredDocument, StoredVersion } from '#protocol/course-admin/documents';
import { isOn } from '#protocol/is-on';

interface LibraryTopic {
  readonly id: number;
  /** The id of the topic above; 0 at the top. */
  readonly parent: number;
  readonly name: string;
  readonly description: string;
  readonly image: string;
  readonly isActive: boolean;
}

interface Library {
  topics: LibraryTopic[];
  /** The documents by id, as administrators see them. */
  readonly documents: Map<number, StoredDocument>;
}

/** The kinds of files, each with the endings of their names. */
export const formats = [
  ['PDF', /\.pdf$/i],
  ['Picture', /\.(jpe?g|gif|png)$/i],
  ['Sound', /\.mp3$/i],
  ['Film', /\.mp4$/i],
  ['Archive', /\.zip$/i],
  ['Office file', /./],
] as const;

/**
 * The result counts from 1, and the first match wins, so the catch-all entry must stay last. For
 * example, "a.JPG" gives 2 and "a.docx" gives 6, while an empty path matches nothing and gives 0.
 */
export const formatOf = (path: string) => formats.findIndex(([, ending]) => ending.test(path)) + 1;

const stored = [...demoDocuments, ...inactiveDocuments, ...phoneDocuments];
const known = new Map(stored.map((one) => [Number(one.id), one]));
/**
 * Leads from a version's path to the file that is served in its place. A path that isn't in here
 * is served under its own name by `activeDocuments`.
 */
const standIns = new Map(stored.map(({ file, path }) => [path, file]));

/**
 * The fields in `more` are spread last, so they win over the defaults. An empty path has format 0,
 * for which `DocumentType` becomes an empty text.
 */
function versionOf(document: DemoDocument, id: number, more: Partial<StoredVersion> = {}) {
  return {
    Ref_VersionLog_ID: id,
    Ref_Document_ID: Number(document.id),
    Document_Name: document.name,
    FilePath: document.path,
    FileSize: '0.120',
    Send_Mail: 0,
    Active_Flag: 1,
    Ref_DocType_ID: formatOf(document.path),
    Is_Downloadable: 1,
    Document_Version_SeqNo: 1,
    DocumentType: formats[formatOf(document.path) - 1]?.[0] ?? '',
    DocCategory: 'Library Document',
    ...more,
  } satisfies StoredVersion;
}

/** A document's versions. One document has older ones, another one no active version. */
function versionsOf(document: DemoDocument): StoredVersion[] {
  // Ten ids are set aside for each document: 507 has 5070 to 5079, and 508 starts at 5080. More
  // than ten versions would run into the next document's ids.
  const first = Number(document.id) * 10;
  if (document.id === 507) {
    const older = (year: number) => ({
      Document_Name: `Shift handover ${year}`,
      Active_Flag: 0 as const,
    });
    // Both older versions are inactive, so `presentVersion` passes over 5070 and 5071 and finds
    // 5072.
    return [
      versionOf(document, first, older(2023)),
      versionOf(document, first + 1, { ...older(2024), Document_Version_SeqNo: 2 }),
      versionOf(document, first + 2, { Document_Version_SeqNo: 3 }),
    ];
  }
  // Document 701 gets an inactive version, though its own record is active. `presentVersion`
  // therefore finds nothing, and `activeDocuments` leaves the document out.
  return [versionOf(document, first, document.id === 701 ? { Active_Flag: 0 } : {})];
}

/**
 * New topic, document and version objects are made for each library, so replacing or changing them
 * leaves the shared demo lists as they were. Whether a document is inactive is tested by identity,
 * which works because `stored` holds the very objects of `inactiveDocuments`.
 */
export const libraryOf = perTenant(({ domainID }): Library => ({
  topics: demoTopics.map((topic) => ({ ...topic, description: '', image: '', isActive: true })),
  documents: new Map(
    stored.map((document) => [
      Number(document.id),
      {
        Ref_Document_ID: Number(document.id),
        Ref_Topic_ID: Number(document.Topic_ID),
        Ref_Language_ID: 1,
        Ref_DocCategory_ID: 1,
        Ref_DocumentLevel_ID: 1,
        DocumentID: `D-${document.id}`,
        Ref_Domain_ID: domainID,
        ThumbImage: '',
        Doc_Keywords: document.id === 501 ? 'crane,hands' : '',
        DownloadType: isOn(document.SaveAs) ? 1 : 0,
        IsUserBasedAssignment: 0,
        Active_Flag: inactiveDocuments.includes(document) && document.id !== 701 ? 0 : 1,
        Rating: 1,
        VersionLog: versionsOf(document),
      },
    ]),
  ),
}));

/** When a version was added, by its id. Those of the demo are missing. */
export const addedAt = perTenant(() => new Map<number, string>());

/** The version that learners open: the first active one. */
export const presentVersion = ({ VersionLog }: StoredDocument) =>
  VersionLog.find(({ Active_Flag }) => isOn(Active_Flag));

/** The documents that learners can read. */
export function activeDocuments(tenant: Tenant): DemoDocument[] {
  const { documents, topics } = libraryOf(tenant);
  // A topic counts as open by its own flag alone; the flag of the topic above isn't looked at.
  const open = new Set(topics.filter(({ isActive }) => isActive).map(({ id }) => id));
  return [...documents.values()].flatMap((document) => {
    const { Active_Flag, DownloadType, Ref_Document_ID: id, Ref_Topic_ID } = document;
    const version = presentVersion(document);
    // A document needs all three: an active version, an active record and an open topic. The empty
    // list makes `flatMap` drop it.
    if (!version || !isOn(Active_Flag) || !open.has(Ref_Topic_ID)) return [];
    const { Document_Name: name, FilePath: path } = version;
    // Name and path come from the version, not from the demo document, so learners see those of
    // the version that they open. The description exists just for demo documents and is empty for
    // others.
    const seen: DemoDocument = {
      id,
      Topic_ID: Ref_Topic_ID,
      name,
      description: known.get(id)?.description ?? '',
      path,
      file: standIns.get(path) ?? `/${path}`,
      SaveAs: DownloadType,
      LastVersionDate: addedAt(tenant).get(version.Ref_VersionLog_ID) ?? '2026-05-01T09:00:00',
    };
    return [seen];
  });
}

/** The documents that this user finds. Some are only for people to whom they were assigned. */
export function documentsFor(call: Call): DemoDocument[] {
  const { documents } = libraryOf(call.tenant);
  return activeDocuments(call.tenant).filter(({ id }) => {
    // The flag is read from the administrators' record, since the learners' form of a document
    // doesn't carry it.
    const isForAll = !isOn(documents.get(Number(id))?.IsUserBasedAssignment);
    return isForAll || isGiven(call, 'DocumentIDs', Number(id));
  });
}
