/*
 * Builds the GET requests for badges, certificates and the journey: the arguments become query
 * text on a path from ShowCertificateList, which goes to the api of the base class. Nothing is
 * kept or changed here, so the reply reaches the caller as the api gives it.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { BadgeRow, CertificateRow, JourneyReply } from '#protocol/home/accomplishments';
import { ShowCertificateList } from '#protocol/home/paths';
import { queryText } from '#protocol/query-text';

type Id = number | string;

/** Requests for the learner's achievements. */
@Service()
export class AccomplishmentsService extends BaseService {
  getBadgeData(userID: Id, domainID: Id): Observable<BadgeRow[]> {
    return this.api.get(queryText(ShowCertificateList.getBadgeData, { userID, domainID }));
  }

  getShowCertificate(
    DomainID: Id,
    RefUserId: Id,
    Flag: string,
    Ref_CourseID: Id,
  ): Observable<CertificateRow[]> {
    const query = { DomainID, RefUserId, Flag, Ref_CourseID };
    return this.api.get(queryText(ShowCertificateList.showAllCertificateListData, query));
  }

  /** The learner's achievements. Each edition has other names in the query. */
  getMyJourney(DomainID: Id, asked: Readonly<Record<string, Id>>): Observable<JourneyReply[]> {
    // The caller's names are spread after DomainID, so an entry with that same name would replace
    // it.
    return this.api.get(queryText(ShowCertificateList.getMyJourey, { DomainID, ...asked }));
  }
}
