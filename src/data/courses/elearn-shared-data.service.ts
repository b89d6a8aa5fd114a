import { inject, Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { pageAddress } from '#core/page-address';
import { type CourseTopicList, elearn, readCourseList } from '#protocol/courses/paths';
import { type ErrorLogMail, generic } from '#protocol/event-log';
import { queryText } from '#protocol/query-text';
import type {
  CourseStatusUpdate,
  ScormInitializeReply,
  ScormParameterValue,
  ScormUserKeyValues,
} from '#protocol/course-run/scorm';
import { TenantEdition } from '../edition';

/** Whether the page shows courses that nobody has assigned. */
export function isCataloguePage(): boolean {
  return pageAddress().includes('catalogue/elearn');
}

/** What learners do with courses, as the server hears of it. */
@Service()
export class ElearnSharedDataService extends BaseService {
  private readonly edition = inject(TenantEdition);

  /** The catalogue's offer, or the learner's own courses, as the page's address says. */
  getElearnData(
    domainID: string | number,
    isCatalogue = isCataloguePage(),
  ): Observable<CourseTopicList> {
    const address = isCatalogue
      ? queryText('v1/Catalogue/CatalogueListWithTopic', {
          domainID,
          CatalogueType: 'elearn',
        })
      : queryText('v1/courses/CourseListWithTopic', { domainID });
    return this.askForList(address);
  }

  /** One course; without one the learner may not see it. */
  getCourseData(domainID: string | number, courseID: string | number): Observable<CourseTopicList> {
    const query = { DomainID: domainID, CourseID: courseID };
    return this.askForList(queryText(elearn.courseDetailsUAT, query));
  }

  getAllCourseData(domainID: string | number): Observable<CourseTopicList> {
    return this.askForList(queryText(elearn.getCourseList, { DomainID: domainID }));
  }

  private askForList(address: string): Observable<CourseTopicList> {
    return this.api.get<CourseTopicList | null>(address).pipe(map(readCourseList));
  }

  /** Opens or continues the learner's attempt at a course; none if he doesn't have it any more. */
  getCommunicationId(body: {
    readonly studentId: number;
    readonly domainID: number;
    readonly courseId: number;
  }): Observable<ScormInitializeReply[]> {
    const reply = this.api.post<ScormInitializeReply[] | null>(elearn.getCommunicationID, body);
    return reply.pipe(map((attempts) => attempts ?? []));
  }

  /** With `keepalive` it outlives a page that closes. */
  sendUserKeyValues(record: ScormUserKeyValues, keepalive = false): Observable<unknown> {
    return this.api.post(elearn.UserKeyValues, record, keepalive);
  }

  LMSSetPendingValue(value: ScormParameterValue, keepalive = false): Observable<unknown> {
    return this.api.post(elearn.setSCORMParam, value, keepalive);
  }

  setStatus(status: CourseStatusUpdate): Observable<unknown> {
    return this.api.post(elearn.postStatus, status);
  }

  sendErrorLogAsEmail(mail: ErrorLogMail): Observable<unknown> {
    return this.api.post(generic.sendExceptionAsEmail, mail);
  }

  /** The path of a certificate that the server has just made. */
  loadCertificate(
    domainID: string | number,
    type: string,
    name: string,
    date: string,
    score: string | number,
    userName: string,
    partner = '',
  ): Observable<string> {
    const { txtIgnoreThirdPartyCertificate: partners } =
      this._baseServiceHelper._appSessionObject.readSettings('txtIgnoreThirdPartyCertificate');
    // The portal for customers names only partners whom the setting lists.
    const isTold = !this.edition.isB2c() || partners.toUpperCase().includes(partner.toUpperCase());
    const query = {
      DomainID: domainID,
      ModuleType: type,
      ModuleName: name,
      ModuleDate: date,
      ModuleScore: score,
      UserName: userName,
      ThirdParty: isTold ? partner : '',
    };
    return this.api.get(queryText(elearn.viewCertificate, query));
  }

  deleteCertificate(domainID: string | number, name: string): Observable<unknown> {
    const query = { DomainID: domainID, CertificateName: name };
    return this.api.get(queryText(elearn.removeCertificate, query));
  }
}
