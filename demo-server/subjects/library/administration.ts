/*
 * Answers the administrators' requests for the document library: searching, switching and deleting
 * documents, listing formats, and passing topics and saved documents on to their own modules. The
 * documents live in the tenant's library store, so a change made here shows in the next search.
 * Most handlers that write are wrapped in `onPages` with a right and the menu pages it belongs to.
 * Where the right depends on the request, the wrapper is built anew for each call.
 */
import { isFree, oneOf } from '#demo-server/subjects/course-admin/course-search';
import { saveDocument } from '#demo-server/subjects/library/document-saving';
import {
  answerLibraryTopics,
  manageLibraryTopic,
} from '#demo-server/subjects/library/library-topics';
import { formats, libraryOf, presentVersion } from '#demo-server/subjects/library/store';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject } from '#demo-server/world';
import {
  documentCategories,
  type DocumentFormat,
  type DocumentStatusChange,
  type LibraryTopicRequest,
  type StoredDocument,
} from '#protocol/course-admin/documents';
import { AdminLibrary } from '#protocol/course-admin/paths';

const search = [page('modifylibrarystatus', 'Library', 'Documents')];
const editor = [page('addmodifylibrary', 'Library', 'New document')];
const assignment = [page('searchlibrary', 'Library', 'Assign documents by spreadsheet')];
const topics = [page('librarytopics', 'Library', 'Library topics', { files: 'LIBRARYADMIN' })];

/** The day on which the demo's documents were published. */
const published = '2026/03/02';

/**
 * Takes the name of the present version, or of the first in the log if none is present, or an
 * empty text if the log is empty.
 */
const nameOf = (document: StoredDocument) =>
  (presentVersion(document) ?? document.VersionLog[0])?.Document_Name ?? '';

/**
 * The keys are the names of query parameters, so a new filter needs only an entry here. Parameters
 * without an entry are ignored by the search.
 */
const criteria: Readonly<Record<string, (document: StoredDocument, wanted: string) => boolean>> = {
  // Dates are compared as text, which follows the calendar only while both sides have the form
  // year/month/day with leading zeros: '2026/03/02' >= '2026/02/28' holds.
  FromDate: (_, wanted) => published >= wanted,
  ToDate: (_, wanted) => published <= wanted,
  DocumentID: ({ DocumentID }, wanted) => DocumentID.toLowerCase().includes(wanted.toLowerCase()),
  DocumentName: (document, wanted) => nameOf(document).toLowerCase().includes(wanted.toLowerCase()),
  keywords: ({ Doc_Keywords }, wanted) =>
    Doc_Keywords.split(',').some((word) => oneOf(wanted.toLowerCase(), word.toLowerCase())),
  TopicIDs: ({ Ref_Topic_ID }, wanted) => oneOf(wanted, Ref_Topic_ID),
  // The category '0' lets every document through.
  CategoryIDs: ({ Ref_DocCategory_ID }, wanted) =>
    wanted === '0' || oneOf(wanted, Ref_DocCategory_ID),
  DocTypeIDs: ({ VersionLog }, wanted) =>
    VersionLog.some(({ Ref_DocType_ID }) => oneOf(wanted, Ref_DocType_ID)),
};

/**
 * A document must meet all the wanted criteria at once. With none left after the free ones are
 * dropped, `every` is true for each document and the whole library is returned.
 */
function findDocuments({ query, tenant }: Call) {
  const wanted = [...query].filter(([name, value]) => name in criteria && !isFree(value));
  const { documents, topics: all } = libraryOf(tenant);
  return [...documents.values()]
    .filter((document) => wanted.every(([name, value]) => criteria[name]?.(document, value)))
    .map((document) => ({
      Ref_Document_ID: document.Ref_Document_ID,
      Document_Name: nameOf(document),
      Document_ID: document.DocumentID,
      Topic_Name: all.find(({ id }) => id === document.Ref_Topic_ID)?.name ?? '',
      Document_Type: documentCategories.find(({ id }) => id === document.Ref_DocCategory_ID)?.text,
      Is_Downloadable: document.DownloadType,
      Active_Flag: document.Active_Flag,
    }));
}

function changeStatus({ body, tenant }: Call) {
  const { DocFlag, Ref_Document_IDs } = body as DocumentStatusChange;
  const { documents } = libraryOf(tenant);
  // The ids come as one text, so '501,502' becomes 501 and 502. Ids that the library doesn't have
  // are passed over.
  for (const id of Ref_Document_IDs.split(',').map(Number)) {
    const known = documents.get(id);
    if (DocFlag === 'DELETE') documents.delete(id);
    else if (known) documents.set(id, { ...known, Active_Flag: DocFlag === 'ACTIVE' ? 1 : 0 });
  }
  // The flag picks the verb of the message, so a new flag needs an entry here as well.
  const done = { ACTIVE: 'activated', DEACTIVE: 'deactivated', DELETE: 'deleted' }[DocFlag];
  return { message: `Documents ${done} successfully` };
}

/**
 * A format's id is its place in `formats` plus one. Saved versions refer to formats by the same
 * number, so reordering the list would change what they mean.
 */
const listFormats = (): DocumentFormat[] =>
  formats.map(([Doc_Type], i) => ({ Ref_DocType_ID: i + 1, Doc_Type }));

const isNamed = ({ body }: Call) => Boolean((body as LibraryTopicRequest).name);
/**
 * Looks at all values of the body, because documents send the word as `DocFlag` and topics as
 * `action`. `Object(body)` turns a missing body into an empty object.
 */
const isDeletion = ({ body }: Call) => Object.values(Object(body) as object).includes('DELETE');
const rightTo = (call: Call) => (isDeletion(call) ? 'delete' : 'edit');

export const libraryAdministration: Subject = {
  pages: [...search, ...editor, ...assignment, ...topics],
  administrators: {
    [`GET ${AdminLibrary.getDocument}`]: findDocuments,
    [`GET ${AdminLibrary.getDocumentType}`]: listFormats,
    [`POST ${AdminLibrary.getDocumentType}`]: listFormats,
    [`POST ${AdminLibrary.documentStatus}`]: (call) =>
      onPages(rightTo(call), search, changeStatus)(call),
    // A body with a name saves a topic and therefore goes through the right to edit, while one
    // without a name only reads the list.
    [`POST ${AdminLibrary.topicListData}`]: (call) =>
      isNamed(call)
        ? onPages('edit', [...topics, ...editor], answerLibraryTopics)(call)
        : answerLibraryTopics(call),
    [`POST ${AdminLibrary.ManageTopic}`]: (call) =>
      onPages(rightTo(call), topics, manageLibraryTopic)(call),
    [`POST ${AdminLibrary.addDocument}`]: onPages('edit', editor, saveDocument),
    // An unknown id, or a segment that isn't a number, gives an empty list.
    [`POST ${AdminLibrary.modifyDocument}`]: ({ segment, tenant }) => {
      const document = libraryOf(tenant).documents.get(Number(segment));
      return document ? [document] : [];
    },
  },
};
