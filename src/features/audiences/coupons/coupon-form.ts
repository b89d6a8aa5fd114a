import type { FileRule } from '#core/file-rule';
import {
  type CouponBrandingEntry,
  type CouponRecord,
  type CouponRow,
  couponUpload,
} from '#protocol/audiences/coupons';
import { dayText, yearFirst } from '#protocol/dates';
import { isOff, isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';

/** A learning path that learners get with the coupon. */
export interface GrantedPath {
  readonly id: string;
  readonly name: string;
  /** The days until it expires, as typed; "" for none. */
  readonly expiry: string;
  /**
   * The days until it is due. Services may have stored another text, which stays unless it is
   * changed.
   */
  readonly due: string;
  readonly storedDue: string;
  readonly isCatalogue: boolean;
  readonly isRecommended: boolean;
}

export interface CouponForm {
  readonly code: string;
  /** The number of learners who can use it, as typed. */
  readonly count: string;
  readonly isOneTime: boolean;
  /** Days are written 2026-03-05, times 09:15; "" stands for none. */
  readonly startDay: string;
  readonly startTime: string;
  readonly endDay: string;
  readonly endTime: string;
  readonly days: string;
  readonly isActive: boolean;
  readonly isBranded: boolean;
  readonly logo: File | string;
  readonly signatory: File | string;
  readonly designation: string;
  readonly theme: string;
  readonly certificate: string;
  readonly background: File | string;
}

/** From when until when it is valid. */
export const validityParts = ['startDay', 'startTime', 'endDay', 'endTime', 'days'] as const;

/** What the certificate shows goes by its kind, and is stored as one. */
export const certificateParts = [
  ...(['isBranded', 'logo', 'signatory', 'designation', 'theme'] as const),
  ...(['certificate', 'background'] as const),
] as const;

const ownBackground = 'COUPONCODE_CERTIFICATE';
const ready = ['DEFAULTCERTIFICATE', 'DEFAULTCERTIFICATEWITHTHEME'];

/** The backgrounds for the certificate. The last one is a picture of the tenant. */
export const certificates: readonly string[] = [...ready, ownBackground];

const backgroundRule: FileRule = {
  moduleName: 'couponBranding',
  logPlace: ['CouponManagement', 'assigncouponmodule', 'uploadCouponCodeCertificate'],
  path: ({ domainID, userID }) => couponUpload(domainID, 'couponBranding', userID),
  types: ['image/jpeg', 'image/png', 'image/jpg'],
  otherType: 'SELECTVALIDFILTETYPE',
};

export const couponFiles = {
  background: backgroundRule,
  logo: {
    ...backgroundRule,
    logPlace: ['CouponManagement', 'assigncouponmodule', 'uploadUserImportExcel'],
    bytes: { most: 4_000_000, message: 'VALIDATEFILESIZEMB4' },
  },
} as const satisfies Readonly<Record<string, FileRule>>;

/** The form's values for a stored coupon, or for a new one. */
export function readCoupon(coupon: CouponRow | undefined): CouponForm {
  const start = readMoment(coupon?.startDateTime);
  const end = readMoment(coupon?.endDateTime);
  const [branding] = coupon?.couponBranding ?? [];
  const { themeBackground = '' } = branding ?? {};
  const word = themeBackground.toUpperCase();
  const isWord = certificates.includes(word);
  return {
    code: coupon?.couponCode ?? '',
    count: String(coupon?.audienceCount ?? ''),
    isOneTime: isOn(coupon?.oneTime),
    startDay: start.day,
    startTime: start.time,
    endDay: end.day,
    endTime: end.time,
    days: coupon ? String(coupon.expireInDays ?? 0) : '',
    isActive: !isOff(coupon?.activeFlag),
    // The texts for the certificate stay stored when they are switched off.
    isBranded: isOn(coupon?.brandingFlag ?? branding !== undefined),
    logo: branding?.logo ?? '',
    signatory: branding?.signatory ?? '',
    designation: branding?.designation ?? '',
    theme: branding?.theme ?? '',
    certificate: isWord ? word : themeBackground && ownBackground,
    background: isWord ? '' : themeBackground,
  };
}

function readMoment(text: string | undefined) {
  const moment = yearFirst(text);
  if (!moment) return { day: '', time: '' };
  // The seconds show only if there are any, as at the end of a day.
  const time = moment.toTimeString().slice(0, 8).replace(/:00$/, '');
  return { day: dayText(moment), time };
}

/** A learning path as the coupon has it, or a new one. */
export function grantedPath(id: string, name: string, coupon: CouponRow | undefined): GrantedPath {
  const stored = coupon?.couponObjects?.find(({ objectID }) => String(objectID) === id);
  const due = String(stored?.dueFrom ?? '');
  return {
    id,
    name,
    expiry: String(stored?.expireOn ?? ''),
    due,
    storedDue: due,
    isCatalogue: isOn(stored?.isCatalogue),
    isRecommended: isOn(stored?.isRecommended),
  };
}

/** Whether a text is a whole number or empty. */
const isWhole = (text: string) => /^\s*(-?\d+)?\s*$/.test(text);

function countFault(count: string): string {
  if (!isWhole(count)) return 'NO_NUMBER';
  if (!Number(count)) return 'PLEASEENETERCOUNTSOFCOUPONCODE';
  return Number(count) < 0 ? 'COUNTSSHOULDBEGREATERTHAN0' : '';
}

const isDays = (text: string) => isWhole(text) && Number(text) >= 0;
const daysOf = (text: string) => text.trim() && Number(text);

/** The faults of a learning path, by its cells. */
export function pathFaults({ due, expiry, storedDue }: GrantedPath) {
  return {
    expiry: isDays(expiry) ? '' : 'NO_NUMBER',
    due: isDays(due) || due === storedDue ? '' : 'NO_NUMBER',
  };
}

/** The faults of the form, by its fields. A stored code may be shorter than new ones must be. */
export function couponFaults(form: CouponForm, storedCode = '') {
  const { certificate, count, days, endDay, endTime, isBranded, startDay, startTime } = form;
  const code = form.code.trim();
  const hasOwn = isBranded && certificate === ownBackground;
  // Without a time, both days begin at midnight.
  const isBackwards = endDay === startDay ? endTime < startTime : endDay < startDay;
  return {
    code: !code
      ? 'PLEASEENTERCOUPANCODE'
      : code.length < 6 && code !== storedCode
        ? 'PLEASEENTERMINIMUM6CHARACTERS'
        : '',
    count: countFault(count),
    startDay: startDay ? '' : 'SELECTSTARTDATE',
    endDay:
      endTime && !endDay
        ? 'COUPON_END_DAY_MISSING'
        : startDay && endDay && isBackwards
          ? 'ENDDATEGREATERTHANSTARTDATE'
          : '',
    days: !isWhole(days)
      ? 'NO_NUMBER'
      : !startDay || endDay || Number(days) > 0
        ? ''
        : Number(days)
          ? 'EXPIRYGREATERTHANZERO'
          : 'PLEASESELECTENDDATEORENTERNOOFDAYS',
    logo: hasOwn && !form.logo ? 'SELECTLOGOIMAGE' : '',
    background: hasOwn && !form.background ? 'SELECTBACKGROUNDIMAGE' : '',
  };
}

/** The coupon as the service stores it. `isNew` makes a copy of a stored one. */
export function couponRecord(
  form: CouponForm,
  paths: readonly GrantedPath[],
  coupon: CouponRow | undefined,
  { domainID, isNew }: { readonly domainID: number; readonly isNew: boolean },
): CouponRecord {
  const { certificate, isBranded } = form;
  const stored = (!isNew && coupon?.couponBranding) || [];
  const pathOf = (file: File | string) => (typeof file === 'string' ? file : '');
  const branding: CouponBrandingEntry = {
    brandingID: numberOf(stored[0]?.brandingID),
    logo: pathOf(form.logo),
    signatory: pathOf(form.signatory),
    designation: form.designation,
    theme: form.theme,
    themeBackground: certificate === ownBackground ? pathOf(form.background) : certificate,
  };
  return {
    domainID,
    couponID: isNew ? 0 : numberOf(coupon?.couponID),
    couponCode: form.code.trim().toUpperCase(),
    couponDescription: '',
    audienceCount: Number(form.count),
    oneTime: form.isOneTime,
    startDateTime: momentText(form.startDay, form.startTime),
    endDateTime: momentText(form.endDay, form.endTime),
    expireInDays: daysOf(form.days),
    activeFlag: form.isActive,
    brandingFlag: isBranded,
    couponBranding: isBranded ? [branding] : stored,
    couponObjects: paths.map(({ due, expiry, id, isCatalogue, isRecommended }) => ({
      objectID: Number(id) || id,
      objectType: 'LearningPath',
      expireOn: daysOf(expiry),
      dueFrom: isDays(due) ? daysOf(due) : due,
      isCatalogue,
      isRecommended,
    })),
  };
}

function momentText(day: string, time: string): string {
  return day && `${day.replaceAll('-', '/')} ${time.length === 5 ? `${time}:00` : time || '00:00'}`;
}
