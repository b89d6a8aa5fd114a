import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import {
  type FeedbackSurveyModel,
  type FeedbackSurveyOption,
  type QuestionOptionRow,
  questionTypes,
  sliderShape,
  type SurveyQuestionRow,
} from '#protocol/surveys/form-builder';
import { knownAgain, overLatest, rowsOverLatest } from '#ui/edit-form/over-latest';
import type { OptionRow } from '#ui/option-rows/option-rows';
import { chosenOptions, usualColor, usualReport, usualShape } from './survey-record';

export interface DraftOption extends OptionRow, Omit<QuestionOptionRow, 'Name'> {}

/** A question as its form has it. */
export interface QuestionDraft {
  /** The question's id; 0 for a new one. */
  readonly id: number;
  readonly typeID: number;
  readonly html: string;
  readonly formID: number;
  readonly categoryID: number;
  readonly isNeeded: boolean;
  readonly reportIDs: readonly number[];
  /** The reports that were last chosen. They count if none is chosen now. */
  readonly lastReportIDs: readonly number[];
  readonly options: readonly DraftOption[];
  readonly columns: readonly DraftOption[];
  readonly otherComments: string;
  readonly shapeID: number;
  readonly color: string;
  /** The texts at the ends of a slider. */
  readonly start: string;
  readonly end: string;
  readonly startID: number;
  readonly endID: number;
  /** Fields of a stored question that the server wants back. */
  readonly stored: Partial<Pick<FeedbackSurveyModel, 'ColumnID' | 'QuestionOptionID'>>;
}

export const newOption: Omit<DraftOption, keyof OptionRow> = { ID: 0, minMax: 0, IncDec: 0 };
const noOptions: readonly DraftOption[] = [{ ...newOption, key: 0, text: '' }];

/** The values that depend on the shape of a rating, and are cleared when that changes. */
const newScale = {
  options: noOptions,
  color: usualColor,
  start: '',
  end: '',
  startID: 0,
  endID: 0,
};

/** A new question of a type. It keeps the shape of the one before. */
export function newQuestion(typeID = 0, shapeID = usualShape.ID): QuestionDraft {
  return {
    ...newScale,
    id: 0,
    typeID,
    html: '',
    formID: 0,
    categoryID: 0,
    isNeeded: false,
    reportIDs: [usualReport.ID],
    lastReportIDs: [usualReport.ID],
    columns: noOptions,
    otherComments: '',
    shapeID,
    stored: {},
  };
}

/** Changes the shape, and clears its texts and colour. */
export function withShape(draft: QuestionDraft, shapeID: number): QuestionDraft {
  return { ...draft, ...newScale, shapeID };
}

/** Changes the form, and clears the category, which belonged to the old one. */
export function withForm(draft: QuestionDraft, formID: number): QuestionDraft {
  return { ...draft, formID, categoryID: 0 };
}

export function withCategory(draft: QuestionDraft, categoryID: number): QuestionDraft {
  return { ...draft, categoryID, formID: categoryID ? draft.formID : 0 };
}

export function withReports(draft: QuestionDraft, reportIDs: readonly number[]): QuestionDraft {
  return { ...draft, reportIDs, lastReportIDs: reportIDs.length ? reportIDs : draft.lastReportIDs };
}

/**
 * The rows with their new places. The server wants these only when a row is added, so a removal
 * doesn't change them.
 */
export function renumber(rows: readonly DraftOption[]): DraftOption[] {
  return rows.map((row, minMax) => ({ ...row, minMax, IncDec: rows.length - 1 }));
}

function draftOptions(rows: readonly Partial<QuestionOptionRow>[] = []): readonly DraftOption[] {
  if (!rows.length) return noOptions;
  return rows.map(({ ID, IncDec, minMax, Name = '' }, key) => ({
    key,
    text: Name,
    ID: numberOf(ID),
    minMax: numberOf(minMax),
    IncDec: numberOf(IncDec),
  }));
}

/** The draft of a stored question. */
export function draftOf(row: SurveyQuestionRow): QuestionDraft {
  const [typeID, shapeID] = [numberOf(row.QuestionTypeID), numberOf(row.RatingShapeID)];
  const reportIDs = String(row.QReportType ?? '')
    .split(',')
    .map(Number)
    .filter(Boolean);
  const isSliding = isSlider({ shapeID, typeID });
  const [start, end] = isSliding ? (row.QuestionOptionRowData ?? []) : [];
  return {
    id: numberOf(row.QuestionID),
    typeID,
    html: row.QuestionName,
    formID: numberOf(row.DetailID),
    categoryID: numberOf(row.QuestionCategoryID),
    isNeeded: isOn(row.QCompulsory),
    reportIDs,
    lastReportIDs: reportIDs,
    options: isSliding ? noOptions : draftOptions(row.QuestionOptionRowData),
    columns: draftOptions(row.QuestionOptionColumnData),
    otherComments: row.OtherComments ?? '',
    shapeID,
    color: row.Color || usualColor,
    start: start?.Name ?? '',
    end: end?.Name ?? '',
    startID: numberOf(start?.ID),
    endID: numberOf(end?.ID),
    stored: {
      QuestionOptionID: row.QuestionOptionID ?? '',
      ...(typeID === questionTypes.matrix && { ColumnID: row.ColumnID ?? '' }),
    },
  };
}

