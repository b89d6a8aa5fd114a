import { listOf } from '#protocol/list-of';
import type { ReportFilterRow } from '#protocol/reports/paths';

/** What one can choose from in a field. */
export interface FieldEntry {
  readonly id: string;
  readonly text: string;
  readonly parent?: string;
  /** The server's own record; it tells what the entry belongs to. */
  readonly record?: Readonly<Record<string, unknown>>;
}

/** A field of a filter form. */
export interface ReportField {
  readonly type:
    | 'text'
    | 'datepicker'
    | 'tag-chips'
    | 'dropdown'
    | 'switch-control'
    | 'text-range'
    | 'treeview'
    | 'inputlist'
    | 'multiselect';
  /** Its key in the form's value. */
  readonly name: string;
  readonly label: string;
  readonly placeholder?: string;
  /** What a drop-down or a switch begins with. */
  readonly value?: string;
  /** Of a range the keys of its two ends. */
  readonly data: readonly FieldEntry[];
  /** A note that stands beside the field. */
  readonly note?: string;
  /** The field whose entries its ticks narrow, by the member that both records have. */
  readonly narrows?: { readonly field: string; readonly member: string };
}

/** The filters of a report: for what people learn, and for their records of it. */
export interface ReportFilters {
  readonly learning: readonly ReportField[];
  readonly records: readonly ReportField[];
}

/** Where the entries of a list lie, and which members of theirs say what. */
export interface FieldList {
  readonly entries: readonly object[];
  readonly text: string;
  readonly id: string;
  /** Makes a tree of them. */
  readonly parent?: string;
  /** The key of the field whose entries have the same `id` member. */
  readonly narrows?: string;
  /** Whether there is no field when there are no entries. */
  readonly isLeftOut?: boolean;
}

export interface FieldOptions {
  /** What drop-downs begin with, by their names; "*" stands for all others. */
  readonly first?: Readonly<Record<string, string>>;
  /**
   * What becomes of lists that the table doesn't name: the row's own entries, of which requests
   * tell the label or the key, an empty list, or nothing.
   */
  readonly others?: 'label' | 'key' | 'empty' | 'none';
  /** What requests tell of a drop-down's choice; its label unless given. */
  readonly choices?: 'label' | 'key';
  /** The names of the ranges that are offered; all unless given. */
  readonly ranges?: readonly string[];
}

interface Item {
  readonly key?: unknown;
  readonly label?: unknown;
}

export const datePrefix = 'datepicker-#';
export const rangeSuffix = '-textrange';

/** The names of a field's values in requests. Ranges have two. */
export function requestNames({ data, name, type }: ReportField): readonly string[] {
  return type === 'text-range' ? data.map(({ id }) => id) : [name.replace(datePrefix, '')];
}

/** Adds a note to fields whose choice the request doesn't tell, so that it has no effect. */
export function noteUnused(
  fields: readonly ReportField[],
  unused: ReadonlySet<string>,
  note = 'FILTER_WITHOUT_EFFECT',
): readonly ReportField[] {
  return fields.map((field) =>
    requestNames(field).some((name) => unused.has(name)) ? { ...field, note } : field,
  );
}

/** The filter rows whose part stands in capitals: some reports know only these. */
export function inCapitals(rows: readonly ReportFilterRow[]): readonly ReportFilterRow[] {
  return rows.filter(({ FilterUseBy }) => FilterUseBy === FilterUseBy.toUpperCase());
}

/** The filter rows for people's records: named ones, without the lists for what they learn. */
export function recordRows(rows: readonly ReportFilterRow[]): readonly ReportFilterRow[] {
  const named = rowsFor('TRANSACTION', rows).filter(({ FilterName }) => FilterName);
  return withoutTypes(named, 'treeview', 'multiselect');
}

/** Not every report knows every kind of list. */
export function withoutTypes(
  rows: readonly ReportFilterRow[],
  ...types: readonly ReportField['type'][]
): ReportFilterRow[] {
  return rows.filter(({ FilterType }) => !types.includes(FilterType as ReportField['type']));
}

/** The rows of one part of the form, in the server's order. */
export function rowsFor(
  part: 'USER' | 'USERMASTER' | 'LI' | 'TRANSACTION',
  rows: readonly ReportFilterRow[],
): readonly ReportFilterRow[] {
  return rows.filter(({ FilterUseBy }) => FilterUseBy.toUpperCase() === part);
}

