/** The ways to answer a question. */
export const controlTypes = [
  'typeShortText',
  'typeLongText',
  'typeSingleSelection',
  'typeMultiSelection',
  'typeYesNoOption',
  'typePhoneNo',
  'typeEmail',
  'typeRatingScale',
  'ddlDropDown',
  'typeDropdown',
  'typeFileUpload',
  'typeCalender',
  'typeCalculator',
  'typeCurrency',
  'typeTabQuestion',
  'typeDimension',
  'typeComponent',
] as const;

export type ControlType = (typeof controlTypes)[number];

export interface ControlTypeInfo {
  readonly ControlTypeName: string;
  readonly ControlTypeCode: string;
}

/** An option of a question. */
export interface FieldOption {
  readonly FieldDefaultValueCode: string;
  readonly FormCreatorFieldCode: string;
  /** Its text. */
  readonly DefaultValue: string;
  readonly SelectedValue: string;
  /** The code of the section or question to which this option leads; "" for the next one. */
  readonly LogicJumpType: string;
}

/**
 * The names of questions' settings. Those for files are named like ".PDF", and hold the smallest
 * and the largest size in megabytes, as "1-5".
 */
export const settingNames = {
  mandatory: 'Mandatory',
  alphabetical: 'Alphabetical',
  numerical: 'Numerical',
  shortest: 'Minimum Length',
  longest: 'Maximum Length',
  /** How many steps a rating has. */
  ratingSize: 'Rating Scale',
} as const;

export interface FieldSetting {
  readonly FieldSettingConfigCode: string;
  readonly FormCreatorFieldCode: string;
  readonly SettingCode: string;
  readonly SettingName: string;
  readonly IsAllowed: boolean;
  /** Whether the setting is on. */
  readonly IsChecked: boolean;
  readonly SelectedValue: string;
  readonly DefaultValues: readonly string[];
}

/** The answer to one question of a form. */
export interface FieldValueRecord {
  readonly EnquiryFieldDataCode: string;
  readonly FormCreatorFieldCode: string;
  readonly EnquiryFieldValue: string;
  readonly EnquiryFieldValue2: string;
  readonly EnquiryJsonData: string;
}

/** A question of a form. */
export interface FormFieldRecord {
  readonly FormCreatorFieldCode: string;
  readonly FormSectionCode: string;
  readonly FormCreatorFieldName: string;
  /** The control type's name. */
  readonly FormCreatorFieldType: string;
  readonly fieldControlTypeInfo: ControlTypeInfo;
  /** The number of its page. A new page begins where it changes. */
  readonly PageBreakIndex: number;
  /** Its place in the section, from 1. */
  readonly Sequence: number;
  readonly Settings: readonly FieldSetting[];
  readonly OptionList: readonly FieldOption[];
  /** The answer, in enquiries. */
  readonly objEnquiryFormFieldValueInfo?: FieldValueRecord;
}

export interface FormSectionRecord {
  readonly FormSectionCode: string;
  readonly FormCode: string;
  readonly FormSectionName: string;
  readonly Sequence: number;
  readonly Ref_Domain_ID: number | string;
}

export interface RequestFormSection extends FormSectionRecord {
  readonly objFormCreatorFieldInfoList?: readonly FormFieldRecord[];
}

export interface RequestForm {
  readonly FormCode: string;
  readonly FormName: string;
  readonly objFormSectionInfoList?: readonly RequestFormSection[];
}
