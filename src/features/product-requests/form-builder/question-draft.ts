import { isOn } from '#protocol/is-on';
import {
  type ControlType,
  type ControlTypeInfo,
  controlTypes,
  type FieldOption,
  type FieldSetting,
  type FormFieldRecord,
  type RequestFormSection,
} from '#protocol/product-requests/forms';
import type { Paged } from './question-pages';

export interface OptionDraft {
  /** Names its row on the page. */
  readonly key: string;
  /** Names the server's record that holds it, also before that has a code. */
  readonly record: string;
  /** The option's code; "" until it is saved. */
  readonly code: string;
  readonly text: string;
  readonly selected: string;
  /** The code of the section or question that it leads to. */
  readonly jumpsTo: string;
}

/** A question of the form that is being built. It is created at the server first. */
export interface QuestionDraft extends Paged {
  readonly code: string;
  readonly sectionCode: string;
  readonly type: ControlTypeInfo;
  readonly text: string;
  /** An explanation, which only the preview shows. */
  readonly info: string;
  readonly isInfoShown: boolean;
  readonly options: readonly OptionDraft[];
  readonly settings: readonly FieldSetting[];
  /** Its place in the section from which it was copied. */
  readonly copiedFrom?: number;
}

/** The content of a new question. */
export type QuestionContent = Pick<
  QuestionDraft,
  'copiedFrom' | 'info' | 'isInfoShown' | 'options' | 'text'
> & {
  readonly type: ControlTypeInfo;
  /** The type in the copied question; by default the type's name. */
  readonly fieldType?: string;
  /** Settings that are copied from another question. */
  readonly settings: readonly Partial<FieldSetting>[];
};

interface TypeLook {
  /** The class of the type's button, for tenants' stylesheets. */
  readonly className: string;
  readonly title: string;
}

const looks: Readonly<Record<ControlType, TypeLook>> = {
  typeShortText: { className: 'short_text', title: 'TYPE_SHORT_TEXT' },
  typeLongText: { className: 'long_text', title: 'TYPE_LONG_TEXT' },
  typeSingleSelection: { className: 'single_selection', title: 'TYPE_SINGLE_SELECTION' },
  typeMultiSelection: { className: 'multiple_selection', title: 'TYPE_MULTI_SELECTION' },
  typeYesNoOption: { className: 'yes_no', title: 'TYPE_YES_NO' },
  typePhoneNo: { className: 'phone_number', title: 'TYPE_PHONE' },
  typeEmail: { className: 'email_address', title: 'TYPE_EMAIL' },
  typeRatingScale: { className: 'rating_scale', title: 'TYPE_RATING' },
  ddlDropDown: { className: 'drop_down', title: 'TYPE_LIST' },
  typeDropdown: { className: 'drop_down', title: 'TYPE_DROP_DOWN' },
  typeFileUpload: { className: 'file_upload', title: 'TYPE_FILE' },
  typeCalender: { className: 'calendar', title: 'TYPE_DAY' },
  typeCalculator: { className: 'calculator', title: 'TYPE_CALCULATOR' },
  typeCurrency: { className: 'currency', title: 'TYPE_CURRENCY' },
  typeTabQuestion: { className: 'tabular_question', title: 'TYPE_TABLE' },
  typeDimension: { className: 'dimension', title: 'TYPE_DIMENSIONS' },
  typeComponent: { className: 'components', title: 'TYPE_COMPONENTS' },
};

/** The look of a type. Unknown ones show their names. */
export function lookOf({ ControlTypeName: name }: ControlTypeInfo): TypeLook {
  const known = controlTypes.find((one) => one === name);
  return known ? looks[known] : { className: '', title: name };
}

const withOptions = new Set([
  ...['typeSingleSelection', 'typeMultiSelection', 'ddlDropDown', 'typeDropdown'],
  ...['typeDimension', 'typeYesNoOption'],
]);

