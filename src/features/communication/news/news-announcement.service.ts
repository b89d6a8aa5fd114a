/*
 * Builds the requests for reading, searching, saving and uploading news. The two reading requests
 * may be answered with null and go through `listOf`, so callers work with a list. Answers to
 * posted records are passed on as they come, and the components judge them with their reply
 * tables.
 */
import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { UploadReply } from '#core/file-address';
import { uploadPath } from '#core/upload-path';
import type { NewsManageRequest, NewsRow } from '#protocol/communication/news';
import { NewsAnnouncement } from '#protocol/content/paths';
import { listOf } from '#protocol/list-of';
import { queryText } from '#protocol/query-text';
import { moduleName } from './news-record';

@Service()
export class NewsAnnouncementService extends BaseService {
  /**
   * Serves new and changed entries alike; the record's `NewID` carries the id.
   */
  postAddModifyNews(record: object): Observable<unknown> {
    return this.api.post(NewsAnnouncement.AddModifyNews, record);
  }

  /**
   * Answers with a list although one id is asked for; the editor takes the first row.
   */
  getModifyNewsDetailsByID(Ref_News_ID: number, DomainID: number): Observable<readonly NewsRow[]> {
    return this.api
      .get<readonly NewsRow[] | null>(
        queryText(NewsAnnouncement.getNewsDetailsById, { Ref_News_ID, DomainID }),
      )
      .pipe(map(listOf));
  }

  getManageNews(request: NewsManageRequest): Observable<unknown> {
    return this.api.post(NewsAnnouncement.manageNewsDetails, request);
  }

  fileUploadAttachment(
    domainID: number,
    userAccountID: number | string,
    form: FormData,
  ): Observable<UploadReply | null> {
    return this.api.post(uploadPath(domainID, userAccountID, moduleName), form);
  }

  /** Uploads a picture or another file. */
  fileUploadImage(
    ...request: Parameters<NewsAnnouncementService['fileUploadAttachment']>
  ): Observable<UploadReply | null> {
    // The parameters are derived from `fileUploadAttachment`, so a change of its signature carries
    // over to this method.
    return this.fileUploadAttachment(...request);
  }

  /** Finds news. `Flag` is 0 for news, 1 for announcements, 2 for both. */
  getSearchNews(
    DomainID: number,
    UserDomainAccessIDs: number,
    Flag: string,
    HeaderName = '',
  ): Observable<readonly NewsRow[]> {
    // An empty header is left out of the query altogether: a search for type 2 without one sends
    // the two ids and `Flag`, with no `HeaderName`.
    const query = { DomainID, UserDomainAccessIDs, Flag, ...(HeaderName && { HeaderName }) };
    return this.api
      .get<readonly NewsRow[] | null>(queryText(NewsAnnouncement.getSearchNewsDetails, query))
      .pipe(map(listOf));
  }
}
