import type { DomainSwitchRecord } from '#protocol/tenant-settings/domain-setting';
import type { OptionRow } from '#ui/option-rows/option-rows';

export const textTypes = ['Alphanumeric', 'Numeric', 'Alphabetic', 'Custom'] as const;
export type TextType = (typeof textTypes)[number];

/** The types of files, with the endings of their names. */
export const fileTypes: Readonly<Record<string, readonly string[]>> = {
  Icon: ['svg'],
  CSS: ['css'],
  Images: ['png', 'svg', 'jpg', 'jpeg'],
  Documents: ['pdf', 'docx', 'doc', 'xls', 'xlsx', 'ppt', 'pptx', 'html'],
  Zip_Package: ['zip', 'rar', 'sitx', 'gz'],
  Certificate: ['jpg', 'png', 'jpeg', 'pdf'],
  All: [],
};

export interface SwitchOption extends OptionRow {
  readonly isChecked: boolean;
}

/** The values of the form. */
export interface SwitchForm {
  readonly category: string;
  readonly fieldSequence: string;
  readonly switchName: string;
  /** The name of the control. */
  readonly switchType: string;
  readonly description: string;
  readonly textType: TextType;
  readonly instruction: string;
  readonly optionValues: readonly SwitchOption[];
  readonly fileLocation: string;
  readonly defaultValue: string;
  readonly yesNoValue: boolean;
  readonly isActive: boolean;
}

export const emptySwitch: SwitchForm = {
  category: '',
  fieldSequence: '',
  switchName: '',
  switchType: '',
  description: '',
  textType: 'Custom',
  instruction: '',
  optionValues: [],
  fileLocation: '',
  defaultValue: '',
  yesNoValue: false,
  isActive: false,
};

/** Whether the control has options. */
export function hasOptions(control: string): boolean {
  return ['ListView', 'Checkbox', 'DropDown', 'RadioButton'].includes(control);
}

const allowed: Readonly<Record<TextType, RegExp>> = {
  Alphabetic: /^[A-Za-z]*$/,
  Alphanumeric: /^[0-9A-z]*$/,
  Numeric: /^[0-9]*$/,
  Custom: /^/,
};

/** Whether a text has only characters that the setting allows. */
export function fitsText(text: string, textType: TextType): boolean {
  return allowed[textType].test(text);
}

/**
 * Whether a name can be an option. They are joined by "#", so only letters, digits and blanks are
 * allowed.
 */
export function fitsOption(name: string): boolean {
  return /^[A-Za-z0-9 ]*$/.test(name);
}

/** Whether a file has this type. In "plan.pdf.exe" both endings are checked. */
export function fitsFile(name: string, fileType: string): boolean {
  const endings = fileTypes[fileType] ?? [];
  const [, first = '', ...more] = name.split('.');
  return !endings.length || [first, more.at(-1) ?? first].every((one) => endings.includes(one));
}

export function defaultOf(form: SwitchForm): string {
  const { defaultValue, optionValues, switchType, yesNoValue } = form;
  if (switchType === 'Switch') return yesNoValue ? 'Yes' : 'No';
  const ticked = hasOptions(switchType) ? optionValues.filter(({ isChecked }) => isChecked) : [];
  return ticked.length ? ticked.map(({ text }) => text).join('#') : defaultValue;
}

export function switchRecord(form: SwitchForm): DomainSwitchRecord {
  const { switchType } = form;
  return {
    Ref_Category_ID: Number(form.category),
    Ref_Label_ID: 0,
    LabelName: form.switchName,
    Description: form.description,
    Sequence: Number(form.fieldSequence),
    ControlType: switchType,
    ControlsOptions: hasOptions(switchType)
      ? form.optionValues.map(({ text }) => text).join('#')
      : '',
    DefaultValue: defaultOf(form),
    TextType: form.textType,
    Instruction: form.instruction,
    FileLocation: switchType === 'File Upload' ? form.fileLocation : '',
    ActiveFlag: form.isActive,
  };
}
