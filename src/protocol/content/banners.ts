import type { ModuleObjectRow } from '#protocol/audiences/rule-modules';

/** Where a banner leads: nowhere, to a module or an item of it, to a web address, or to a document. */
export type BannerLink = '0' | '1' | '2' | '3';

/** The picture of one language. */
export interface BannerLanguageFile {
  /** Below the tenant's address. */
  readonly bannerFilePath: string;
  /** The language's name. */
  readonly bannerContentType: string;
  readonly languageID: number;
  readonly bannerStatus: 'ACTIVE' | 'INACTIVE';
  /** 0 until it is stored. */
  readonly bannerID: number;
}

/** A banner as it is saved, with its pictures in all languages. */
export interface BannerRecord {
  readonly bannerHeader: string;
  readonly bannerDescription: string;
  /** The module's id; 0 for none. */
  readonly bannerType: number;
  readonly switchLink_ID: string;
  /** The item of the module; 0 for none. */
  readonly moduleData_ID: number | string;
  /** The item's topic. */
  readonly moduleTopic_ID: number;
  /** The web address. */
  readonly bannerText: string;
  /** The document, below the tenant's address. */
  readonly bannerDocFile: string;
  /** 1 for a banner that everybody sees. */
  readonly defaultBannerStatus: 0 | 1;
  readonly typeOfBanner: string;
  readonly frequency: number;
  readonly languageID: 0;
  /** Only a stored one has it: the id of its first language's picture. */
  readonly bannerID?: number;
  readonly ref_Domain_ID: number;
  readonly createdBy: string;
  readonly lastUpdatedBy: string;
  /** The next three are empty, and only a new banner has them. */
  readonly bannerFilePath?: '';
  readonly bannerContentType?: '';
  readonly bannerStatus?: '';
  readonly bannerFiles: readonly BannerLanguageFile[];
}

/** One language of a stored banner; they come in the order of the languages. */
export interface StoredBanner {
  readonly bannerHeader?: string;
  readonly bannerDescription?: string;
  readonly bannerType?: number | string;
  readonly bannerDocFile?: string;
  readonly bannerText?: string;
  readonly bannerID: number | string;
  readonly typeOfBanner?: string;
  readonly frequency?: number | string;
  readonly moduleTopic_ID?: number | string;
  readonly defaultBannerStatus?: number | string;
  readonly switchLink_ID?: number | string;
  readonly moduleData_ID?: number | string;
  /** The first one holds the picture, whose path may begin with "..". */
  readonly bannerFiles?: readonly {
    readonly bannerStatus?: string;
    readonly bannerFilePath?: string;
  }[];
}

export interface BannerLanguage {
  readonly Language_Name: string;
  readonly Ref_Language_ID: number | string;
}

export interface BannerModule {
  readonly ID: number | string;
  readonly Name: string;
}

/** Something that a banner can lead to. */
export interface BannerItem extends ModuleObjectRow {
  readonly Ref_Topic_ID?: number | string;
}

export interface BannerSaved {
  /** What came of it; more may follow behind "|". */
  readonly Response?: string;
  /** By these two the banner can be assigned to audiences. */
  readonly ModuleCode?: string;
  readonly AMObjectCode?: string;
}
