import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { UploadReply } from '#core/file-address';
import { uploadPath } from '#core/upload-path';
import type {
  FaqRecord,
  FaqRow,
  FaqStatusRecord,
  FaqTopicActionRecord,
  FaqTopicDetails,
  FaqTopicRecord,
} from '#protocol/content/faq';
import { FAQAdmin } from '#protocol/content/paths';
import { listOf } from '#protocol/list-of';
import { queryText } from '#protocol/query-text';

/** Requests for frequently asked questions and their topics. */
@Service()
export class FaqAdminService extends BaseService {
  /** Returns all topics. If the record has more than the tenant's id, that topic is saved first. */
  getTopicList(record: FaqTopicRecord): Observable<FaqTopicRecord[]> {
    return this.api.post(FAQAdmin.admintopicdetail, record);
  }

  /** Finds questions. Topics and keywords are joined by ",". */
  getFAQList(
    TopicIDs: string,
    SearchKeyword: string,
    Active_Flag: string,
    DomainID: number,
  ): Observable<FaqRow[]> {
    const query = { TopicIDs, SearchKeyword, Active_Flag, DomainID };
    return this.api.get(queryText(FAQAdmin.faqList, query));
  }

  getActiveDeactive(record: FaqStatusRecord): Observable<{ message: string }> {
    return this.api.post(FAQAdmin.faqActiveDeactive, record);
  }

  /** Deletes questions, by the request that also sets their status. */
  getFAQDeleted(record: FaqStatusRecord): Observable<{ message: string }> {
    return this.getActiveDeactive(record);
  }

  addmodifyFAQ(faq: FaqRecord): Observable<{ message: string }> {
    return this.api.post(FAQAdmin.addmodifyfaq, faq);
  }

  getFAQDetailsByID(DomainID: number, faqID: number | string): Observable<readonly FaqRecord[]> {
    const query = { DomainID, Ref_FAQ_ID: faqID || '0' };
    return this.api
      .post<FaqRecord[]>(queryText(`${FAQAdmin.faqbyId}${faqID}`, query), '')
      .pipe(map(listOf));
  }

  getFAQByTopic_ID(DomainID: number, topicID: number | string): Observable<readonly FaqRow[]> {
    const query = { DomainID, Ref_Topic_ID: topicID || '0' };
    return this.api
      .get<FaqRow[]>(queryText(`${FAQAdmin.faqbtopic}${topicID}`, query))
      .pipe(map(listOf));
  }

  getTopicByTopic_ID(DomainID: number, topicID: number | string): Observable<FaqTopicDetails[]> {
    const query = { DomainID, Ref_Topic_ID: topicID || '0' };
    return this.api.get(queryText(`${FAQAdmin.topicdetail}${topicID}`, query));
  }

  /** Activates, deactivates or deletes topics. */
  deletefaq(record: FaqTopicActionRecord): Observable<FaqTopicRecord[]> {
    return this.api.post(FAQAdmin.ManageTopic, record);
  }

  /** Deletes topics, whose ids are joined by ",". */
  topicDelete(DomainID: number, Ref_Topic_IDs: string): Observable<unknown> {
    return this.api.post(queryText(FAQAdmin.removefaqtopic, { DomainID, Ref_Topic_IDs }), '');
  }

  /** Uploads a spreadsheet with questions for a topic. */
  faqexcelUpload(domainID: number, topicID: number | string, body: unknown): Observable<unknown> {
    return this.api.post(`${FAQAdmin.tempSaveFile}${domainID}&Ref_Topic_ID=${topicID}`, body);
  }

  /** Uploads a topic's picture. */
  FaqFileUploade(
    domainID: number,
    userAccountID: number | string,
    form: FormData,
  ): Observable<UploadReply | null> {
    return this.api.post(uploadPath(domainID, userAccountID, 'FAQADMIN'), form);
  }

  faqFileUpload(
    ...request: Parameters<FaqAdminService['FaqFileUploade']>
  ): Observable<UploadReply | null> {
    return this.FaqFileUploade(...request);
  }
}
