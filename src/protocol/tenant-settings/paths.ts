/** Tenants, their settings, modules and menus: paths and records. */
export const multitenancy = {
  domainName: 'v1/DomainSettings/',
  switchOptions: 'v1/DomainSettings/SwitchOptions',
  languageMaster: 'v1/DomainSettings/GetLanguageDetails',
  timeZoneDetails: 'v1/DomainSettings/TimeZoneDetails',
  getAllDomain: 'v1/DomainSettings/GetAllDomain',
  getSSLCertificate: 'v1/DomainSettings/Certificate',
  getDomainURL: 'v1/DomainSettings/DomainName',
} as const;

export const common = {
  userModule: 'v1/DomainSettings/Module',
  deviceValidity: 'v1/User/CheckDeviceValidity',
  appVersionValidity: 'v1/Appmanagement/version/validate',
  adminModule: 'Admin/DomainSettings/MenuStructure',
  getAllVersions: 'v2/Communication/GetAllVersions',
  getAllTemplatesVersions: 'v2/Communication/GetAllTemplatesVersions',
  getUserMenuRoles: 'v1/DomainSettings/UserMenuRoles',
  checkForThirdParty: 'v1/DomainSettings/ThirdParty',
} as const;

/** One value of a setting. A check box has a row for each ticked value. */
export interface DomainSettingRow {
  readonly SwitchKey: string;
  readonly SwitchName: string;
  readonly SwitchValue: string;
}

/** The kinds of controls by which settings are edited, in the order of the reply. */
export const settingGroups = [
  'TextBoxOptions',
  'BrowseOptions',
  'CheckBoxOptions',
  'DropDownOptions',
  'ListBoxOptions',
  'RadioButtonOptions',
  'TextFieldOptions',
] as const;

/**
 * The tenant's settings. Each group is "", its rows, or these as JSON text. The languages of
 * courses are among them, as the JSON text of `Ref_Language_ID` and `Language_Name`.
 */
export type SwitchOptions = readonly Readonly<
  Partial<Record<(typeof settingGroups)[number], string | readonly DomainSettingRow[]>> & {
    LanguageOptions?: string;
  }
>[];

export interface LanguageRow {
  readonly Ref_Language_ID: number;
  readonly Language_Name: string;
  readonly Language_Code: string;
}

/** A module in the learner's menu. `path` is "/" and the first word of its address. */
export interface UserModuleRow {
  readonly path?: string;
  readonly Name: string;
  readonly title?: string;
  readonly iconClass?: string;
}

/** An entry in the administration's menu. `PageUrl` is the address below its menu id. */
export interface AdminMenuRow {
  /** Numbers or texts, as all ids here. */
  readonly Ref_MenuStructure_ID: number | string;
  /** 0 for an entry of the top level. */
  readonly Parent_ID: number | string;
  readonly Name: string;
  /** Null or empty for a folder. */
  readonly PageUrl: string | null;
  /** Without its protocol. */
  readonly ImagePath: string;
}

/** A menu entry for pages that arrange the menu or give rights on it. */
export interface MenuStructureNode extends MenuEntryFields {
  readonly HasChildrens: boolean;
  readonly childrens: readonly MenuStructureNode[];
}

interface MenuEntryFields {
  /** 0 for a new one. */
  readonly MenuStructureID: number;
  /** 0 for an entry of the top level. */
  readonly ParentID: number;
  readonly DisplayName: string;
  /** The entry's place among those of its folder, from 1. */
  readonly DisplayOrder: number;
  readonly Description: string;
  /** Empty for a folder. */
  readonly PageUrl: string | null;
  /** Below the tenant's address. */
  readonly ImagePath: string;
  readonly ActiveFlag: boolean;
  readonly DomainID: string;
}

/** Saves or moves an entry. The reply is its id, 0 after a failure, or -1 if the name is in use. */
export interface MenuStructureOperation extends MenuEntryFields {
  /**
   * Sent only to move an entry: the ids of all entries at its new place, in their order and joined
   * by ",".
   */
  readonly ModifySequenceOrder?: string;
}

/** Deletes an entry with all entries below it. */
export interface MenuDeletion {
  readonly DomainID: string;
  readonly MenuStructureID: number;
  readonly Action: 'DELETE';
}

export interface DomainRow {
  readonly Ref_Domain_ID: number;
  readonly DomainName: string;
  /** 1 for the tenant above all others. */
  readonly IsGlobalParent: number;
}

/** A user's rights on an entry of the menu. The server sends 1 and 0. */
export interface MenuRole {
  readonly menuStructureID: number | string;
  readonly allowEdit: boolean | number;
  readonly allowView: boolean | number;
  readonly allowDelete: boolean | number;
}

export interface ThirdPartyRow {
  readonly logoUrl: string;
}

export interface VersionCheck {
  readonly isOldVersion: boolean;
  readonly promptToUser: boolean;
  readonly mandatoryUpdate: boolean;
  readonly releaseNote: string;
}
