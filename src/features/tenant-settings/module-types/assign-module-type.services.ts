/*
 * Builds the requests for two sets of tenant settings on the `api` client inherited from
 * `BaseService`. Reads put their parameters into the path through `queryText`, writes post an
 * object as the body. Neither service keeps state or handles a failure itself: what `api` returns
 * goes straight to the caller. Ticked codes come in as sets and leave as one comma-joined string.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { PurchasedActivity, PurchasedModuleType } from '#protocol/audiences/rule-modules';
import { queryText } from '#protocol/query-text';
import { AppRevision, AssignModuleType } from '#protocol/tenant-settings/module-types';
import type { DomainRow } from '#protocol/tenant-settings/paths';

/** Requests for all tenants, with the version of the app that each has. */
@Service()
export class AppRevisionService extends BaseService {
  getAllDomainList(): Observable<DomainRow[]> {
    return this.api.get(AppRevision.GetAllDomainList);
  }

  getAppRevision(DomainID: number): Observable<unknown> {
    return this.api.get(queryText(AppRevision.GetAppRevision, { DomainID }));
  }

  submitAppRevision(revision: object): Observable<unknown> {
    return this.api.post(AppRevision.SetAppRevision, revision);
  }
}

/** Requests for the modules and activities of a tenant. */
@Service()
export class AssignModuleTypeService extends BaseService {
  getAssignmentModuleTypePurchase(Ref_Domain_ID: number): Observable<PurchasedModuleType[]> {
    return this.api.get(queryText(AssignModuleType.GetModuleTypePurchase, { Ref_Domain_ID }));
  }

  /**
   * Posts the whole given set, not what changed in it. The codes keep the set's insertion order:
   * `Points` and `Library` go out as "Points,Library", and an empty set as an empty string.
   */
  assignModuleTypes(Ref_Domain_ID: number, types: ReadonlySet<string>): Observable<unknown> {
    const request = { Ref_Domain_ID, ModuleTypeValues: [...types].join() };
    return this.api.post(AssignModuleType.AssignModuleTypePurchase, request);
  }

  getActivityList(Ref_Domain_ID: number, Assignment_Code: string): Observable<PurchasedActivity[]> {
    const query = { Ref_Domain_ID, Assignment_Code };
    return this.api.get(queryText(AssignModuleType.ModuleActivitiesPurchase, query));
  }

  assignActivities(
    Ref_Domain_ID: number,
    AssignmentModule_Code: string,
    activities: ReadonlySet<string>,
  ): Observable<unknown> {
    // Posts to the same path that `getActivityList` reads. The property names are the keys of the
    // body, so renaming one changes the request.
    return this.api.post(AssignModuleType.ModuleActivitiesPurchase, {
      Ref_Domain_ID,
      ActivityPurchase_Code_Concatinated: [...activities].join(),
      AssignmentModule_Code,
    });
  }
}
