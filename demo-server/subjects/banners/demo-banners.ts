import type { HomeBannerRow } from '#protocol/home/home-boxes';
import { languages } from '#protocol/languages';

/** A banner with its picture in each of its languages. */
export interface Banner {
  readonly id: number;
  readonly header: string;
  readonly isDefault: boolean;
  /** Where it leads: to a module, a document or another address. */
  readonly link: Pick<HomeBannerRow, 'moduleUrl' | 'documentPath' | 'redirectionURL'>;
  isActive: boolean;
  readonly pictures: BannerPicture[];
}

interface BannerPicture {
  readonly languageID: number;
  readonly path: string;
  isActive: boolean;
}

const links: readonly Banner['link'][] = [
  { moduleUrl: '/elearn/11/101' },
  { documentPath: '..//media/crane-signals.pdf' },
  { redirectionURL: '/outside/video/watch?v=demo-night' },
  { moduleUrl: 'Not Assigned' },
  { moduleUrl: '/elearn' },
  { moduleUrl: '/assess/11/61' },
  { moduleUrl: '/classroomtraining/7/7' },
  { moduleUrl: '/library/1/2' },
  { moduleUrl: '/Forum' },
];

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

const numberOf = (code: string) => Object.keys(languages).indexOf(code) + 1;

/**
 * The first two are active; the third only in its second language. Where they lead begins at
 * another link for each tenant.
 */
export function demoBanners(firstLink = 0): Banner[] {
  return plans.map(([header, picture], i) => ({
    id: i + 1,
    header,
    isDefault: i < 4,
    isActive: i < 2,
    link: links[(i + firstLink) % links.length] ?? {},
    pictures: ['en', 'nl'].map((code) => ({
      languageID: numberOf(code),
      path: `/assets/demo/${picture}.svg`,
      isActive: i < 2 || (i === 2 && code === 'nl'),
    })),
  }));
}
