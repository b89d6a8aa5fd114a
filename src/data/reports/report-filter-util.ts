import { isOn } from '#protocol/is-on';
import { listOf } from '#protocol/list-of';
import type {
  ReportSearchObject,
  ReportUser,
  ReportUserMaster,
  UserFilterField,
} from '#protocol/reports/paths';
import { checkTwoDateBetween, currentDate, setDateFormatter, setDateRange } from './day-ranges';
import { createFormControl, type FormGroup, type FormValue } from './filter-answers';
import {
  createObject,
  datePrefix,
  dynamicFieldsCreate,
  rangeSuffix,
  type ReportField,
  textOf,
} from './report-fields';
import { updateFormFieldControl } from './saved-answers';

/** What a report's filters chose, in words: by the fields' labels and the masters' names. */
export type FilterSummary = Readonly<Record<string, string>>;

/** A part of a report's request, with a member for each filter. */
export type FlatReportFilter = Readonly<Record<string, unknown>>;

/** A row of a report, by column. */
export type ReportRow = Readonly<Record<string, unknown>>;

type Entry = FormValue[string];

/** Lists of a user's records; each of them makes a row. */
const recordLists = ['courseIndividualReport', 'ReportIndividual'] as const;

/** The rules by which filter rows become a form, its value requests, and replies rows. */
export class ReportFilterUtil {
  static readonly dynamicFieldsCreate = dynamicFieldsCreate;
  static readonly createObject = createObject;
  static readonly createFormControl = createFormControl;
  static readonly updateFormFieldControl = updateFormFieldControl;
  static readonly setDateRange = setDateRange;
  static readonly setDateFormatter = setDateFormatter;
  static readonly currentDate = currentDate;
  static readonly checkTwoDateBetween = checkTwoDateBetween;

  /** The users that a form describes. Ticks in `extraKeys` have members of their own. */
  static createObjectForFiletr(
    value: FormValue,
    domainID = 0,
    ReportName = '',
    extraKeys: readonly string[] = [],
  ): Omit<ReportSearchObject, 'ReportType'> {
    const filled: [key: string, text: string][] = [];
    const masters: string[] = [];
    const extra: Record<string, string> = {};
    for (const [key, entry] of Object.entries(value)) {
      if (!isGroup(entry)) filled.push([key, joined(entry)]);
      else if (isDate(key)) filled.push([dateKey(key), dateText(entry, '#')]);
      else if (isRange(key)) filled.push(...Object.entries(rangeOf(entry)));
      else if (extraKeys.includes(key)) extra[key] = tickedIn(entry).join();
      else masters.push(...tickedIn(entry));
    }
    const used = filled.filter(([, text]) => text);
    return {
      MasterDataIDs: withWildcards(masters.join()),
      SearchBy: withWildcards(used.map(([key]) => key).join()),
      SearchValue: withWildcards(used.map(([, text]) => text).join('~#')),
      DomainID: String(domainID),
      ReportName: withWildcards(ReportName),
      ...Object.fromEntries(Object.entries(extra).map(([key, ids]) => [key, withWildcards(ids)])),
    };
  }

  /** The members of a request that the other filters make. */
  static transactionAndLiObjectData(value: FormValue = {}): FlatReportFilter {
    return flat(value, (group) => dateText(group, '~#'), joined);
  }

  /** The members of a request whose report wants dates and lists as the form has them. */
  static createObjectForFilter(value: FormValue = {}): FlatReportFilter {
    const filled = (entry: Entry) => (Array.isArray(entry) && !entry.length ? undefined : entry);
    return flat(value, ({ formatted }) => formatted, filled);
  }

  static getFormData(fields: readonly ReportField[], value: FormValue): FilterSummary {
    const rows = fields.flatMap(({ name, label, data }) => {
      const entry = value[name];
      if (isRange(name)) return [];
      if (!isGroup(entry)) return [[label, joined(entry)]];
      const ticked = data.filter(({ id }) => entry[id] === true).map(({ text }) => text);
      return [[label, isDate(name) ? String(entry['formatted']) : ticked.join()]];
    });
    return Object.fromEntries(rows) as FilterSummary;
  }

  /** What a saved filter keeps of a form. */
  static saveUserFilter(value: FormValue): UserFilterField[] {
    return Object.keys(value).flatMap((key) => this.createSaveFilterData(value, key));
  }

  /** What a saved filter keeps of one field: a row, or none for an empty one. */
  static createSaveFilterData(value: FormValue, key: string): UserFilterField[] {
    const [filedName, filedValue, isMasterData] = savedEntry(key, value[key]);
    const isEmpty = this.checkArray(filedValue) ? !filedValue.length : !filedValue;
    return isEmpty ? [] : [{ filedId: 0, filedName, filedValue, filedFlag: true, isMasterData }];
  }

