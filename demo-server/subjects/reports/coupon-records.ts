/*
 * Gives the coupon rows of one user. How many coupons they have and when they used them are worked
 * out from their id, and the filters of the request then narrow the rows.
 */
import { type Coupon, couponsOf } from '#demo-server/subjects/audiences/coupons';
import type { Cell } from '#demo-server/subjects/reports/report-files';
import type { Account, Tenant } from '#demo-server/world';
import { isLike, isWithin } from '#demo-server/subjects/users/find-users';

/** A coupon as a row of the report. */
function rowOf({ activeFlag, couponCode, price }: Coupon) {
  return { CouponCode: couponCode, CouponStatus: activeFlag ? 'Active' : 'Expired', Price: price };
}

/** The coupons that a user has redeemed, if they pass the filters of the request. */
export function couponRows(
  tenant: Tenant,
  { person }: Account,
  { CouponCode, CouponStatus, FromPrice, ToPrice, UsedOn }: Readonly<Record<string, Cell>>,
) {
  // The remainder keeps the month between 1 and 9, so one zero before it is enough: id 14 gives
  // 2026-06-15.
  const used = `2026-0${1 + (person.id % 9)}-15T00:00:00`;
  // Nought to three coupons from the front of the list: id 14 has the first two, id 8 none.
  const isOf = person.id % 4;
  return couponsOf(tenant)
    .filter((_, i) => i < isOf)
    .map((coupon) => ({ ...rowOf(coupon), UsedOn: used }))
    .filter(
      (row) =>
        (!CouponCode || isLike(row.CouponCode, String(CouponCode))) &&
        (!CouponStatus || CouponStatus === 'All' || CouponStatus === row.CouponStatus) &&
        (!FromPrice || (row.Price >= Number(FromPrice) && row.Price <= Number(ToPrice))) &&
        (!UsedOn || isWithin(used, String(UsedOn))),
    );
}
