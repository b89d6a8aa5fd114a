import { type DayRange, setDateFormatter } from './day-ranges';
import { type FieldEntry, type ReportField, textOf } from './report-fields';

/** What somebody has put into a field: a text, two ends, or the ids that he has ticked. */
export type Answer = string | DayRange | ReadonlySet<string>;

/** By the fields' names. A field without an answer isn't in use. */
export type Answers = ReadonlyMap<string, Answer>;

/** A date range has its `formatted` text, a text range its two keys, and ticks are true by id. */
export type FormGroup = Readonly<Record<string, string | boolean>>;

/** What a filter form says, by the fields' names. */
export type FormValue = Readonly<
  Record<string, string | FormGroup | readonly { readonly value: string }[] | null | undefined>
>;

const lists: readonly ReportField['type'][] = ['treeview', 'inputlist', 'multiselect'];

export function isList({ type }: ReportField): boolean {
  return lists.includes(type);
}

export function ticksOf(answers: Answers, name: string): ReadonlySet<string> {
  const answer = answers.get(name);
  return answer instanceof Set ? (answer as ReadonlySet<string>) : new Set();
}

/**
 * The entries on offer in each list: those that belong to what is ticked in the lists that narrow
 * it. Ticks that aren't on offer themselves narrow nothing.
 */
export function offeredEntries(
  fields: readonly ReportField[],
  answers: Answers,
): ReadonlyMap<string, readonly FieldEntry[]> {
  const found = new Map<string, readonly FieldEntry[]>();
  const offer = (field: ReportField, below: readonly ReportField[]): readonly FieldEntry[] => {
    const known = found.get(field.name);
    if (known) return known;
    let entries = field.data;
    for (const above of fields) {
      if (above.narrows?.field !== field.name || below.includes(above)) continue;
      const { member } = above.narrows;
      const ticked = ticksOf(answers, above.name);
      const owners = new Set(
        ticked.size
          ? offer(above, [...below, field])
              .map(({ id }) => id)
              .filter((id) => ticked.has(id))
          : [],
      );
      if (!owners.size) continue;
      entries = entries.filter(({ record }) => {
        const owner = textOf(record?.[member]);
        return !owner || owners.has(owner);
      });
    }
    found.set(field.name, entries);
    return entries;
  };
  for (const field of fields) if (isList(field)) offer(field, []);
  return found;
}

/** The form's value: a list says only those of its ticks that are on offer. */
export function createFormControl(
  fields: readonly ReportField[],
  answers: Answers,
  offered: ReadonlyMap<string, readonly FieldEntry[]>,
): FormValue {
  return Object.fromEntries(
    fields.map((field) => {
      const { name, type, value = '', data } = field;
      const answer = answers.get(name) ?? value;
      const range = typeof answer === 'object' && 'from' in answer ? answer : { from: '', to: '' };
      if (type === 'datepicker')
        return [name, { formatted: setDateFormatter(range.from, range.to) }];
      if (type === 'text-range') {
        const [from, to] = data;
        return [
          name,
          Object.fromEntries([
            [from?.id, range.from],
            [to?.id, range.to],
          ]),
        ];
      }
      const ticked = ticksOf(answers, name);
      if (type === 'tag-chips') return [name, [...ticked].map((tag) => ({ value: tag }))];
      if (!isList(field)) {
        const text = typeof answer === 'string' ? answer.trim() : '';
        const isOffered = type === 'text' || data.some(({ id }) => id === text);
        return [name, isOffered ? text : value];
      }
      const ids = (offered.get(name) ?? []).map(({ id }) => id).filter((id) => ticked.has(id));
      const isGroup = type !== 'multiselect';
      return [
        name,
        isGroup
          ? Object.fromEntries(ids.map((id) => [id, true]))
          : ids.map((id) => ({ value: id })),
      ];
    }),
  );
}
