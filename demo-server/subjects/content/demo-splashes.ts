/*
 * Supplies the notices that a tenant starts with. Each entry spreads a common set of defaults and
 * overrides what differs. The tenant's kind picks one of two lists, and the same two extra entries
 * follow: one with an early expiry and one with status 0.
 */
import type { TenantKind } from '#demo-server/world';
import type { SplashRecord } from '#protocol/content/splash';

export type StoredSplash = Omit<SplashRecord, 'assignmentType' | 'domain_ID'> & {
  readonly description?: string;
};

/**
 * Has to be spread first in an entry, because later keys win: notice 5 ends up with frequency 0,
 * not 3650.
 */
const seed = {
  uploadType: 'Text',
  splashText: '',
  uploadAttachment: '',
  frequency: 3650,
  splashExpiry: '2099/12/31',
  status: 1,
  splashType: 'Information',
} as const;

const shown: readonly StoredSplash[] = [
  {
    ...seed,
    splashID: 1,
    splashName: 'Helmets on the quay',
    splashType: 'Agreement',
    splashText:
      'From Monday everybody wears a helmet between the cranes, <b>visitors included</b>.',
  },
  {
    ...seed,
    splashID: 2,
    splashName: 'New walkways',
    uploadType: 'Image',
    uploadAttachment: '/assets/demo/cone.svg',
    description: 'Follow the cones until the paint is dry.',
  },
  {
    ...seed,
    splashID: 3,
    splashName: 'Know your extinguisher',
    uploadType: 'Video',
    uploadAttachment: '/media/extinguishers.mp4',
  },
];

const shownOutside: readonly StoredSplash[] = [
  {
    ...seed,
    splashID: 4,
    splashName: 'See this before you agree',
    uploadType: 'Video',
    splashType: 'Agreement',
    uploadAttachment: '/media/extinguishers.mp4',
  },
  {
    ...seed,
    splashID: 5,
    splashName: 'Ice on the stairs',
    splashText: 'Hold the rail, today and every day below zero.',
    frequency: 0,
  },
];

/**
 * `isDue` rejects 6 once its expiry day is over, and 7 for its status 0. Administrators still find
 * both in their list.
 */
const hidden: readonly StoredSplash[] = [
  {
    ...seed,
    splashID: 6,
    splashName: 'Summer party',
    splashText: 'Saturday at the old pier.',
    splashExpiry: '2025/07/31',
  },
  {
    ...seed,
    splashID: 7,
    splashName: 'New gate times',
    splashText: 'The east gate opens at five.',
    frequency: 7,
    status: 0,
  },
];

export function demoSplashes(kind: TenantKind): StoredSplash[] {
  // The array is new on each call, so a caller may push and splice. The entries are the module's
  // own objects, so change one by putting a copy in its place.
  return [...(kind === 'external' ? shownOutside : shown), ...hidden];
}