export const hasOptions = ({ ControlTypeName }: ControlTypeInfo) =>
  withOptions.has(ControlTypeName);

/** Whether its answers can lead to other questions. */
export const hasJumps = (type: ControlTypeInfo) =>
  hasOptions(type) && type.ControlTypeName !== 'typeDimension';

let last = 0;

export function newOption(text = '', { selected = '', jumpsTo = '' } = {}): OptionDraft {
  const key = `option-${++last}`;
  return { key, record: key, code: '', text, selected, jumpsTo };
}

export function newContent(type: ControlTypeInfo): QuestionContent {
  const isYesNo = type.ControlTypeName === 'typeYesNoOption';
  const options = isYesNo ? [newOption('Yes'), newOption('No')] : [newOption()];
  return { type, text: '', info: '', isInfoShown: false, options, settings: [] };
}

export function duplicateOf(question: QuestionDraft): QuestionContent {
  const { info, isInfoShown, options, settings, text, type } = question;
  const copies = options.map((one) => newOption(one.text, one));
  return { type, text, info, isInfoShown, options: copies, settings };
}

/** The content of a question in another form, for a copy. */
export function copyOf(field: Partial<FormFieldRecord>, copiedFrom: number): QuestionContent {
  const { ControlTypeCode = '', ControlTypeName = '' } = field.fieldControlTypeInfo ?? {};
  const options: readonly Partial<FieldOption>[] = field.OptionList ?? [];
  return {
    type: { ControlTypeCode, ControlTypeName },
    text: field.FormCreatorFieldName ?? '',
    info: '',
    isInfoShown: false,
    options: options.map(({ DefaultValue, LogicJumpType: jumpsTo, SelectedValue: selected }) =>
      newOption(DefaultValue, { selected, jumpsTo }),
    ),
    settings: field.Settings ?? [],
    fieldType: field.FormCreatorFieldType,
    copiedFrom,
  };
}

/** The settings of a new question, with the values of the copied question's. */
export function takeSettings(
  own: readonly Partial<FieldSetting>[],
  from: readonly Partial<FieldSetting>[],
): FieldSetting[] {
  return own.map((setting) => {
    const source = from.find(({ SettingName }) => SettingName === setting.SettingName) ?? setting;
    return {
      FieldSettingConfigCode: setting.FieldSettingConfigCode ?? '',
      FormCreatorFieldCode: setting.FormCreatorFieldCode ?? '',
      SettingCode: setting.SettingCode ?? '',
      SettingName: setting.SettingName ?? '',
      IsAllowed: isOn(setting.IsAllowed),
      IsChecked: isOn(source.IsChecked),
      SelectedValue: source.SelectedValue ?? '',
      DefaultValues: setting.DefaultValues ?? [],
    };
  });
}

/** The section as people will get it, for the preview. */
export function previewSection(
  FormSectionCode: string,
  FormSectionName: string,
  questions: readonly QuestionDraft[],
): RequestFormSection {
  return {
    FormCode: '',
    FormSectionCode,
    FormSectionName,
    Sequence: 0,
    Ref_Domain_ID: 0,
    objFormCreatorFieldInfoList: questions.map((question, i) => ({
      info: question.isInfoShown ? question.info : '',
      FormCreatorFieldCode: question.code,
      FormSectionCode,
      FormCreatorFieldName: question.text,
      FormCreatorFieldType: question.type.ControlTypeName,
      fieldControlTypeInfo: question.type,
      PageBreakIndex: question.page,
      Sequence: i + 1,
      Settings: question.settings,
      OptionList: hasOptions(question.type)
        ? question.options.map((option) => optionRecord(question.code, option))
        : [],
    })),
  };
}

export function optionRecord(question: string, option: OptionDraft): FieldOption {
  return {
    FieldDefaultValueCode: option.code,
    FormCreatorFieldCode: question,
    DefaultValue: option.text,
    SelectedValue: option.selected,
    LogicJumpType: option.jumpsTo,
  };
}
