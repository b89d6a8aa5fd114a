/** A record whose members have other names for users than for companies. */
export type WireRecord = Readonly<Record<string, unknown>>;

/** The kinds of definitions: a list of values, or a single field. */
export type DefinitionKind = 'UserMaster' | 'UserField';

export interface ControlTypeRow {
  readonly ControlType: string;
  readonly ControlTypeCode: string;
  /** The kind that the control is for. Settings of tenants have controls, too. */
  readonly ControlUseFor: DefinitionKind | 'DomainSetting';
}

export interface MasterCategoryRow {
  readonly CategoryCode: string;
  readonly CategoryName: string | null;
}

export interface MasterTypeRow {
  readonly masterTypeCode: string;
  readonly masterTypeName: string | null;
}

/** The names of the members in a definition's record. */
interface DefinitionNames {
  readonly id: string;
  readonly name: string;
  /** The member that holds the control: its name in `typeOfView`, its code in the other. */
  readonly control: 'typeOfView' | 'controlTypeCode';
  /** The masters that it depends on, in requests: ids joined by ",". `others` are optional. */
  readonly mandatory: string;
  readonly others: string;
}

/** The names of the members in a request for several rows, and in its reply. */
interface BulkNames {
  readonly ids: string;
  readonly action: string;
  readonly word: string;
}

/** The names of all members, for users or for companies. */
export interface DefinitionWire {
  readonly rows: { readonly id: string; readonly name: string; readonly kind: string };
  readonly masters: DefinitionNames;
  readonly fields: DefinitionNames;
  /** The members for the id of a master that it depends on, in the reply's lists of records. */
  readonly parentIDs: { readonly mandatory: string; readonly others: string };
  readonly bulk: Readonly<Record<'masters' | 'fields' | 'values', BulkNames>>;
  readonly values: {
    readonly id: string;
    readonly master: string;
    readonly name: string;
    /**
     * The values that it belongs to, in requests: ids joined by ",". Replies have a list of records
     * with `parentID`.
     */
    readonly parents: string;
    readonly parentID: string;
    /** The member that holds the values of a master above. */
    readonly group: string;
  };
}

export const userWire: DefinitionWire = {
  rows: { id: 'ref_UserMaster_ID', name: 'userMasterName', kind: 'userMasterOrField' },
  masters: {
    id: 'ref_UserMaster_ID',
    name: 'userMasterName',
    control: 'typeOfView',
    mandatory: 'mandatoryMaster',
    others: 'nonMandatoryMaster',
  },
  fields: {
    id: 'userField_Code',
    name: 'userFieldName',
    control: 'controlTypeCode',
    mandatory: 'mandatoryMaster',
    others: 'nonMandatoryMaster',
  },
  parentIDs: { mandatory: 'mandatoryMasterID', others: 'nonMandatoryMasterID' },
  bulk: {
    masters: { ids: 'UserMasterIDs', action: 'Action', word: 'Response' },
    fields: { ids: 'userFieldCode', action: 'Action', word: 'Response' },
    values: { ids: 'MasterDataIDs', action: 'Action', word: 'Response' },
  },
  values: {
    id: 'ref_UserMasterData_ID',
    master: 'ref_UserMaster_ID',
    name: 'masterDataName',
    parents: 'parentIDs',
    parentID: 'parentID',
    group: 'UserMasterData',
  },
};

export const companyWire: DefinitionWire = {
  rows: { id: 'companyMasterCode', name: 'companyMasterName', kind: 'companyMasterOrField' },
  masters: {
    id: 'companyMasterCode',
    name: 'companyMasterName',
    control: 'controlTypeCode',
    mandatory: 'mandatoryCompanyMaster',
    others: 'nonMandatoryCompanyMaster',
  },
  fields: {
    id: 'companyFieldCode',
    name: 'companyFieldName',
    control: 'controlTypeCode',
    mandatory: 'mandatoryMaster',
    others: 'nonMandatoryMaster',
  },
  parentIDs: {
    mandatory: 'mandatoryCompanyMasterCode',
    others: 'nonMandatoryCompanyMasterCode',
  },
  bulk: {
    masters: { ids: 'companyCode', action: 'action', word: 'response' },
    fields: { ids: 'companyFieldCode', action: 'action', word: 'response' },
    values: { ids: 'companyMasterDataCode', action: 'action', word: 'response' },
  },
  values: {
    id: 'companyMasterDataCode',
    master: 'companyMasterCode',
    name: 'companyMasterDataName',
    parents: 'parentCompanyMasterCode',
    parentID: 'parentCompanyMasterCode',
    group: 'companyMasterData',
  },
};
