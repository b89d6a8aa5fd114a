import type { HomeBannerRow } from '#protocol/home/home-boxes';
import { languages } from '#protocol/languages';

/** A banner with its picture in each of its languages. */
export interface Banner {
  /** The id of its first picture, which identifies the banner. */
  readonly id: number;
  header: string;
  description: string;
  isDefault: boolean;
  link: BannerTarget;
  isActive: boolean;
  pictures: BannerPicture[];
}

/** Where a banner leads: to a module or an object in it, to another address, or to a document. */
export interface BannerTarget {
  readonly kind: string;
  readonly module?: number;
  readonly item?: number | string;
  readonly topic?: number;
  readonly address?: string;
  readonly document?: string;
}

/** A banner's picture in one language. */
export interface BannerPicture {
  readonly id: number;
  readonly languageID: number;
  path: string;
  isActive: boolean;
}

const links: readonly BannerTarget[] = [
  { kind: '1', module: 1, item: 101, topic: 11 },
  { kind: '3', document: '..//media/crane-signals.pdf' },
  { kind: '2', address: 'https://www.example.org/safety/at-the-quay' },
  { kind: '0' },
  { kind: '1', module: 1 },
  { kind: '1', module: 2, item: 61, topic: 11 },
  { kind: '1', module: 3, item: 7, topic: 7 },
  { kind: '1', module: 4, item: 502, topic: 1 },
  { kind: '1', module: 6 },
];

const addresses: Readonly<Record<number, string>> = {
  1: '/elearn',
  2: '/assess',
  3: '/classroomtraining',
  4: '/library',
  6: '/Forum',
};

/** A banner's link as the home page gets it. */
export function linkOf({ link }: Banner): Omit<HomeBannerRow, `banner${string}`> {
  const { kind, module = 0, item, topic, address = '', document = '' } = link;
  if (kind === '3') return { documentPath: document };
  if (kind === '2') return { redirectionURL: address };
  const moduleUrl = (kind === '1' && addresses[module]) || 'Not Assigned';
  return { moduleUrl: Number(item) ? `${moduleUrl}/${topic}/${item}` : moduleUrl };
}

const plans = [
  ['Safe under the crane', 'crane'],
  ['Secure every load', 'truck'],
  ['Know your extinguisher', 'extinguisher'],
  ['Look before you click', 'letter'],
  ['Lift with your legs', 'lifting'],
  ['Drums: read the label', 'drums'],
  ['Forklift check, each morning', 'forklift'],
  ['Speak clearly on the radio', 'talk'],
  ['Mind the cones', 'cone'],
  ['Keep cabinets closed', 'cabinet'],
  ['Rain: double the distance', 'truck'],
  ['Summer safety week', 'cone'],
] as const;

/** The languages in which a tenant's banners have pictures. */
export const bannerLanguages = [
  ['en', 'English'],
  ['nl', 'Nederlands'],
].map(([code = '', Language_Name = '']) => ({
  Language_Name,
  Ref_Language_ID: Object.keys(languages).indexOf(code) + 1,
}));

/**
 * The banners of a tenant. The first ones are active, the third at least in its second language,
 * and the last ones are for audiences. `firstLink` gives each tenant other kinds of links.
 */
export function demoBanners(firstLink = 0, active = 2): Banner[] {
  return plans.map(([header, picture], i) => ({
    id: i + 1,
    header,
    description: '',
    isDefault: i < 9,
    isActive: i < active,
    link: links[(i + firstLink) % links.length] ?? { kind: '0' },
    pictures: bannerLanguages.map(({ Ref_Language_ID }, at) => ({
      id: at ? 100 * at + i + 1 : i + 1,
      languageID: Ref_Language_ID,
      path: `/assets/demo/${picture}.svg`,
      isActive: i < active || (i === 2 && at === 1),
    })),
  }));
}
