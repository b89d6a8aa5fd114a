import type { FileRule } from '#core/file-rule';
import type { PictureSize } from '#core/picture-size';
import type {
  BannerLanguage,
  BannerLink,
  BannerModule,
  BannerRecord,
  StoredBanner,
} from '#protocol/content/banners';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';

/** What a banner leads to within a module; the id 0 stands for the module itself. */
export interface BannerTarget {
  readonly id: number | string;
  readonly topic: number;
}

export interface BannerForm {
  readonly name: string;
  readonly description: string;
  readonly isDefault: boolean;
  readonly link: BannerLink;
  /** The id of the module; "" for none. */
  readonly module: string;
  /** The chosen items by their modules. */
  readonly items: Readonly<Record<string, BannerTarget>>;
  readonly address: string;
  readonly document: File | string;
  /** The pictures in the order of the languages. */
  readonly pictures: readonly { readonly file: File | string; readonly isActive: boolean }[];
  /** Whether it is certain which picture belongs to which language. */
  readonly arePicturesRight: boolean;
}

/** The modules that banners can lead to, with their names in requests. */
export const linkedModules = [
  { id: 1, sent: 'LMS', name: 'Elearn', items: 'COURSE', none: 'Select Course Name' },
  { id: 2, sent: 'AMS', name: 'Assessment', items: 'ASSESSMENT', none: 'Select Assessment Name' },
  { id: 3, sent: 'TMS', name: 'Classroom Training', items: 'BATCH', none: 'Select Batch ID' },
  { id: 4, sent: 'KMS', name: 'Library', items: 'DOCUMENT', none: 'Select Document Name' },
] as const;

/** Those of the modules that banners can lead to, with the names that users know. */
export function offeredModules(modules: readonly BannerModule[]): readonly BannerModule[] {
  return modules
    .filter(({ Name }) => !['IMS', 'Forum'].includes(Name))
    .map(({ ID, Name }) => ({
      ID,
      Name: linkedModules.find(({ sent }) => sent === Name)?.name ?? Name,
    }));
}

export function pictureRule(most: PictureSize): FileRule {
  return {
    moduleName: 'Banner',
    logPlace: ['bannermanagementmodule', 'addmodifybanner.component', 'manageBanner()'],
    types: ['image/jpeg', 'image/jpg', 'image/png', 'image/gif'],
    otherType: 'VALIDATIONIMAGETYPESELECT',
    bytes: { most: 2_000_000, message: 'VALIDATEFILESIZEMB2' },
    pixels: { most, message: 'VALIDATEFILERESOLUTION' },
  };
}

export const documentRule: FileRule = {
  moduleName: 'Banner',
  types: [
    ...['application/doc', 'application/docx', 'application/msword', 'application/pdf'],
    'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
    'application/vnd.ms-excel',
    'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
    'application/vnd.ms-powerpoint',
    'application/vnd.openxmlformats-officedocument.presentationml.presentation',
    ...['application/x-zip-compressed', 'application/zip'],
    ...['audio/mp3', 'video/mp4', 'video/mov', 'video/quicktime', 'video/mpeg'],
  ],
  otherType: 'VALIDFILEOFATTACHDOCUMENT',
  bytes: { below: 5_000_000, message: 'CHOOSEFILEUPTO5MB' },
};

/**
 * Whether languages were added or removed since the banner was saved. Its rows name no languages,
 * so only the user can say which picture belongs to which.
 */
export function haveLanguagesChanged(
  rows: readonly StoredBanner[],
  languages: readonly BannerLanguage[],
): boolean {
  return rows.length > 0 && rows.length !== languages.length;
}

