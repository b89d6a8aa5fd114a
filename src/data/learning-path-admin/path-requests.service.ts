/*
 * Turns calls about learning paths into single server requests whose replies are handed on
 * unchanged, so subclasses and their callers deal with null lists and failures themselves. Uploads
 * and actions are open to callers, while the list and the masters are protected, for subclasses to
 * expose in their own form.
 */
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { bannerModule } from '#protocol/content/paths';
import type { ModuleMasterRow } from '#protocol/learning-path-admin/assignment';
import type {
  AdminPathRow,
  PathActionRequest,
  PathActionResult,
  PathSearch,
} from '#protocol/learning-path-admin/learning-paths';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { queryText } from '#protocol/query-text';

/** What is asked of the server for paths of any kind. */
export abstract class PathRequestsService extends BaseService {
  fileUpload(DomainID: number, Ref_User_Id: number, file: FormData): Observable<unknown> {
    const query = { DomainID, Ref_User_Id, ModuleName: 'LEARNINGPATH' };
    return this.api.post(queryText(AdminLearningPath.uploadFile, query), file);
  }

  LPactions(request: PathActionRequest): Observable<PathActionResult[] | null> {
    return this.api.post(AdminLearningPath.blended.actionLearningPath, request);
  }

  /** `type` limits the list to paths of that type. */
  protected findPaths(search: PathSearch, type = ''): Observable<AdminPathRow[] | null> {
    const path = AdminLearningPath.getLearningPathList;
    // With no type the address stays bare, without a `Type` parameter; with 'X' it gains `Type:
    // 'X'`. The search is the body either way.
    return this.api.post(type ? queryText(path, { Type: type }) : path, search);
  }

  /** The masters by which paths are recommended. */
  protected pathMasters(DomainID: number): Observable<ModuleMasterRow[] | null> {
    return this.api.get(queryText(bannerModule.bannerMaster, { DomainID, Module: 'LearningPath' }));
  }
}
