/*
 * Sends the requests for coupons itself and passes those for audience rules on to
 * `AudienceRuleService` unchanged. Learning paths have no request of their own here:
 * `getLearningPaths` goes from the module types to their modules and on to the objects in them,
 * with each stage waiting for the one before.
 */
import { inject, Service } from '@angular/core';
import { forkJoin, map, type Observable, of, switchMap } from 'rxjs';
import { BaseService } from '#core/base.service';
import { RuleConditionModuleService } from '#data/audiences/rule-condition-module.service';
import {
  type CouponDeletion,
  type CouponRecord,
  type CouponRow,
  couponUpload,
  everyCoupon,
} from '#protocol/audiences/coupons';
import type { RuleCondition } from '#protocol/audiences/mapping';
import { CouponManagement } from '#protocol/audiences/paths';
import {
  type AssignmentModuleRow,
  type ModuleObjectRow,
  type ModuleTypeRow,
  type TempUserRow,
  unassignedTypes,
} from '#protocol/audiences/rule-modules';
import type {
  AudienceRuleRow,
  ProgressiveFilter,
  TargetedAudience,
} from '#protocol/audiences/rules';
import { AudienceRuleService } from '../audience-rule.service';

/** Requests for coupons, and for the learning paths that they can have. */
@Service()
export class CouponManagementService extends BaseService {
  private readonly modules = inject(RuleConditionModuleService);
  private readonly rules = inject(AudienceRuleService);

  getCouponCodeList(domainID: number): Observable<CouponRow[]> {
    // `everyCoupon` supplies the rest of the body, so callers choose only the domain.
    return this.api.post(CouponManagement.CouponCodeList, { domainID, ...everyCoupon });
  }

  assignCouponCode(coupon: CouponRecord): Observable<unknown> {
    // Serves for new and changed coupons alike. The record tells them apart, as a new one carries
    // the coupon ID 0.
    return this.api.post(CouponManagement.CouponCode, coupon);
  }

  deleteCoupon(body: CouponDeletion): Observable<unknown> {
    return this.api.post(CouponManagement.DeleteCouponCode, body);
  }

  uploadUserProfile(
    domainID: number,
    moduleName: string,
    userAccountID: number,
    form: FormData,
  ): Observable<unknown> {
    // The domain, module name and user go into the path; the body holds nothing but the form data.
    return this.api.post(couponUpload(domainID, moduleName, userAccountID), form);
  }

  AddAudienceRule(body: object): Observable<unknown> {
    // Like the other calls that are handed on, this returns the request of the rule service as it
    // is, so its errors reach the caller untouched.
    return this.rules.AddAudienceRule(body);
  }

  GetRulesList(domainID: number): Observable<AudienceRuleRow[]> {
    return this.rules.GetRulesList(domainID);
  }

  DeleteAudienceRule(body: object): Observable<unknown> {
    return this.rules.DeleteAudienceRule(body);
  }

  getAudienceRuleConditionsList(domainID: number): Observable<readonly RuleCondition[]> {
    return this.rules.getAudienceRuleConditionsList(domainID);
  }

  getModTypes(domainID: number): Observable<readonly ModuleTypeRow[]> {
    return this.rules.getModTypes(domainID);
  }

  getModNames(domainID: number, type: string): Observable<readonly AssignmentModuleRow[]> {
    return this.rules.getModNames(domainID, type);
  }

  getUserSideModuleList(domainID: number): Observable<readonly RuleCondition[]> {
    return this.rules.getUserSideModuleList(domainID);
  }

  getTargetedAudienceData(body: object): Observable<readonly TargetedAudience[]> {
    return this.rules.getTargetedAudienceData(body);
  }

  delAssignent(body: object): Observable<unknown> {
    return this.rules.delAssignent(body);
  }

  AddPoints(body: object): Observable<unknown> {
    return this.rules.AddPoints(body);
  }

  getProgressiveFilterList(): Observable<readonly ProgressiveFilter[]> {
    return this.rules.getProgressiveFilterList();
  }

  getUserTempTableData(domainID: number, search: string, flag: number): Observable<TempUserRow[]> {
    return this.rules.getUserTempTableData(domainID, search, flag);
  }

  /** The tenant's learning paths, which may be in modules of any type. */
  getLearningPaths(domainID: number): Observable<ModuleObjectRow[]> {
    // Modules are picked by name, whatever their type: "Learning Path", "learning_path" and
    // "LEARNINGPATHS" all match, but a module with another name is left out, even if it holds
    // learning paths. There is one request for each remaining type and one for each matching
    // module, so the number of requests grows with both.
    return this.getModTypes(domainID).pipe(
      map((types) => types.filter(({ Module_Type }) => !unassignedTypes.includes(Module_Type))),
      switchMap((types) =>
        joined(types.map(({ Module_Type }) => this.getModNames(domainID, Module_Type))),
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

/** The rows of several lists, which load at the same time. */
function joined<Row>(lists: readonly Observable<readonly Row[]>[]): Observable<Row[]> {
  // `forkJoin` completes without a value when it gets no lists, and the caller would then never
  // receive any rows; hence the empty result. Otherwise it emits once, after each list has
  // completed, and keeps their order. If one request fails, the whole result fails. Rows that
  // occur in two lists stay twice.
  return lists.length ? forkJoin(lists).pipe(map((found) => found.flat())) : of([]);
}
