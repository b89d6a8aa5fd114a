import type { ModuleObjectRow } from '#protocol/audiences/rule-modules';

/**
 * The kinds of links that a banner can have: none, a module or an item in it, a web address, a
 * document.
 */
export type BannerLink = '0' | '1' | '2' | '3';

/** A banner's picture in one language. */
export interface BannerLanguageFile {
  /** Its path at the tenant's address. */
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
  /** The document's path at the tenant's address. */
  readonly bannerDocFile: string;
  /** 1 for a banner that everybody sees. */
  readonly defaultBannerStatus: 0 | 1;
  readonly typeOfBanner: string;
  readonly frequency: number;
  readonly languageID: 0;
  /** The id of the picture in its first language; missing for a new banner. */
  readonly bannerID?: number;
  readonly ref_Domain_ID: number;
  readonly createdBy: string;
  readonly lastUpdatedBy: string;
  /** These three are empty, and are sent only for a new banner. */
  readonly bannerFilePath?: '';
  readonly bannerContentType?: '';
  readonly bannerStatus?: '';
  readonly bannerFiles: readonly BannerLanguageFile[];
}

/** A stored banner in one language. The rows come in the order of the languages. */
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
  /** The picture is in the first entry. Its path may begin with "..". */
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

/** An object that a banner can lead to. */
export interface BannerItem extends ModuleObjectRow {
  readonly Ref_Topic_ID?: number | string;
}

export interface BannerSaved {
  /** The result. Behind "|" there may be more. */
  readonly Response?: string;
  /** The codes by which the banner can be assigned to audiences. */
  readonly ModuleCode?: string;
  readonly AMObjectCode?: string;
}
