import { Service, signal } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { library, type LibraryList, type LibraryListFile } from '#protocol/courses/library';

type Id = number | string;

/** The library's documents. The server takes the values of these queries as they are. */
@Service()
export class LibraryTopicService extends BaseService {
  /** The library as a phone has it by now. */
  livelibrarydetailsdata?: LibraryListFile;
  /** The document that was looked at last. */
  downloadDocument?: { readonly domainId: Id; readonly documentId: Id };
  /** The ids of documents that have opened here. The server counts only some of them as seen. */
  private readonly opened = signal<ReadonlySet<string>>(new Set());

  getLibrary(domainID: Id): Observable<LibraryList> {
    const query = `?DomainID=${domainID}&startIndex=1&Count=100&DocumentType=ALL`;
    return this.api.get(library.list + query);
  }

  noteOpened(documentId: Id): void {
    this.opened.update((ids) => new Set(ids).add(String(documentId)));
  }

  hasOpened(documentId: Id): boolean {
    return this.opened().has(String(documentId));
  }

  /** Notes that the learner has looked at a document. */
  incrementDocCount(documentId: Id, domainId: Id): Observable<unknown> {
    this.downloadDocument = { domainId, documentId };
    return this.api.post(library.count, this.downloadDocument);
  }

  /**
   * Has the server make a copy of a document to look at. The path in query and reply is wrapped.
   */
  getPreviewUrl(wrappedPath: string, domainID: Id): Observable<string> {
    return this.api.get(`${library.copy}?DomainID=${domainID}&ViewUrl=${wrappedPath}&FileUrl=GET`);
  }

  /**
   * Removes a copy that `getPreviewUrl` has made. With `keepalive` the request outlives a page that
   * closes.
   */
  deletePreviewUrl(wrappedCopy: string, domainID: Id, keepalive = false): Observable<unknown> {
    const query = `?DomainID=${domainID}&FileUrl=${wrappedCopy}&ViewUrl=GET`;
    return this.api.get(library.copy + query, keepalive);
  }
}
