/*
 * Reads and saves categories at one address, by GET and POST, and sends actions on several of them
 * to another. The methods return observables and leave the reading of the replies to their
 * callers.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type {
  CategoryActionRecord,
  CategoryRecord,
  CategoryRow,
  MasterAction,
  Outcome,
} from '#protocol/classroom/masters';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';

/** Requests for the categories of classroom trainings, with inactive ones. */
@Service()
export class MasterCategoryService extends BaseService {
  getMasterCategory(domainID: number): Observable<CategoryRow[]> {
    return this.api.get(`${paths.categoryListDetails}?DomainID=${domainID}`);
  }

  /**
   * Serves new and changed categories alike, so the record itself has to tell which it is.
   */
  AddModifyMasterCategory(category: CategoryRecord): Observable<CategoryRow[]> {
    return this.api.post(paths.categoryListDetails, category);
  }

  manageMasterCategory(
    domainID: number,
    categoryIDs: string,
    Action: MasterAction,
  ): Observable<Outcome[]> {
    // `categoryIDs` is a list joined by commas, such as "1,4". `response` goes out empty as part
    // of the record.
    const record: CategoryActionRecord = { domainID, categoryIDs, Action, response: '' };
    return this.api.post(paths.managecategoryList, record);
  }
}
