/*
 * Builds the requests behind the master path editor and its list. Reads put their parameters in
 * the address, a save posts a form, and the search is left to `findPaths` of the base class.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { AdminLibrary } from '#protocol/course-admin/paths';
import type { AdminPathRow, PathSearch } from '#protocol/learning-path-admin/learning-paths';
import type {
  BlendedLearningPathRecord,
  StoredLearningPath,
} from '#protocol/learning-path-admin/path-records';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { queryText } from '#protocol/query-text';
import type { DocumentEntry } from '#protocol/reports/filter-lists';
import { PathStepsService } from './path-steps.service';

const { master } = AdminLearningPath;

/** Requests for paths that may contain other paths. */
@Service()
export class MasterLearningPathService extends PathStepsService {
  getMasterLearningPathDetails(
    DomainID: number,
    LearningPathID: number,
  ): Observable<StoredLearningPath | null> {
    return this.api.get(queryText(master.getLearningPathDetails, { DomainID, LearningPathID }));
  }

  /**
   * The whole record travels as JSON text in one form field, not as a JSON body. The editor's
   * tests read it back under the same field name.
   */
  setMasterLearningPathDetails(path: BlendedLearningPathRecord): Observable<unknown> {
    const form = new FormData();
    form.append('masterLearningPath', JSON.stringify(path));
    return this.api.post(master.setLearningPathDetails, form);
  }

  /**
   * The type is fixed here, so callers choose the search but not the type of path.
   */
  getMasterLearningPathList(search: PathSearch): Observable<AdminPathRow[] | null> {
    return this.findPaths(search, 'MASTER');
  }

  getdocument(DomainID: number): Observable<DocumentEntry[] | null> {
    return this.api.get(queryText(AdminLibrary.documentList, { DomainID }));
  }
}
