import { inject, Service } from '@angular/core';
import { forkJoin, map, type Observable, of, switchMap } from 'rxjs';
import { BaseService } from '#core/base.service';
import { RuleConditionModuleService } from '#data/audiences/rule-condition-module.service';
import {
  type CouponDeletion,
  type CouponRecord,
  type CouponRow,
  everyCoupon,
} from '#protocol/audiences/coupons';
import { CouponManagement } from '#protocol/audiences/paths';
import type { ModuleObjectRow } from '#protocol/audiences/rule-modules';

/** Coupons, and the learning paths that they can grant. */
@Service()
export class CouponManagementService extends BaseService {
  private readonly modules = inject(RuleConditionModuleService);

  getCouponCodeList(domainID: number): Observable<CouponRow[]> {
    return this.api.post(CouponManagement.CouponCodeList, { domainID, ...everyCoupon });
  }

  assignCouponCode(coupon: CouponRecord): Observable<unknown> {
    return this.api.post(CouponManagement.CouponCode, coupon);
  }

  deleteCoupon(body: CouponDeletion): Observable<unknown> {
    return this.api.post(CouponManagement.DeleteCouponCode, body);
  }

  /** The tenant's learning paths. Any type of modules may have theirs. */
  getLearningPaths(domainID: number): Observable<ModuleObjectRow[]> {
    return this.modules.getModTypes(domainID).pipe(
      switchMap((types) =>
        joined(types.map(({ Module_Type }) => this.modules.getModNames(domainID, Module_Type))),
      ),
      map((modules) =>
        modules.filter(({ Module_Name }) => /learning[\s_-]*path/i.test(Module_Name)),
      ),
      switchMap((modules) =>
        joined(modules.map(({ Module_Name }) => this.modules.getModuleList(domainID, Module_Name))),
      ),
    );
  }
}

/** The rows of several lists, all asked for at once. */
function joined<Row>(lists: readonly Observable<readonly Row[]>[]): Observable<Row[]> {
  return lists.length ? forkJoin(lists).pipe(map((found) => found.flat())) : of([]);
}
