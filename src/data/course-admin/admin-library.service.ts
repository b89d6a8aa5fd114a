/*
 * Turns the course administration's document queries and status changes into calls of the
 * inherited `api`, at addresses taken from `AdminLibrary`. The search goes out as a GET with its
 * filters in the address, while the other requests are posted with a body. Errors aren't handled
 * here, so they reach whoever subscribes.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { AdminTopicNode } from '#protocol/course-admin/courses';
import type {
  DocumentFormat,
  DocumentFormatRequest,
  DocumentStatusChange,
  FoundDocument,
  LibraryTopicRequest,
} from '#protocol/course-admin/documents';
import { AdminLibrary } from '#protocol/course-admin/paths';
import { queryText } from '#protocol/query-text';

/** Finds documents of the library, and changes their status. */
@Service()
export class AdminLibraryService extends BaseService {
  getTopicList(request: LibraryTopicRequest): Observable<AdminTopicNode[]> {
    return this.api.post(AdminLibrary.getTopicList, request);
  }

  /** Days such as "2021/03/05"; several ids or keywords are joined by ",". Empty ones narrow nothing. */
  getDocumentList(
    DomainID: number,
    FromDate: string,
    ToDate: string,
    DocumentID: string,
    DocumentName: string,
    keywords: string,
    TopicIDs: string,
    CategoryIDs: string,
    DocTypeIDs: string,
  ): Observable<FoundDocument[]> {
    // The shorthand properties hand each parameter's name to `queryText` as its key, so renaming a
    // parameter changes the query.
    return this.api.get(
      queryText(AdminLibrary.getDocument, {
        DomainID,
        FromDate,
        ToDate,
        DocumentID,
        DocumentName,
        keywords,
        TopicIDs,
        CategoryIDs,
        DocTypeIDs,
      }),
    );
  }

  getDocType(request: DocumentFormatRequest): Observable<DocumentFormat[]> {
    return this.api.post(AdminLibrary.getDocumentType, request);
  }

  /**
   * The reply is typed `unknown`: callers learn whether the change succeeded, but read no result
   * from it.
   */
  modifyDocumentStatus(change: DocumentStatusChange): Observable<unknown> {
    return this.api.post(AdminLibrary.documentStatus, change);
  }
}
