/*
 * Keeps the coupons of each tenant and lets administrators list, save and delete them. The two
 * changes find a coupon by different keys: save goes by the id, remove by the code. Save therefore
 * refuses a code that another coupon has, which keeps the code usable as a key. The price is
 * stored with a coupon but taken out of the list that is sent.
 */
import { perTenant } from '#demo-server/memory';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject } from '#demo-server/world';
import type { CouponDeletion, CouponRecord } from '#protocol/audiences/coupons';
import { CouponManagement } from '#protocol/audiences/paths';

const pages = [page('coupons', 'Audiences', 'Coupons', { files: 'couponBranding' })];

/** A coupon with its price, which only reports show. */
export interface Coupon extends Omit<CouponRecord, 'domainID' | 'couponID'> {
  couponID: number;
  readonly price: number;
}

/**
 * Spread first into the coupons below, so that their own fields win.
 */
const usual = {
  couponDescription: '',
  oneTime: false,
  startDateTime: '2026/01/05 08:00:00',
  endDateTime: '',
  expireInDays: 90,
  activeFlag: true,
  brandingFlag: false,
  couponBranding: [],
  couponObjects: [
    {
      objectID: 501,
      objectType: 'LearningPath',
      expireOn: 30,
      dueFrom: '',
      isCatalogue: true,
      isRecommended: false,
    },
  ],
} as const;

const branded: Coupon = {
  ...usual,
  couponID: 4,
  couponCode: 'R&D 2026',
  audienceCount: 25,
  price: 0,
  brandingFlag: true,
  couponBranding: [
    {
      brandingID: 1,
      logo: '/assets/20189/logo.svg',
      signatory: 'Mats Holm',
      designation: 'Director',
      theme: 'Custom',
      themeBackground: '',
    },
  ],
};

/** The tenant's coupons. The third code is older than the rule that codes have six characters. */
export const couponsOf = perTenant(({ kind }): Coupon[] => [
  { ...usual, couponID: 1, couponCode: 'QUAY-2026', audienceCount: 200, price: 40 },
  {
    ...usual,
    couponID: 2,
    couponCode: 'SPRING & SUN',
    audienceCount: 50,
    endDateTime: '2026/05/31 23:59:00',
    activeFlag: false,
    price: 0,
  },
  { ...usual, couponID: 3, couponCode: '0042', audienceCount: 10, price: 12.5 },
  // A partner's coupon, which brings his logo to the portal.
  ...(kind === 'b2c' ? [branded] : []),
]);

function save({ tenant, body }: Call): string {
  const { domainID: _, ...record } = body as CouponRecord;
  const coupons = couponsOf(tenant);
  // Codes are stored in capitals, so the exact comparison below also catches another spelling:
  // "quay-2026" collides with QUAY-2026. A coupon's own id is exempt, so that it can be saved with
  // its code unchanged.
  const couponCode = record.couponCode.toUpperCase();
  const isTaken = coupons.some(
    (one) => one.couponID !== record.couponID && one.couponCode === couponCode,
  );
  if (isTaken) return 'COUPONCODEEXISTS';
  const stored = coupons.find(({ couponID }) => couponID === record.couponID);
  // An id that no coupon has isn't kept: the new coupon gets the highest id plus one, so 4 after 1
  // to 3, and 1 in an empty list.
  const couponID = stored?.couponID ?? Math.max(0, ...coupons.map((one) => one.couponID)) + 1;
  // The order of the spreads matters. Stored fields replace the default price, sent fields replace
  // the stored ones, and the code in capitals and the settled id come last. Saving coupon 1
  // without sending a price thus keeps its 40.
  const coupon = { price: 0, ...stored, ...record, couponCode, couponID };
  // Replaced at its index, so an edited coupon keeps its place in the list.
  if (stored) coupons[coupons.indexOf(stored)] = coupon;
  else coupons.push(coupon);
  return 'SUCCESS';
}

function remove({ tenant, body }: Call) {
  const { couponIDs } = body as CouponDeletion;
  const coupons = couponsOf(tenant);
  // Despite its name, couponIDs is compared with the code, and exactly, capitals included. The
  // check for -1 must come before splice, which would otherwise remove the last coupon.
  const at = coupons.findIndex(({ couponCode }) => couponCode === couponIDs);
  if (at < 0) return [{ response: 'No such coupon.' }];
  coupons.splice(at, 1);
  return [{ response: 'Coupon Deleted Successfully.' }];
}

/**
 * The list adds both times in ISO form beside the stored ones: "2026/01/05 08:00:00" becomes
 * "2026-01-05T08:00:00". An empty end stays empty.
 */
export const coupons: Subject = {
  pages,
  administrators: {
    [`POST ${CouponManagement.CouponCodeList}`]: onPages('view', pages, ({ tenant }) =>
      couponsOf(tenant).map(({ price: _, ...coupon }) => ({
        ...coupon,
        FromDate: coupon.startDateTime.replaceAll('/', '-').replace(' ', 'T'),
        EndDate: coupon.endDateTime.replaceAll('/', '-').replace(' ', 'T'),
      })),
    ),
    [`POST ${CouponManagement.CouponCode}`]: onPages('edit', pages, save),
    [`POST ${CouponManagement.DeleteCouponCode}`]: onPages('delete', pages, remove),
  },
};
