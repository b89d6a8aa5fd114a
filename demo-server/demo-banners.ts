import { languages } from '#protocol/languages';

/** A banner with its picture in each of its languages. */
export interface Banner {
  readonly id: number;
  readonly header: string;
  readonly isDefault: boolean;
  isActive: boolean;
  readonly pictures: BannerPicture[];
}

interface BannerPicture {
  readonly languageID: number;
  readonly path: string;
  isActive: boolean;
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

const numberOf = (code: string) => Object.keys(languages).indexOf(code) + 1;

/** The first two are active; the third only in its second language. */
export function demoBanners(): Banner[] {
  return plans.map(([header, picture], i) => ({
    id: i + 1,
    header,
    isDefault: i < 4,
    isActive: i < 2,
    pictures: ['en', 'nl'].map((code) => ({
      languageID: numberOf(code),
      path: `/assets/demo/${picture}.svg`,
      isActive: i < 2 || (i === 2 && code === 'nl'),
    })),
  }));
}
