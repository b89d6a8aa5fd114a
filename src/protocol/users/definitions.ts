/** A record whose members are called differently for users and for companies. */
export type WireRecord = Readonly<Record<string, unknown>>;

/** What a control type is for: a list of values, or a single input. */
export type DefinitionKind = 'UserMaster' | 'UserField';

export interface ControlTypeRow {
  readonly ControlType: string;
  readonly ControlTypeCode: string;
  /** Settings of a tenant have control types of their own. */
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

/** The members that name a definition in its record. */
interface DefinitionNames {
  readonly id: string;
  readonly name: string;
  /** Holds the control type: its name in `typeOfView`, else its code. */
  readonly control: 'typeOfView' | 'controlTypeCode';
  /** Parents that go out, joined by ",". */
  readonly mandatory: string;
  readonly others: string;
}

/** The members of a request for several rows, and those of the reply. */
interface BulkNames {
  readonly ids: string;
  readonly action: string;
  readonly word: string;
}

/** How definitions and their values are written. */
export interface DefinitionWire {
  readonly rows: { readonly id: string; readonly name: string; readonly kind: string };
  readonly masters: DefinitionNames;
  readonly fields: DefinitionNames;
  /** Parents that come in `mandatoryMaster` and `nonMandatoryMaster`, as lists of records. */
  readonly parentIDs: { readonly mandatory: string; readonly others: string };
  readonly bulk: Readonly<Record<'masters' | 'fields' | 'values', BulkNames>>;
  readonly values: {
    readonly id: string;
    readonly master: string;
    readonly name: string;
    /** Parents that go out, joined by ",". They come in `parentIDs`, as a list of records. */
    readonly parents: string;
    readonly parentID: string;
    /** A parent master's values. */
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