/** The form's values for a stored banner, or for a new one. */
export function readBanner(
  rows: readonly StoredBanner[],
  languages: readonly BannerLanguage[],
): BannerForm {
  const [first] = rows;
  const module = String(numberOf(first?.bannerType) || '');
  const id = (numberOf(first?.moduleData_ID) && first?.moduleData_ID) || 0;
  return {
    name: first?.bannerHeader ?? '',
    description: first?.bannerDescription ?? '',
    isDefault: isOn(first?.defaultBannerStatus),
    link: String(numberOf(first?.switchLink_ID)) as BannerLink,
    module,
    items: { [module]: { id, topic: id ? numberOf(first?.moduleTopic_ID) : 0 } },
    address: first?.bannerText ?? '',
    document: first?.bannerDocFile ?? '',
    pictures: languages.map((_, i) => {
      const { bannerFilePath = '', bannerStatus } = rows[i]?.bannerFiles?.[0] ?? {};
      return { file: bannerFilePath.replace('..', ''), isActive: isOn(bannerStatus) };
    }),
    arePicturesRight: !haveLanguagesChanged(rows, languages),
  };
}

/** The item chosen in the present module. */
export const itemOf = ({ items, module }: Pick<BannerForm, 'items' | 'module'>): BannerTarget =>
  items[module] ?? { id: 0, topic: 0 };

/** Clears what belongs to another kind of link, or to another module. */
export function withOwnLink(form: BannerForm): BannerForm {
  const module = form.link === '1' ? form.module : '';
  return {
    ...form,
    module,
    items: { [module]: itemOf({ ...form, module }) },
    ...(form.link !== '2' && { address: '' }),
    ...(form.link !== '3' && { document: '' }),
  };
}

/** The faults of the form, by its fields. */
export function bannerFaults(form: BannerForm, storedAddress = '') {
  const { link, address } = form;
  // Stored addresses may be older than this rule.
  const isOld = address === storedAddress && /^https?:/i.test(address);
  const isAddress = isOld || /^https?:\/{2,}[\w[\\\]^`.-][\w[\\\]^`./-]*$/.test(address);
  return {
    name: form.name.trim() ? '' : 'ENTERBANNERNAME',
    languages: form.arePicturesRight ? '' : 'BANNER_PICTURES_UNSURE',
    picture: form.pictures[0]?.file ? '' : 'CHOOSEFILEFORDEFAULTLANGUAGE',
    module: link === '1' && !form.module ? 'SELECTATTACHMENTRELATEDTO' : '',
    address: link !== '2' || isAddress ? '' : address ? 'ENTERVALIDURL' : 'SELECTBANNERLINKURL',
    document: link === '3' && !form.document ? 'SELECTATTACHDOCUMENT' : '',
  };
}

type Saved = Pick<BannerRecord, 'bannerDocFile' | 'moduleTopic_ID' | 'ref_Domain_ID'>;

/** The banner as the service stores it. Its pictures are uploaded when they are chosen. */
export function bannerRecord(
  form: BannerForm,
  rows: readonly StoredBanner[],
  languages: readonly BannerLanguage[],
  saved: Saved,
  userCode: string,
): BannerRecord {
  const [first] = rows;
  return {
    ...saved,
    bannerHeader: form.name,
    bannerDescription: form.description,
    bannerType: Number(form.module),
    switchLink_ID: form.link,
    moduleData_ID: itemOf(form).id,
    bannerText: form.address,
    defaultBannerStatus: form.isDefault ? 1 : 0,
    typeOfBanner: first ? (first.typeOfBanner ?? '') : 'Banner',
    frequency: numberOf(first?.frequency),
    languageID: 0,
    createdBy: userCode,
    lastUpdatedBy: userCode,
    ...(first
      ? { bannerID: numberOf(first.bannerID) }
      : { bannerFilePath: '', bannerContentType: '', bannerStatus: '' }),
    bannerFiles: languages.map(({ Language_Name, Ref_Language_ID }, i) => {
      const { file = '', isActive = false } = form.pictures[i] ?? {};
      return {
        bannerFilePath: typeof file === 'string' ? file : '',
        bannerContentType: Language_Name,
        languageID: numberOf(Ref_Language_ID),
        bannerStatus: isActive ? 'ACTIVE' : 'INACTIVE',
        bannerID: numberOf(rows[i]?.bannerID),
      };
    }),
  };
}
