import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { NewsManageRequest, NewsRow } from '#protocol/communication/news';
import { NewsAnnouncement } from '#protocol/content/paths';
import { queryText } from '#protocol/query-text';

@Service()
export class NewsAnnouncementService extends BaseService {
  postAddModifyNews(record: object): Observable<unknown> {
    return this.api.post(NewsAnnouncement.AddModifyNews, record);
  }

  getModifyNewsDetailsByID(Ref_News_ID: number, DomainID: number): Observable<NewsRow[]> {
    return this.api.get(queryText(NewsAnnouncement.getNewsDetailsById, { Ref_News_ID, DomainID }));
  }

  getManageNews(request: NewsManageRequest): Observable<unknown> {
    return this.api.post(NewsAnnouncement.manageNewsDetails, request);
  }

  /** `Flag` is 0 for news, 1 for announcements, 2 for both. */
  getSearchNews(
    DomainID: number,
    UserDomainAccessIDs: number,
    Flag: string,
    HeaderName = '',
  ): Observable<NewsRow[]> {
    const query = { DomainID, UserDomainAccessIDs, Flag, ...(HeaderName && { HeaderName }) };
    return this.api.get(queryText(NewsAnnouncement.getSearchNewsDetails, query));
  }
}