  /**
   * A row for each record of each user, with the user's own columns before it. A preview has a row
   * for the user himself too. Masters are columns; `prefixMasters` marks them.
   */
  static createArrayObjectGridData(
    users: readonly ReportUser[] | null,
    mode = '',
    prefixMasters = false,
  ): ReportRow[] {
    return listOf(users).flatMap((user) => {
      const row = userRow(user, user.userMasters ?? [], prefixMasters ? '_#' : '');
      const records = recordLists.flatMap((list) => (user[list] ?? []) as readonly ReportRow[]);
      const own = mode.toLowerCase() === 'preview' ? [row] : [];
      // Spreading takes its time, and there may be thirty thousand rows.
      return [...own, ...records.map((record) => Object.assign({}, row, record))];
    });
  }

  static checkArray(value: unknown): value is readonly unknown[] {
    return Array.isArray(value);
  }

  static removeValueFromArray<Value>(list: readonly Value[], value: Value): Value[] {
    return list.filter((one) => one !== value);
  }

  /** What a cell says where the server has nothing. */
  static checkValue(value: unknown): unknown {
    return value === 'NA' || value === '' || value === null || value === undefined ? '-' : value;
  }
}

/** A user as a row: his name, what else a cell can say of him, and his masters. */
export function userRow(
  user: ReportUser,
  masters: readonly ReportUserMaster[] = [],
  prefix = '',
): ReportRow {
  const { Active } = user;
  const row: Record<string, unknown> = { UserName: fullName(user) };
  // Loops, since there may be ten thousand users.
  for (const name of Object.keys(user)) if (isCell(name, user[name])) row[name] = user[name];
  if (textOf(Active)) row['Active'] = isOn(Active) ? 'Yes' : 'No';
  for (const { MasterName, UserMaster } of masters) row[prefix + MasterName] = UserMaster;
  return row;
}

/** What a report calls a user. */
export function fullName(user: object): unknown {
  const { FirstName, LastName, UserName } = user as ReportUser;
  return `${textOf(FirstName)} ${textOf(LastName)}`.trim() || UserName;
}

/**
 * Whether a member of a user gets a cell. Lists of records don't, not even empty ones; other
 * members do, also if they are empty.
 */
function isCell(name: string, value: unknown): boolean {
  if (name === 'UserName' || name === 'userMasters') return false;
  return value === null ? !/Reports?$|^ReportIndividual$/.test(name) : typeof value !== 'object';
}

function flat(
  value: FormValue,
  dateOf: (group: FormGroup) => unknown,
  plain: (entry: Entry) => unknown,
): FlatReportFilter {
  const members = Object.entries(value).flatMap(([key, entry]): [string, unknown][] => {
    if (entry === null || entry === undefined) return [[key, null]];
    if (isGroup(entry)) {
      if (isDate(key)) return [[dateKey(key), dateOf(entry)]];
      return isRange(key) ? Object.entries(rangeOf(entry)) : [[key, tickedIn(entry).join()]];
    }
    if (isDate(key)) return [[dateKey(key), '']];
    const said = entry === '' ? undefined : plain(entry);
    return said === undefined ? [] : [[key, said]];
  });
  return Object.fromEntries(members);
}

function savedEntry(key: string, entry: Entry): [name: string, value: unknown, isMaster: boolean] {
  if (!isGroup(entry)) return [key, entry, false];
  if (isDate(key)) return [key, entry['formatted'], false];
  if (!isRange(key)) return [key, tickedIn(entry).join(), true];
  const bounds = Object.values(rangeOf(entry));
  return [key.slice(0, -rangeSuffix.length), bounds.every(Boolean) && bounds.join('-@'), false];
}

function isGroup(entry: Entry): entry is FormGroup {
  return typeof entry === 'object' && entry !== null && !Array.isArray(entry);
}

const isDate = (key: string) => key.startsWith(datePrefix);
const isRange = (key: string) => key.endsWith(rangeSuffix);
const dateKey = (key: string) => key.slice(datePrefix.length);

function dateText({ formatted = '' }: FormGroup, between: string): string {
  return String(formatted).replaceAll('-', between).replace(/\s/g, '');
}

/** The two ends of a range; both are "" if one is missing. */
function rangeOf(group: FormGroup): Record<string, string> {
  const isWhole = Object.values(group).every((end) => end !== '');
  return Object.fromEntries(
    Object.entries(group).map(([key, end]) => [key, isWhole ? String(end) : '']),
  );
}

function tickedIn(group: FormGroup): string[] {
  return Object.keys(group).filter((id) => group[id] === true);
}

/** A text as it is, and a list of chips or choices as one text. */
function joined(entry: Entry): string {
  const chips = Array.isArray(entry) ? (entry as readonly { value: string }[]) : undefined;
  return chips ? chips.map(({ value }) => value).join() : textOf(entry);
}

/** "*" is what people type, "%" what the server knows. */
function withWildcards(text: string): string {
  return text.replaceAll('*', '%');
}
