import { Service } from '@angular/core';
import { type Observable, of, tap } from 'rxjs';
import { BaseService } from '#core/base.service';
import { pageAddress } from '#core/page-address';
import {
  type LearningPathDetailsRow,
  type LearningPathListRow,
  type LearningPathWithCoursesRow,
  learningpath,
  type PathNews,
} from '#protocol/learning-paths/paths';
import { queryText } from '#protocol/query-text';

type Id = string | number;

/** The learner's paths, their steps, and what the server hears of them. */
@Service()
export class LearningPathService extends BaseService {
  /** The newest list that a page asked for. */
  learningPathListData: readonly LearningPathListRow[] = [];

  getLearningPathList(domainID: Id): Observable<LearningPathListRow[]> {
    const address = pageAddress().includes('catalogue/learningpath')
      ? queryText('v1/Catalogue/CatalogueListWithTopic', {
          domainID,
          CatalogueType: 'LearningPath',
        })
      : queryText(learningpath.assigned, { Ref_Domain_ID: domainID });
    return this.api
      .get<LearningPathListRow[]>(address)
      .pipe(tap((rows) => (this.learningPathListData = rows)));
  }

  getLearningPathDetails(domainID: Id, pathID: Id): Observable<LearningPathDetailsRow[]> {
    const query = { Domain_ID: domainID, LearningPath_ID: pathID };
    return this.api.get(queryText(`${learningpath.getDetails}${pathID}`, query));
  }

  /** A path with what launches its steps; an empty list when the learner may not see it. */
  getLPWithCourseDetails(domainID: Id, pathID: Id): Observable<LearningPathWithCoursesRow[]> {
    const query = { Domain_ID: domainID, LearningPathID: pathID };
    return this.api.get(queryText(learningpath.getLPWithCourseDetails, query));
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

  /** Without a path there is nobody to tell. */
  updateStatus(
    domainID: Id,
    pathID: Id,
    action: PathNews['action'],
    moduleName: PathNews['moduleName'],
    moduleID: Id,
  ): Observable<unknown> {
    if (!pathID) return of(null);
    const query = {
      Ref_Domain_ID: domainID,
      Ref_LP_ID: pathID,
      Action: action,
      ModuleName: moduleName,
      Module_ID: moduleID,
    };
    return this.api.post(queryText(learningpath.lpStatus, query), '');
  }
}
