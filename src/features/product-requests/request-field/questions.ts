import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import {
  type ControlType,
  type ControlTypeInfo,
  type FieldOption,
  type FieldSetting,
  type FormFieldRecord,
  type RequestFormSection,
  settingNames,
} from '#protocol/product-requests/forms';

/** How a question is drawn and answered. */
export type FieldKind =
  | 'text'
  | 'words'
  | 'one'
  | 'list'
  | 'several'
  | 'phone'
  | 'email'
  | 'rating'
  | 'file'
  | 'day'
  | 'number'
  | 'sizes';

const kinds: Readonly<Partial<Record<string, FieldKind>>> = {
  typeShortText: 'text',
  typeLongText: 'words',
  typeSingleSelection: 'one',
  typeMultiSelection: 'several',
  typeYesNoOption: 'one',
  typePhoneNo: 'phone',
  typeEmail: 'email',
  typeRatingScale: 'rating',
  ddlDropDown: 'list',
  typeDropdown: 'list',
  typeFileUpload: 'file',
  typeCalender: 'day',
  typeCalculator: 'number',
  typeCurrency: 'number',
  typeTabQuestion: 'words',
  typeDimension: 'sizes',
  typeComponent: 'words',
} satisfies Record<ControlType, FieldKind>;

/** A question of a request's form, as people answer it. */
export interface Question {
  readonly code: string;
  readonly text: string;
  readonly kind: FieldKind;
  readonly isMandatory: boolean;
  /** What explains it; "" for nothing. */
  readonly info: string;
  readonly options: readonly { readonly text: string; readonly jumpsTo: string }[];
  /** What its ticked settings say, by their names. */
  readonly settings: ReadonlyMap<string, string>;
}

/** What is empty may be missing. */
export interface QuestionSource {
  /** What explains the question; the form's preview alone knows that. */
  readonly info?: string;
  readonly FormCreatorFieldCode: string;
  readonly FormCreatorFieldName?: string;
  readonly fieldControlTypeInfo?: Partial<ControlTypeInfo>;
  readonly Settings?: readonly Partial<FieldSetting>[];
  readonly OptionList?: readonly Partial<FieldOption>[];
}

/** Unknown types take a short text. */
export function readQuestion(field: QuestionSource): Question {
  const { fieldControlTypeInfo, FormCreatorFieldName: text = '', OptionList, Settings } = field;
  const ticked = (Settings ?? []).filter(({ IsChecked }) => isOn(IsChecked));
  const settings = new Map(
    ticked.map(({ SelectedValue = '', SettingName = '' }) => [SettingName, SelectedValue]),
  );
  return {
    code: field.FormCreatorFieldCode,
    text,
    kind: kinds[fieldControlTypeInfo?.ControlTypeName ?? ''] ?? 'text',
    isMandatory: settings.has(settingNames.mandatory),
    info: field.info ?? '',
    // One without a text can't be told from no answer.
    options: (OptionList ?? []).flatMap(({ DefaultValue, LogicJumpType = '' }) =>
      DefaultValue ? [{ text: DefaultValue, jumpsTo: LogicJumpType }] : [],
    ),
    settings,
  };
}

/**
 * The pages of each section. One ends where the break index changes, whether the indexes run on
 * across sections or begin anew.
 */
export function splitIntoSlides(sections: readonly RequestFormSection[]): FormFieldRecord[][][] {
  let index = 0;
  return sections.map(({ objFormCreatorFieldInfoList: fields = [] }) => {
    const slides: FormFieldRecord[][] = [];
    for (const field of fields) {
      const own = numberOf(field.PageBreakIndex);
      const open = slides.at(-1);
      if (open && own === index) open.push(field);
      else slides.push([field]);
      index = own;
    }
    if (slides.length) index++;
    return slides;
  });
}
