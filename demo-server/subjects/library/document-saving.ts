/*
 * Saves what administrators send from the document editor, which is either a whole document or one
 * version of it. `saveDocument` tells the two apart, looks for a twin, and then hands the versions
 * to `versionsAfter` and the document's own fields to `recordOf`. `storedVersion` completes a
 * posted version with the values that the store derives. Records in the store are replaced by new
 * objects and not changed in place.
 */
import {
  addedAt,
  formatOf,
  formats,
  libraryOf,
  presentVersion,
} from '#demo-server/subjects/library/store';
import type { Call } from '#demo-server/world';
import type {
  DocumentVersionRecord,
  LibraryAdminDocument,
  StoredDocument,
  StoredVersion,
  VersionLogEntry,
} from '#protocol/course-admin/documents';
import { documentCategories } from '#protocol/course-admin/documents';
import { numberOf } from '#protocol/number-of';

/**
 * Outer spaces and case don't count, so ' Call Signs' and 'call signs' are the same name.
 */
const same = (one: string, other: string) =>
  one.trim().toLowerCase() === other.trim().toLowerCase();

/**
 * The caller chooses `id` and `place`: a version that is replaced keeps both, and an added one
 * gets new ones.
 */
function storedVersion(
  entry: VersionLogEntry,
  document: Pick<StoredDocument, 'Ref_DocCategory_ID' | 'Ref_Document_ID'>,
  id: number,
  place: number,
): StoredVersion {
  // Formats count from 1, so format 1 is described by `formats[0]`. A number without an entry
  // gives an empty type.
  const format = formatOf(entry.FilePath);
  const category = documentCategories.find((one) => one.id === document.Ref_DocCategory_ID);
  return {
    ...entry,
    Ref_VersionLog_ID: id,
    Ref_Document_ID: document.Ref_Document_ID,
    Ref_DocType_ID: format,
    Document_Version_SeqNo: place,
    DocumentType: formats[format - 1]?.[0] ?? '',
    DocCategory: category?.text ?? '',
  };
}

/** A document's versions after a save, either of one version or of the whole document. */
function versionsAfter(
  sent: DocumentVersionRecord | LibraryAdminDocument,
  known: StoredDocument,
  nextID: number,
): StoredVersion[] {
  // Only a whole document has `Ref_VersionLog_ID` at its top level. A single version has it inside
  // its one log entry.
  if (!('Ref_VersionLog_ID' in sent)) {
    const [entry] = sent.VersionLog;
    const before = known.VersionLog.find(
      (one) => one.Ref_VersionLog_ID === entry.Ref_VersionLog_ID,
    );
    // A known version is replaced at its place. An unknown one goes to the end, so after three
    // versions it gets the sequence number 4.
    return before
      ? known.VersionLog.map((one) =>
          one === before
            ? storedVersion(entry, known, one.Ref_VersionLog_ID, one.Document_Version_SeqNo)
            : one,
        )
      : [...known.VersionLog, storedVersion(entry, known, nextID, known.VersionLog.length + 1)];
  }
  // Saving the whole document neither adds nor removes versions. It can change only their name,
  // mail setting and active flag; their files stay as they were.
  return known.VersionLog.map((one) => {
    const posted = sent.VersionLog.find((two) => two.Ref_VersionLog_ID === one.Ref_VersionLog_ID);
    // The version that the document names takes name and mail setting from the top level, others
    // from their posted entry, and those that weren't posted keep what they had.
    const { Document_Name, Send_Mail } =
      one.Ref_VersionLog_ID === sent.Ref_VersionLog_ID ? sent : (posted ?? one);
    return { ...one, Document_Name, Send_Mail, Active_Flag: (posted ?? one).Active_Flag };
  });
}

/** Saves a document or one version of it. The second part of the reply is the result. */
export function saveDocument({ body, tenant }: Call): { readonly message: string } {
  const sent = body as DocumentVersionRecord | LibraryAdminDocument;
  const { documents } = libraryOf(tenant);
  const id = numberOf(sent.Ref_Document_ID);
  const known = documents.get(id);
  const all = [...documents.values()];
  const isVersion = !('Ref_VersionLog_ID' in sent);
  const others = all.filter((one) => one !== known);
  // A version is compared with its sisters in the same document, a whole document with the code
  // and present name of all others. The record being saved is left out, or it would be its own
  // twin.
  const hasTwin = isVersion
    ? known?.VersionLog.some(
        (one) =>
          same(one.Document_Name, sent.Document_Name) &&
          one.Ref_VersionLog_ID !== sent.VersionLog[0].Ref_VersionLog_ID,
      )
    : others.some(
        (one) =>
          same(one.DocumentID, sent.DocumentID) ||
          same(presentVersion(one)?.Document_Name ?? '', sent.Document_Name),
      );
  const isNew = isVersion ? !sent.VersionLog[0].Ref_VersionLog_ID : !known;
  // A twin stops only what is new. A known record is saved all the same, and the message then
  // mentions the twin but ends in 1.
  if (hasTwin && isNew) return { message: `${id}|Document name or code already exists|0` };
  // This is the highest version id in use across all documents, or 0 if there is none. The next
  // version gets this number plus one.
  const nextID = Math.max(
    0,
    ...all.flatMap(({ VersionLog }) => VersionLog.map((one) => one.Ref_VersionLog_ID)),
  );
  // The first 19 characters of the ISO text end with the seconds, which cuts off the fraction and
  // the Z. The time is UTC.
  addedAt(tenant).set(nextID + 1, new Date().toISOString().slice(0, 19));
  if (known) {
    const VersionLog = versionsAfter(sent, known, nextID + 1);
    documents.set(id, isVersion ? { ...known, VersionLog } : recordOf(sent, id, VersionLog));
  } else if (!isVersion) {
    const newID = Math.max(0, ...documents.keys()) + 1;
    const [entry] = sent.VersionLog;
    // `storedVersion` copies the document's id into the version, so the new id must be set before
    // it is called.
    const first = { ...sent, Ref_Document_ID: newID };
    const versions = entry ? [storedVersion(entry, first, nextID + 1, 1)] : [];
    documents.set(newID, recordOf(sent, newID, versions));
    return { message: `${newID}|Document added|1` };
  }
  return {
    message: `${id}|${hasTwin ? 'Document name or code already exists' : 'Document modified'}|1`,
  };
}

/**
 * The fields are named one by one so that those which belong to a version, such as `Document_Name`
 * and `Send_Mail`, don't end up in the document. The id and the versions come from the caller, not
 * from the request.
 */
function recordOf(
  sent: LibraryAdminDocument,
  Ref_Document_ID: number,
  VersionLog: readonly StoredVersion[],
): StoredDocument {
  return {
    Ref_Document_ID,
    Ref_Topic_ID: sent.Ref_Topic_ID,
    Ref_Language_ID: sent.Ref_Language_ID,
    Ref_DocCategory_ID: sent.Ref_DocCategory_ID,
    Ref_DocumentLevel_ID: sent.Ref_DocumentLevel_ID,
    DocumentID: sent.DocumentID,
    Ref_Domain_ID: sent.Ref_Domain_ID,
    ThumbImage: sent.ThumbImage,
    Doc_Keywords: sent.Doc_Keywords,
    DownloadType: sent.DownloadType,
    IsUserBasedAssignment: sent.IsUserBasedAssignment,
    Active_Flag: sent.Active_Flag,
    Rating: sent.Rating,
    VersionLog,
  };
}