/** What depends on the shape, and so comes from one person while two have different ones. */
const scaleParts = [
  'typeID',
  'shapeID',
  'options',
  'color',
  'start',
  'end',
  'startID',
  'endID',
] as const;

function optionsOverLatest(
  entered: readonly DraftOption[],
  opened: readonly DraftOption[],
  latest: readonly DraftOption[],
): readonly DraftOption[] {
  if (JSON.stringify(opened) === JSON.stringify(latest)) return entered;
  // Without their places, which all change when one is added.
  const [own = [], before = [], now = []] = [entered, opened, latest].map((rows) =>
    rows.map(({ ID, text }) => ({ ID, text })),
  );
  const known = new Set(before.map(({ ID }) => ID));
  const withIDs = knownAgain(
    own,
    now.filter(({ ID }) => !known.has(ID)),
    (option, one) => !option.ID && option.text === one.text,
    (option, { ID }) => ({ ...option, ID }),
  );
  const rows = rowsOverLatest(withIDs, before, now, ({ ID }) => ID);
  return renumber(rows.map((row, key) => ({ ...newOption, ...row, key })));
}

/** What a save sends of a question that colleagues may have changed since it was opened. */
export function questionOverLatest(
  entered: QuestionDraft,
  opened: QuestionDraft,
  latest: QuestionDraft,
): QuestionDraft {
  const isSameScale = entered.shapeID === latest.shapeID;
  const merged = overLatest(
    entered,
    opened,
    latest,
    ['formID', 'categoryID'],
    ['reportIDs', 'lastReportIDs'],
    isSameScale ? [] : scaleParts,
  );
  return {
    ...merged,
    ...(isSameScale && {
      options: optionsOverLatest(entered.options, opened.options, latest.options),
    }),
    columns: optionsOverLatest(entered.columns, opened.columns, latest.columns),
  };
}

export function isSlider({ shapeID, typeID }: Pick<QuestionDraft, 'shapeID' | 'typeID'>): boolean {
  return typeID === questionTypes.rating && shapeID === sliderShape;
}

/** The lists to which the question's ids belong. */
export interface OfferedOptions {
  readonly types: readonly FeedbackSurveyOption[];
  readonly forms: readonly FeedbackSurveyOption[];
  readonly categories: readonly FeedbackSurveyOption[];
  readonly shapes: readonly FeedbackSurveyOption[];
  readonly reports: readonly FeedbackSurveyOption[];
}

/** The fields of a question in the request. */
export function questionContent(
  draft: QuestionDraft,
  offered: OfferedOptions,
): Partial<FeedbackSurveyModel> {
  const { columns, end, endID, options, otherComments, start, startID, typeID } = draft;
  const isSliding = isSlider(draft);
  const shapes = chosenOptions(offered.shapes, [draft.shapeID]);
  const ends = [
    { ...newOption, ID: startID, text: start },
    { ...newOption, ID: endID, text: end },
  ];
  return {
    ...draft.stored,
    QuestionID: draft.id,
    QuestionName: draft.html,
    Compulsory: draft.isNeeded,
    Color: draft.color,
    SelectedQuestionType: chosenOptions(offered.types, [typeID]),
    SelectedFormName: chosenOptions(offered.forms, [draft.formID]),
    SelectedQuestionCategory: chosenOptions(offered.categories, [draft.categoryID]),
    SelectedRatingShape: shapes,
    checkField: chosenOptions(offered.reports, draft.reportIDs),
    SelectedReportType: chosenOptions(offered.reports, draft.lastReportIDs),
    QuestionOptionText: optionText(isSliding ? ends : options),
    RatingShape: isSliding ? JSON.stringify(shapes) : '',
    StartFrom: isSliding ? start : '',
    EndTo: isSliding ? end : '',
    StartFromID: isSliding ? startID : 0,
    EndToID: isSliding ? endID : 0,
    ...(typeID === questionTypes.matrix && {
      ColumnText: optionText(columns),
      OtherComments: otherComments || (draft.id ? '' : null), // a deleted comment is sent as ""
    }),
  };
}

function optionText(rows: readonly Omit<DraftOption, 'key'>[]): string {
  // Stored ones may be blank on purpose, as the middle of a scale, and answers refer to them.
  const named = rows.filter(({ ID, text }) => (ID ? text : text.trim()));
  return JSON.stringify(
    named.map(({ ID, IncDec, minMax, text }) => ({ ID, Name: text, minMax, IncDec })),
  );
}
