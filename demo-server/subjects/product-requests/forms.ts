/*
 * Describes how forms are stored and builds demo forms from short plans. `demoForm` works in two
 * passes: it first gives every section and question a code, then makes the records, since an
 * option may jump to something further on in the plan. `settingsOf` supplies the settings both
 * there and for questions added in the form builder, so both kinds have the same shape.
 */
import { newCode } from '#demo-server/subjects/product-requests/codes';
import {
  type ControlType,
  type ControlTypeInfo,
  controlTypes,
  type FieldSetting,
  type FormFieldRecord,
  type FormSectionRecord,
  settingNames,
} from '#protocol/product-requests/forms';

/**
 * Lifts `readonly` from the fields of the record itself, not from what is nested in them. An
 * option list, for example, can be replaced by a new array.
 */
type Changing<Record> = { -readonly [Field in keyof Record]: Record[Field] };

export interface StoredSection extends Changing<FormSectionRecord> {
  /**
   * The array can't be swapped for another, but questions can be added and removed.
   */
  readonly fields: Changing<FormFieldRecord>[];
}

export interface StoredForm {
  readonly FormCode: string;
  FormIdentifier: string;
  FormName: string;
  FormDescription: string;
  IsActive: boolean;
  readonly sections: StoredSection[];
}

/**
 * The code follows from the position, starting at CTL1, so reordering the control types changes
 * their codes.
 */
export const controlTypeRows: readonly ControlTypeInfo[] = controlTypes.map(
  (ControlTypeName, i) => ({ ControlTypeName, ControlTypeCode: `CTL${i + 1}` }),
);

const { mandatory, alphabetical, numerical, shortest, longest, ratingSize } = settingNames;
const textSettings = [mandatory, alphabetical, numerical, shortest, longest];

/** The names of the settings that questions of a type have. Other types can only be mandatory. */
const ownSettings: Partial<Record<ControlType, readonly string[]>> = {
  typeShortText: textSettings,
  typeLongText: textSettings,
  typeRatingScale: [mandatory, ratingSize],
  typeFileUpload: [mandatory, '.PDF', '.XLS', '.JPG'],
};

/** All settings of a type. Those in `values` are on, with their values. */
export function settingsOf(
  type: string,
  FormCreatorFieldCode: string,
  values: Readonly<Record<string, string>> = {},
): FieldSetting[] {
  // A type without an entry, including text that is no control type, gets just the mandatory
  // setting.
  const names = ownSettings[type as ControlType] ?? [mandatory];
  // A setting is on if its name is a key of `values`, even with empty text as its value.
  // `SettingCode` only counts within a question: a rating scale has SET1 and SET2, as other
  // questions do. A single setting is identified by its `FieldSettingConfigCode`.
  return names.map((SettingName, i) => ({
    FieldSettingConfigCode: newCode('FSC'),
    FormCreatorFieldCode,
    SettingCode: `SET${i + 1}`,
    SettingName,
    IsAllowed: true,
    IsChecked: SettingName in values,
    SelectedValue: values[SettingName] ?? '',
    DefaultValues: SettingName === ratingSize ? ['1', '3', '5'] : [''],
  }));
}

/**
 * Names must be unique in a plan, across sections and questions, because `demoForm` looks up codes
 * by name and a repeated name would overwrite the earlier code.
 */
export interface QuestionPlan {
  readonly name: string;
  readonly type: ControlType;
  readonly page?: number;
  readonly settings?: Readonly<Record<string, string>>;
  /**
   * The texts of the options, which are also the keys of `jumps`.
   */
  readonly options?: readonly string[];
  /** Where options lead: to a question or section by its name, or to a code that was deleted. */
  readonly jumps?: Readonly<Record<string, string>>;
}

export function demoForm(
  domainID: number,
  name: string,
  plan: Readonly<Record<string, readonly QuestionPlan[]>>,
): StoredForm {
  const FormCode = newCode('FRM');
  const codes = new Map<string, string>();
  for (const [section, questions] of Object.entries(plan)) {
    codes.set(section, newCode('SEC'));
    for (const question of questions) codes.set(question.name, newCode('FLD'));
  }
  // Text that is no name in the plan is returned unchanged. That keeps the code of a deleted
  // target as it is, and leaves the jump of an option without one empty.
  const codeOf = (text: string) => codes.get(text) ?? text;
  // Sections are numbered in the order in which the plan lists them. Names that look like whole
  // numbers would break this, since JavaScript puts such keys first.
  const sections = Object.entries(plan).map(([FormSectionName, questions], i): StoredSection => ({
    FormSectionCode: codeOf(FormSectionName),
    FormCode,
    FormSectionName,
    Sequence: i + 1,
    Ref_Domain_ID: domainID,
    fields: questions.map(({ jumps = {}, options = [], page = 0, settings, type, name }, at) => ({
      FormCreatorFieldCode: codeOf(name),
      FormSectionCode: codeOf(FormSectionName),
      FormCreatorFieldName: name,
      FormCreatorFieldType: type,
      fieldControlTypeInfo: controlTypeRows[controlTypes.indexOf(type)] as ControlTypeInfo,
      PageBreakIndex: page,
      Sequence: at + 1,
      Settings: settingsOf(type, codeOf(name), settings),
      OptionList: options.map((DefaultValue) => ({
        FieldDefaultValueCode: newCode('OPT'),
        FormCreatorFieldCode: codeOf(name),
        DefaultValue,
        SelectedValue: '',
        LogicJumpType: codeOf(jumps[DefaultValue] ?? ''),
      })),
    })),
  }));
  // The name "New product" would give NEW_PRODUCT.
  const FormIdentifier = name.toUpperCase().replaceAll(' ', '_');
  return {
    FormCode,
    FormIdentifier,
    FormName: name,
    FormDescription: name,
    IsActive: true,
    sections,
  };
}
