import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { UploadReply } from '#core/file-address';
import { uploadPath } from '#core/upload-path';
import type {
  AdminTopicNode,
  ListResponse,
  NameRequest,
  TopicRequest,
} from '#protocol/course-admin/courses';
import type {
  DocumentVersionRecord,
  LibraryAdminDocument,
  StoredDocument,
  TopicAction,
} from '#protocol/course-admin/documents';
import { AdminCourse, AdminLibrary } from '#protocol/course-admin/paths';
import { queryText } from '#protocol/query-text';
import type { LanguageEntry } from '#protocol/reports/filter-lists';

/** Requests for documents, their versions and topics. */
@Service()
export class LibraryDocumentService extends BaseService {
  /** Returns all languages. If the request names one, that is added first. */
  getSetLanguageList(request: NameRequest): Observable<(LanguageEntry & ListResponse)[]> {
    return this.api.post(AdminCourse.languageListDetails, request);
  }

  /** Returns all topics. If the request names one, that is saved first. */
  getTopicList(request: TopicRequest): Observable<AdminTopicNode[]> {
    return this.api.post(AdminLibrary.topicListData, request);
  }

  addDocument(document: LibraryAdminDocument | DocumentVersionRecord): Observable<unknown> {
    return this.api.post(AdminLibrary.addDocument, document);
  }

  getModifyDocument(DomainID: number, id: number | ''): Observable<Partial<StoredDocument>[]> {
    const query = { DomainID, Ref_Document_ID: id || 0 };
    return this.api.post(queryText(`${AdminLibrary.modifyDocument}${id}`, query), '');
  }

  acitveDeactiveTopic(action: TopicAction): Observable<ListResponse[]> {
    return this.api.post(AdminLibrary.ManageTopic, action);
  }

  /** Uploads the file of a document or version. */
  uploadDocumentFile(domainID: number, userAccountID: number | string, form: FormData) {
    return this.upload(domainID, userAccountID, 'LIBRARYADMINDOCUMENT', form);
  }

  uploadThumbFile(domainID: number, userAccountID: number | string, form: FormData) {
    return this.upload(domainID, userAccountID, 'LIBRARYADMINTHUMBFILE', form);
  }

  /** Uploads the picture of a topic that is added in the editor's dialog. */
  uploadTopicImage(domainID: number, userAccountID: number | string, form: FormData) {
    return this.upload(domainID, userAccountID, 'LIBRARYADMINTOPIC', form);
  }

  /** Uploads the picture of a topic on the topics' own page. */
  imageFileUpload(domainID: number, userAccountID: number | string, form: FormData) {
    return this.upload(domainID, userAccountID, 'LIBRARYADMIN', form);
  }

  private upload(
    domainID: number,
    userAccountID: number | string,
    code: string,
    form: FormData,
  ): Observable<UploadReply | null> {
    return this.api.post(uploadPath(domainID, userAccountID, code), form);
  }
}