/**
 * The fields for a report's filter rows, in their order. `lists` holds what the server's lists are
 * made of, by the filter's name; names in capitals stand for those in any case.
 */
export function dynamicFieldsCreate(
  rows: readonly ReportFilterRow[],
  lists: Readonly<Record<string, FieldList>> = {},
  options: FieldOptions = {},
): ReportField[] {
  return rows.flatMap((row) => {
    const field = fieldOf(row, lists, options);
    return field ? [field] : [];
  });
}

function fieldOf(
  row: ReportFilterRow,
  lists: Readonly<Record<string, FieldList>>,
  { choices = 'label', first = { '*': 'All' }, others = 'label', ranges }: FieldOptions,
): ReportField | undefined {
  const { FilterKey: name, FilterType, Placeholder } = row;
  const label = row.FilterName || name;
  const type = FilterType as ReportField['type'];
  const base = { type, name, label, placeholder: Placeholder ?? '', data: [] };
  switch (type) {
    case 'text':
    case 'tag-chips':
      return base;
    case 'datepicker':
      return { ...base, name: datePrefix + name };
    case 'text-range': {
      const data = itemsOf(row, 'key', 'key');
      const isOffered = data.length === 2 && (ranges?.includes(label) ?? true);
      return isOffered ? { ...base, name: name + rangeSuffix, data } : undefined;
    }
    case 'switch-control': {
      const data = itemsOf(row, 'label', 'label');
      return { ...base, data, value: data[0]?.id ?? '' };
    }
    case 'dropdown': {
      const data = itemsOf(row, 'label', choices);
      const value = own(first, label) ?? first['*'] ?? '';
      const hasFirst = data.some(({ id }) => id === value);
      // A choice that nobody has made sends nothing, and looks like it.
      return { ...base, value, data: hasFirst ? data : [{ id: value, text: value }, ...data] };
    }
    case 'treeview':
    case 'inputlist':
    case 'multiselect': {
      const list = own(lists, label) ?? own(lists, label.toUpperCase());
      if (list?.isLeftOut && !list.entries.length) return undefined;
      if (list) return createObject(list, row);
      if (others === 'empty') return base;
      const data = others === 'none' ? [] : itemsOf(row, 'label', others);
      return data.length ? { ...base, data } : undefined;
    }
    default:
      return undefined;
  }
}

/** The server's names are those of filters only, and not of what every object has. */
function own<Value>(table: Readonly<Record<string, Value>>, name: string): Value | undefined {
  return Object.hasOwn(table, name) ? table[name] : undefined;
}

/** The field for a row whose entries are one of the server's lists. */
export function createObject(
  { entries, text, id, parent, narrows }: FieldList,
  { FilterKey: name, FilterName, FilterType, Placeholder }: ReportFilterRow,
): ReportField {
  const data = entries.map((entry): FieldEntry => {
    const record = entry as Readonly<Record<string, unknown>>;
    const above = parent === undefined ? '' : textOf(record[parent]);
    return {
      id: textOf(record[id]),
      text: textOf(record[text]),
      record,
      ...(above && above !== '0' && { parent: above }),
    };
  });
  return {
    type: FilterType as ReportField['type'],
    name,
    label: FilterName || name,
    placeholder: Placeholder ?? '',
    data,
    ...(narrows !== undefined && { narrows: { field: narrows, member: id } }),
  };
}

function itemsOf(row: ReportFilterRow, text: keyof Item, id: keyof Item): FieldEntry[] {
  const items: readonly Item[] = entriesIn(row.FilterValue);
  return items.map((item) => ({ id: textOf(item[id]), text: textOf(item[text]) }));
}

/** The entries of a list that is written as JSON; none where it can't be read. */
export function entriesIn(text: string | null | undefined): readonly object[] {
  try {
    const entries = text ? (JSON.parse(text) as readonly (object | null)[] | null) : [];
    return listOf(entries).filter((entry) => entry !== null);
  } catch {
    return [];
  }
}

/** What the server writes as a text or as a number; "" for all else. */
export function textOf(value: unknown): string {
  const isText =
    typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean';
  return isText ? String(value) : '';
}
