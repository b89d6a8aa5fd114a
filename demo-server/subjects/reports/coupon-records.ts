import type { Cell } from '#demo-server/subjects/reports/report-files';
import type { Account } from '#demo-server/world';
import { isLike, isWithin } from '#demo-server/subjects/users/find-users';

const codes = [
  { CouponCode: 'QUAY-2026', CouponStatus: 'Active', Price: 40 },
  { CouponCode: 'SPRING & SUN', CouponStatus: 'Expired', Price: 0 },
  { CouponCode: '0042', CouponStatus: 'Active', Price: 12.5 },
] as const;

/** The coupons that a user has used, as far as they pass the filters of the request. */
export function couponRows(
  { person }: Account,
  { CouponCode, CouponStatus, FromPrice, ToPrice, UsedOn }: Readonly<Record<string, Cell>>,
) {
  const used = `2026-0${1 + (person.id % 9)}-15T00:00:00`;
  const isOf = person.id % 4;
  return codes
    .filter((_, i) => i < isOf)
    .map((coupon) => ({ ...coupon, UsedOn: used }))
    .filter(
      (row) =>
        (!CouponCode || isLike(row.CouponCode, String(CouponCode))) &&
        (!CouponStatus || CouponStatus === 'All' || CouponStatus === row.CouponStatus) &&
        (!FromPrice || (row.Price >= Number(FromPrice) && row.Price <= Number(ToPrice))) &&
        (!UsedOn || isWithin(used, String(UsedOn))),
    );
}
