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

/** The kinds of fields for answers. */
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
  /** An explanation; "" for none. */
  readonly info: string;
  readonly options: readonly { readonly text: string; readonly jumpsTo: string }[];
  /** The values of the question's settings that are on, by their names. */
  readonly settings: ReadonlyMap<string, string>;
}

/** A question from the server. Empty fields may be missing. */
export interface QuestionSource {
  /** An explanation, which only the form builder's preview has. */
  readonly info?: string;
  readonly FormCreatorFieldCode: string;
  readonly FormCreatorFieldName?: string;
  readonly fieldControlTypeInfo?: Partial<ControlTypeInfo>;
  readonly Settings?: readonly Partial<FieldSetting>[];
  readonly OptionList?: readonly Partial<FieldOption>[];
}

/**
 * Turns a question from the server into one for pages. Unknown types get a field for a short text.
 */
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
    // An option without a text would look like no answer.
    options: (OptionList ?? []).flatMap(({ DefaultValue, LogicJumpType = '' }) =>
      DefaultValue ? [{ text: DefaultValue, jumpsTo: LogicJumpType }] : [],
    ),
    settings,
  };
}

/**
 * The questions of each section, divided into slides. A new one begins where the page break's
 * number changes, whether that goes on or begins anew in the next section.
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
