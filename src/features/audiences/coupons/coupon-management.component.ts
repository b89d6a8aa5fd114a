/*
 * Lists the tenant's coupons and opens `CouponEditor` for a chosen or new one. The rows load for
 * the domain of the page's visitor, and load again when the form is left, so that the list shows
 * what was saved there. Deleting runs through `actions`, which holds the request and the way its
 * reply is judged.
 */
import { Component, inject } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import type { CouponRow } from '#protocol/audiences/coupons';
import { yearFirst } from '#protocol/dates';
import { isOff } from '#protocol/is-on';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { CouponEditor } from './coupon-editor';
import { CouponManagementService } from './coupon-management.service';

/** The list of coupons, by which learners of the portal get learning paths. */
@Component({
  selector: 'app-coupon-management',
  template: `
    <app-list-page
      title="COUPONS"
      about="COUPONS_TEXT"
      add="NEW_COUPON"
      emptyTitle="NO_COUPONS"
      rowKey="couponID"
      exportedBy="couponCode"
      [actions]="actions"
      [columns]="columns"
      [page]="page"
      [rows]="coupons"
      (left)="coupons.reload()"
    >
      <ng-template #form let-coupon>
        <app-coupon-editor [coupon]="coupon" />
      </ng-template>
    </app-list-page>
  `,
  imports: [CouponEditor, ListPage],
})
export class CouponManagementComponent extends BaseComponent {
  private readonly couponService = inject(CouponManagementService);

  protected readonly page = openPage('CouponManagement', { component: 'assigncouponmodule' });
  /**
   * Relies on `page` being set just above, as fields are initialized in their written order.
   * Moving it up would read an undefined page.
   */
  private readonly domainID = this.page.visitor.domainID;
  protected readonly coupons = load(
    ['CouponManagement', 'assignCouponRule', 'getCouponCodeList'],
    () => this.couponService.getCouponCodeList(this.domainID),
    [],
  );
  protected readonly columns: readonly GridColumn<CouponRow>[] = [
    { field: 'couponCode', title: 'COUPON_CODE', opens: true },
    { field: 'audienceCount', title: 'COUPON_COUNT', isSpare: true },
    {
      field: 'FromDate',
      title: 'COUPON_START',
      // Turned into a date for the grid; a dash stands in when the text yields none.
      value: ({ FromDate }) => yearFirst(FromDate) ?? '-',
    },
    { field: 'EndDate', title: 'COUPON_END', value: ({ EndDate }) => yearFirst(EndDate) ?? '-' },
    {
      field: 'activeFlag',
      title: 'STATUS',
      // Uses the same test as the form, so the list and the editor agree on which coupons are
      // active.
      value: ({ activeFlag }) => (isOff(activeFlag) ? 'Inactive' : 'Active'),
    },
  ];
  /**
   * The reply counts as a success only if its `response` contains "deleted"; other words show a
   * general error.
   */
  protected readonly actions: ListActions<CouponRow> = {
    name: 'deleteCoupon',
    offered: [{ flag: 'DELETE', icon: 'delete', right: 'delete', question: 'DELETE_COUPON' }],
    // Takes just the first of the chosen rows, and sends its code, not its number, although the
    // field is called `couponIDs`.
    send: ([coupon]) =>
      this.couponService.deleteCoupon({
        domainID: this.domainID,
        couponIDs: coupon?.couponCode ?? '',
        action: 'delete',
        response: '',
      }),
    replies: {
      field: 'response',
      words: {
        '*deleted*': { type: 'success', text: 'COUPONDELETEDSUCCESSFULLY' },
        '*': { type: 'error', text: 'SOMETHING_WENT_WRONG' },
      },
    },
  };
}
