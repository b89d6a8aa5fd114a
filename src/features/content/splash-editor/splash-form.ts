/*
 * Holds the values, choices and checks of the splash editor without any Angular code. readSplash
 * turns a stored record into form values, fileOf picks the file that belongs to the chosen kind,
 * and splashFaults judges the values. Nothing here keeps state: today's date, too, comes from the
 * caller.
 */
import type { FileRule } from '#core/file-rule';
import { dayText, yearOrDayFirst } from '#protocol/dates';
import type { SplashRecord, SplashUpload } from '#protocol/content/splash';
import type { Choice } from '#ui/choice-field/choice-field';

/**
 * The values of the form. Each kind of file has its own field, so that none is saved as another.
 */
export interface SplashForm {
  readonly name: string;
  readonly upload: string;
  readonly text: string;
  /**
   * A File is newly chosen; a string is the path of the stored file, or "" for none.
   */
  readonly picture: File | string;
  readonly film: File | string;
  /** Days until it shows again: 0 for each sign-in, "" for no choice yet. */
  readonly frequency: number | string;
  /**
   * Written year first, as in 2026-03-09, or "" without a date.
   */
  readonly expiry: string;
}

export const uploads: readonly Choice[] = ['Text', 'Image', 'Video'].map((text) => ({
  id: text,
  text,
}));

export const frequencies: readonly Choice[] = [
  { id: 0, text: 'Every Login' },
  { id: 1, text: 'Once in a Day' },
  { id: 7, text: 'Once in a week' },
  { id: 30, text: 'Once in a Month' },
  { id: 3650, text: 'Once in a Lifetime' },
];

/**
 * The limit of 5,242,880 bytes is 5 × 1024 × 1024.
 */
export const pictureRule: FileRule = {
  moduleName: 'Splash',
  types: ['image/jpeg', 'image/jpg', 'image/png', 'image/gif'],
  otherType: 'SELECTVALIDFILTETYPE',
  bytes: { most: 5_242_880, message: 'SELECTVALIDFILESIZE' },
  pixels: { most: { width: 640, height: 480 }, message: 'Please Select Valid File Size' },
};

/**
 * The limit of 524,288,000 bytes is 500 × 1024 × 1024.
 */
export const filmRule: FileRule = {
  moduleName: 'Splash',
  types: ['video/mp4', 'video/flv'],
  otherType: 'SELECTVALIDFILTETYPE',
  bytes: { most: 524_288_000, message: 'SELECTVALIDFILESIZE' },
};

/**
 * The frequency starts as "" and not as 0, because 0 is a real choice.
 */
export function newSplash(domainID: number): SplashRecord {
  return {
    splashID: 0,
    splashName: '',
    uploadType: '' as SplashUpload,
    splashText: '',
    uploadAttachment: '',
    frequency: '',
    splashExpiry: '',
    status: false,
    splashType: 'Information',
    assignmentType: '',
    domain_ID: domainID,
  };
}

/**
 * The attachment goes only to the field of its own kind, so a stored film leaves `picture` empty.
 * A frequency of null must become "", since Number(null) is 0 and would read as "Every Login".
 */
export function readSplash(splash: SplashRecord): SplashForm {
  const { uploadType, uploadAttachment = '', splashText = '' } = splash;
  const expiry = yearOrDayFirst(splash.splashExpiry || '');
  return {
    name: splash.splashName,
    upload: uploadType,
    text: uploadType === 'Text' ? splashText : '',
    picture: uploadType === 'Image' ? uploadAttachment : '',
    film: uploadType === 'Video' ? uploadAttachment : '',
    frequency: (splash.frequency ?? '') === '' ? '' : Number(splash.frequency),
    expiry: expiry ? dayText(expiry) : '',
  };
}

/** The file for the chosen kind; "" for a text. */
export function fileOf({ upload, picture, film }: SplashForm): File | string {
  return upload === 'Image' ? picture : upload === 'Video' ? film : '';
}

/**
 * Tags don't count: 500 letters inside a p element are 507 characters of HTML and still pass, 501
 * letters don't.
 */
export function isTooLong(html: string): boolean {
  return html.replace(/<[^>]*>/g, '').length > 500;
}

/** The faults of the form, by its fields. */
export function splashFaults(form: SplashForm, today: string) {
  // The dates are compared as text, which works because both have the year first and a fixed
  // width. With today at 2026-03-09, 2026-03-08 is refused and 2026-03-09 itself passes. The
  // frequency is compared with "" because 0 is valid.
  const { name, upload, text, frequency, expiry } = form;
  return {
    name: name.trim() ? '' : 'ENTERSPLASHNAME',
    upload: upload ? '' : 'SELECTUPLOADTYPE',
    text: upload === 'Text' && !text ? 'ENTERTEXT' : '',
    picture: upload === 'Image' && !form.picture ? 'CHOOSEUPLOADATTACHMNT' : '',
    film: upload === 'Video' && !form.film ? 'CHOOSEUPLOADATTACHMNT' : '',
    frequency: frequency === '' ? 'SELECTFREQUENCY' : '',
    expiry: !expiry ? 'ENTEREXPIRYSPLASH' : expiry < today ? 'EXPIRYDATECANTPASTDATE' : '',
  };
}
