import { Service } from '@angular/core';
import { map, type Observable, of, tap } from 'rxjs';
import { BaseService } from '#core/base.service';
import { pageAddress } from '#core/page-address';
import {
  type LearningPathCertificateRow,
  type LearningPathDetailsRow,
  type LearningPathListRow,
  type LearningPathWithCoursesRow,
  learningpath,
  type PathNews,
} from '#protocol/learning-paths/paths';
import { queryText } from '#protocol/query-text';

type Id = string | number;
export type PathNewsBody = '' | Readonly<Record<string, never>>;

/** The learner's paths, their steps, and what the server hears of them. */
@Service()
export class LearningPathService extends BaseService {
  /** The newest list that a page asked for. */
  learningPathListData: readonly LearningPathListRow[] = [];

  /** The learner's paths, or on the catalogue's pages those that it offers. */
  getLearningPathList(
    domainID: Id,
    key: 'assigned' | 'b2clearningpath' = 'assigned',
  ): Observable<readonly LearningPathListRow[]> {
    if (pageAddress().includes('catalogue/learningpath')) {
      const query = { domainID, CatalogueType: 'LearningPath' };
      return this.api
        .get<{ LearningPath?: LearningPathListRow[] } | null>(
          queryText('v1/Catalogue/CatalogueListWithTopic', query),
        )
        .pipe(map((catalogue) => catalogue?.LearningPath ?? []));
    }
    return this.api
      .get<LearningPathListRow[] | null>(queryText(learningpath[key], { Ref_Domain_ID: domainID }))
      .pipe(
        map((rows) => rows ?? []),
        tap((rows) => (this.learningPathListData = rows)),
      );
  }

  getLearningPathDetails(
    domainID: Id,
    pathID: Id,
  ): Observable<readonly LearningPathDetailsRow[] | null> {
    const query = { Domain_ID: domainID, LearningPath_ID: pathID };
    return this.api.get(queryText(`${learningpath.getDetails}${pathID}`, query));
  }

  /** A path with what launches its steps; no row when the learner may not see it. */
  getLPWithCourseDetails(
    domainID: Id,
    pathID: Id,
  ): Observable<readonly LearningPathWithCoursesRow[] | null> {
    const query = { Domain_ID: domainID, LearningPathID: pathID };
    return this.api.get(queryText(learningpath.getLPWithCourseDetails, query));
  }

  getLearningPathCertificate(domainID: Id, userID: Id): Observable<LearningPathCertificateRow[]> {
    const query = { DomainID: domainID, RefUserId: userID, Flag: 'LERNINGPATH' };
    return this.api.get(queryText(learningpath.getCertificate, query));
  }

  /** Somebody has opened a document of a step. */
  updateDownloadCount(
    domainID: Id,
    pathID: Id,
    stepID: Id,
    documentID: Id,
    address: string,
  ): Observable<unknown> {
    const query = {
      Ref_Domain_ID: domainID,
      Ref_LP_ID: pathID,
      Ref_Step_ID: stepID,
      Ref_Document_ID: documentID,
      ReferenceUrl: address,
    };
    return this.api.post(queryText(learningpath.DocumentViewCount, query), '');
  }

  /** Without a path there is nobody to tell. Some pages send an empty object, most nothing. */
  updateStatus(
    domainID: Id,
    pathID: Id,
    action: PathNews['action'],
    moduleName: PathNews['moduleName'],
    moduleID: Id,
    body: PathNewsBody = '',
  ): Observable<unknown> {
    if (!pathID || pathID === '0') return of(null);
    const query = {
      Ref_Domain_ID: domainID,
      Ref_LP_ID: pathID,
      Action: action,
      ModuleName: moduleName,
      Module_ID: moduleID,
    };
    return this.api.post(queryText(learningpath.lpStatus, query), body);
  }
}
