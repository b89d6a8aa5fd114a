import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import { queryText } from '#protocol/query-text';

/** The path for uploads of coupons' pictures. */
export function couponUpload(DomainID: Id, ModuleName: string, Ref_User_Id: Id): string {
  return queryText(classroomTrainingModuleKeys.saveFile, { DomainID, ModuleName, Ref_User_Id });
}

type Id = number | string;

/** The texts and pictures on the certificate that learners get with a coupon. */
export interface CouponBrandingEntry {
  /** 0 for a new one. */
  readonly brandingID: number;
  /** Paths below the tenant's address; "" for none. */
  readonly logo: string;
  readonly signatory: string;
  readonly designation: string;
  readonly theme: string;
  /** A word for one of the server's own backgrounds, or a picture's path. */
  readonly themeBackground: string;
}

/** A learning path that learners get with a coupon. */
export interface CouponObjectEntry {
  readonly objectID: number | string;
  readonly objectType: 'LearningPath';
  /** Days; "" for none. */
  readonly expireOn: number | string;
  readonly dueFrom: number | string;
  readonly isCatalogue: boolean;
  readonly isRecommended: boolean;
}

/** A coupon as it is saved. */
export interface CouponRecord {
  readonly domainID: number;
  /** 0 for a new one. */
  readonly couponID: number;
  readonly couponCode: string;
  readonly couponDescription: '';
  /** How many learners may use it. */
  readonly audienceCount: number;
  readonly oneTime: boolean;
  /** "2026/03/05 09:15:00", or "2026/03/05 00:00" without a time. */
  readonly startDateTime: string;
  readonly endDateTime: string;
  readonly expireInDays: number | '';
  readonly activeFlag: boolean;
  readonly brandingFlag: boolean;
  readonly couponBranding: readonly Partial<CouponBrandingEntry>[];
  readonly couponObjects: readonly CouponObjectEntry[];
}

/** A coupon as the server sends it. */
export interface CouponRow {
  readonly couponID: number | string;
  readonly couponCode: string;
  readonly audienceCount?: number | string;
  readonly oneTime?: unknown;
  readonly startDateTime?: string;
  readonly endDateTime?: string;
  readonly expireInDays?: number | string;
  readonly activeFlag?: unknown;
  readonly brandingFlag?: unknown;
  readonly couponBranding?: readonly Partial<CouponBrandingEntry>[];
  readonly couponObjects?: readonly StoredCouponObject[];
  readonly FromDate?: string;
  readonly EndDate?: string;
}

export interface StoredCouponObject {
  readonly objectID: number | string;
  readonly expireOn?: number | string;
  readonly dueFrom?: number | string;
  readonly isCatalogue?: unknown;
  readonly isRecommended?: unknown;
}

/** A search that finds all coupons of a tenant. */
export const everyCoupon = {
  couponCode: '',
  toStartDateTime: '',
  fromStartDateTime: '',
  toEndDateTime: '',
  fromEndDateTime: '',
  oneTime: '',
  activeFlag: '',
  expireInDays: 0,
  toAudienceCount: 0,
  fromAudienceCount: 0,
} as const;

export interface CouponDeletion {
  readonly domainID: number;
  /** The coupon's code. */
  readonly couponIDs: string;
  readonly action: 'delete';
  readonly response: '';
}
