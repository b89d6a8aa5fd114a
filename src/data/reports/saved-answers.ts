import type { UserFilter, UserFilterField } from '#protocol/reports/paths';
import { setDateRange } from './day-ranges';
import { type Answer, type Answers, isList } from './filter-answers';
import { datePrefix, rangeSuffix, type ReportField, textOf } from './report-fields';

/** A filter that nobody has saved yet. */
export const newFilter: UserFilter = {
  userFilterID: 0,
  domainID: 0,
  userFilterName: '',
  reportName: '',
  description: '',
  isDefault: true,
  active_Flag: true,
  response: '',
  userFilterFiled: [],
};

/** The member that holds ticks of masters without their names. */
export const allMasters = 'MasterDataIDs';
/** Says what the report is for, and filters nothing. */
const reportType = 'ReportType';

/**
 * What a saved filter puts into the fields on offer. It has an entry a field, or one for all: the
 * names joined by ",", the values by "~#".
 */
export function updateFormFieldControl(
  fields: readonly ReportField[],
  saved: readonly UserFilterField[],
): Answers {
  const texts = savedTexts(saved);
  return new Map(
    fields.flatMap((field): [string, Answer][] => {
      const [from, to] = field.data.map(({ id }) => texts.get(id));
      const bounds = field.type === 'text-range' && from && to ? `${from}-@${to}` : undefined;
      const text = texts.get(bareName(field.name)) ?? bounds;
      const answer = text ? answerOf(field, text) : undefined;
      return answer === undefined ? [] : [[field.name, answer]];
    }),
  );
}

/**
 * What a saved filter has ticked in the lists of the users' fields. It may keep them only among the
 * masters' values, so what is on offer tells whose they are.
 */
export function ticksAmongMasters(
  fields: readonly ReportField[],
  answers: Answers,
  saved: readonly UserFilterField[],
): Answers {
  const ids = savedMasterIDs([], saved);
  const lists = fields.filter((field) => isList(field) && !answers.has(field.name));
  return new Map(
    lists.flatMap(({ name, data }): [string, Answer][] => {
      const ticked = data.filter(({ id }) => ids.includes(id)).map(({ id }) => id);
      return ticked.length ? [[name, new Set(ticked)]] : [];
    }),
  );
}

/** What a saved filter asks for that these fields and masters can't: the names as it has them. */
export function unplacedNames(
  fields: readonly ReportField[],
  masters: readonly string[],
  answers: Answers,
  saved: readonly UserFilterField[],
): string[] {
  const placed = new Set([
    allMasters,
    reportType,
    ...masters,
    ...fields
      .filter(({ name }) => answers.has(name))
      .flatMap(({ data, name }) => [bareName(name), ...data.map(({ id }) => id)]),
  ]);
  const asked = [...savedTexts(saved)].filter(([, text]) => text && text.toLowerCase() !== 'all');
  return asked.map(([name]) => name).filter((name) => !placed.has(name));
}

/** The ids of the masters' values that a saved filter has ticked. */
export function savedMasterIDs(
  masters: readonly string[],
  saved: readonly UserFilterField[],
): string[] {
  const texts = savedTexts(saved);
  const lists = [allMasters, ...masters].map((name) => texts.get(name) ?? '');
  return [...new Set(lists.flatMap((ids) => ids.split(',')))].filter(Boolean);
}

function savedTexts(saved: readonly UserFilterField[]): ReadonlyMap<string, string> {
  return new Map(
    saved.flatMap(({ filedName, filedValue }): [string, string][] => {
      const text = [filedValue]
        .flat()
        .map((one) => textOf((one as { value?: unknown } | null)?.value ?? one))
        .join();
      const [names, values] = [filedName.split(','), text.split('~#')];
      return names.length > 1 && names.length === values.length
        ? names.map((name, i) => [bareName(name), values[i] ?? ''])
        : [[bareName(filedName), text]];
    }),
  );
}

function bareName(name: string): string {
  return name.replace(datePrefix, '').replace(rangeSuffix, '');
}

function answerOf(field: ReportField, text: string): Answer | undefined {
  const { type } = field;
  if (type === 'tag-chips') return new Set(typedText(text).split(','));
  if (isList(field)) return new Set(text.split(','));
  if (type === 'datepicker') return setDateRange(text) || undefined;
  if (type === 'text-range') {
    const [from, to] = text.split('-@');
    return from && to ? { from, to } : undefined;
  }
  return type === 'text' ? typedText(text) : text;
}

/** "%" is what the server knows, "*" what people type. */
function typedText(text: string): string {
  return text.replaceAll('%', '*');
}
