/*
 * Serves the library to its readers: the list of topics and documents, the count of views, and the
 * files themselves. To show a document, a page first asks for a copy, gets its wrapped path, and
 * then fetches that path, which redirects to the demo's file. A copy is only an entry in the
 * tenant's memory, and it can be fetched until the page asks for its removal. Phones skip the copy
 * and ask for the document's path directly.
 */
import { perTenant } from '#demo-server/memory';
import { ratingRows, starsOf } from '#demo-server/subjects/courses/ratings';
import { type DemoDocument, demoDocuments } from '#demo-server/subjects/library/demo-documents';
import { activeDocuments, documentsFor, libraryOf } from '#demo-server/subjects/library/store';
import { UserLibrary } from '#protocol/courses/paths';
import { type Call, Refusal, type Subject } from '#demo-server/world';
import {
  library as paths,
  type LibraryDocumentRecord,
  unwrapDocumentPath,
  wrapDocumentPath,
} from '#protocol/courses/library';

/**
 * Both the paths of copies and the route that serves them start with this, so the two stay in
 * step.
 */
const folder = '/Download/Preview/';

/** The copies that were made for readers, with their files. */
const copiesOf = perTenant(() => ({ made: 0, files: new Map<string, string>() }));

/** What users have earned points for. */
const pointsOf = perTenant(() => new Set<string>());

/** The documents that users have opened, as user id and document id. */
export const viewsOf = perTenant(({ accounts }) => {
  // Every account starts with one view of each known document, so the user with id 7 begins with
  // '7 506'.
  const known = demoDocuments.filter(({ isKnown }) => isKnown);
  return accounts.flatMap(({ person }) => known.map(({ id }) => `${person.id} ${id}`));
});

/** A document as its reader sees it. */
export function documentOf(call: Call, document: DemoDocument): LibraryDocumentRecord {
  const { account, origin, tenant } = call;
  const { id, path, description, LastVersionDate, name, SaveAs, Topic_ID } = document;
  const given = starsOf(tenant).get(`DOCUMENT ${id}`) ?? new Map<number, number>();
  const rows = ratingRows([...given.values()]);
  // An entry is added for every opening, so the number of equal entries is how often this reader
  // opened the document.
  const views = viewsOf(tenant).filter((view) => view === `${account?.person.id} ${id}`);
  return {
    id,
    name,
    description: description ?? '',
    Topic_ID,
    SaveAs: SaveAs ?? 1,
    LastVersionDate,
    downloadurl: `${new URL(origin).host}/${path}`,
    IsDownloaded: views.length,
    rating: given.get(account?.person.id ?? 0) ?? 0,
    AVGRating: rows[0]?.AVGRating ?? '',
    // Its first member isn't a number of stars.
    AvgRating: {
      courseID: Number(id),
      ...Object.fromEntries(rows.map(({ Counts, Rating }) => [`rating_${Rating}`, Counts])),
    },
  };
}

/** Makes a copy of a library file for a reader, or removes it. */
function copy({ query, tenant }: Call): string {
  // `ViewUrl` has two uses: the word GET asks to remove the copy in `FileUrl`, and anything else
  // is the path of a document to copy.
  const copies = copiesOf(tenant);
  if (query.get('ViewUrl') === 'GET') {
    const path = `/${unwrapDocumentPath(query.get('FileUrl') ?? '')}`;
    return copies.files.delete(path) ? 'SUCCESS' : 'NOTFOUND';
  }
  const asked = decodeURIComponent(unwrapDocumentPath(query.get('ViewUrl') ?? ''));
  // Stored paths may have backslashes and the one asked for may start with a slash, so both are
  // brought to the same form first.
  const wanted = activeDocuments(tenant).find(
    ({ path }) => path.replaceAll('\\', '/') === asked.replace(/^\//, ''),
  );
  if (!wanted) throw new Refusal(404);
  // The counter never goes back, so a removed copy's path isn't given out again. The first copy of
  // document 501 is '/Download/Preview/1/crane-signals.pdf'.
  const path = `${folder}${++copies.made}/${wanted.file.replace(/.*\//, '')}`;
  copies.files.set(path, wanted.file);
  // The path goes out without its first slash, and the removal above puts it back before it looks
  // for the key.
  return wrapDocumentPath(path.slice(1));
}

export const library: Subject = {
  users: {
    [`GET ${paths.list}`]: (call) => ({
      topicList: libraryOf(call.tenant)
        .topics.filter(({ isActive }) => isActive)
        .map(({ id, name, parent }) => ({ Topic_ID: id, Topic_Name: name, ParentID: parent })),
      documentList: documentsFor(call).map((one) => documentOf(call, one)),
    }),
    [`POST ${paths.count}`]: ({ account, body, tenant }) => {
      const { documentId } = body as { documentId: string | number };
      // The id may come as text or number, as both give the same entry.
      viewsOf(tenant).push(`${account?.person.id} ${documentId}`);
      return 'SUCCESS';
    },
    [`GET ${paths.copy}`]: copy,
    [`POST ${UserLibrary.points}`]: ({ body, tenant }) => {
      pointsOf(tenant).add(JSON.stringify(body)); // the same row may arrive twice
      return 'SUCCESS';
    },
  },
  beside: {
    // Files that phones download.
    'GET /Library/': ({ tenant, url }) => {
      // The address arrives encoded, so it is decoded before it is compared with names such as
      // 'Café'.
      const wanted = activeDocuments(tenant).find(
        ({ path }) => `/${path.replaceAll('\\', '/')}` === decodeURIComponent(url.pathname),
      );
      return wanted ? { status: 302, headers: { location: wanted.file } } : { status: 404 };
    },
    [`GET ${folder}`]: ({ tenant, url }) => {
      const file = copiesOf(tenant).files.get(url.pathname);
      if (!file) return undefined;
      return { status: 302, headers: { location: file } }; // there parts of films are served, too
    },
  },
};
