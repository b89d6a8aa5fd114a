/*
 * Adds and changes users from a sheet, and hands out the sheets to fill in. The asked definitions
 * give the columns of a template, and the same function names the columns when a row is read back.
 * Each row is checked in full and then passed to saveRecord, so a faulty row is left out while the
 * others go in. A template is made by one request and kept in a map per world until another
 * request fetches it by its path.
 */
import { perWorld } from '#demo-server/memory';
import { wrapPath } from '#demo-server/subjects/files/uploads';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import {
  type Definition,
  definitionsOf,
  type DefinitionValue,
  idsIn,
} from '#demo-server/subjects/users/definitions';
import { askedDefinitions, fieldRow } from '#demo-server/subjects/users/field-rows';
import { readSheet, type SheetRow } from '#demo-server/subjects/users/read-sheet';
import { saveRecord } from '#demo-server/subjects/users/user-editor';
import { valuesOf } from '#demo-server/subjects/users/user-values';
import type { Account, Call, Subject, Tenant } from '#demo-server/world';
import { workbook, workbookType } from '#demo-server/workbook';
import { UserImport } from '#protocol/users/paths';
import type { UserImportReply } from '#protocol/users/user-import';
import { dayEndText, type UserFieldMappingRow } from '#protocol/users/user-record';

const pages = [page('users/import', 'People', 'Import users')];
/**
 * Serves as the route of the downloads and as the start of each template's path, so the two have
 * to stay equal.
 */
const folder = '/Download/UserImport/';
/**
 * This column decides whom a row is about, and its text is also the field name under which
 * saveRecord looks for the address.
 */
const email = 'Email ID';

/** Templates that wait for their download, by path. */
const templatesOf = perWorld(() => new Map<string, Uint8Array>());

/** A sheet to try, with good rows and faulty ones. */
const sample = [
  ['Full Name', email, 'Mobile Number', 'Password', 'Region', 'Department', 'City', 'First day'],
  [
    'Edda Maas',
    'edda.maas@example.com',
    '0612345678',
    'Quay-2026',
    'North',
    'Yard',
    'Utrecht',
    '2026-03-09',
  ],
  ['Finn Rook', 'finn.rook@example.com', '0687654321', 'Quay-2026', 'South', 'Gate', 'Newport', ''],
  ['No Address', '', '0687654321', 'Quay-2026', 'South', 'Gate', '', ''],
  ['Lost Region', 'lost@example.com', '0687654321', 'Quay-2026', 'Atlantis', 'Gate', '', ''],
];

const isRange = ({ control }: Definition) => control.toLowerCase().endsWith('range');
/**
 * A range takes two columns: a field "Leave" gives "Leave from" and "Leave to".
 */
const columnsOf = (one: Definition) =>
  isRange(one) ? [`${one.name} from`, `${one.name} to`] : [one.name];

function makeTemplate({ tenant, world }: Call): string {
  const columns = askedDefinitions(definitionsOf(tenant)).flatMap(columnsOf);
  const templates = templatesOf(world);
  // Nothing is taken out of the map, so its size gives a new number each time: the first path is
  // /Download/UserImport/1/Users.xlsx. The key keeps its leading slash, because the download looks
  // it up by the URL's pathname; only wrapPath gets it without.
  const path = `${folder}${templates.size + 1}/Users.xlsx`;
  templates.set(path, workbook('Users', [columns]));
  return wrapPath(tenant, path.slice(1));
}

/** The value with a cell's name. If two have it, the one that belongs to the row's other values. */
function findValue(
  values: readonly DefinitionValue[],
  cell: string,
  { isByCode, chosen }: { isByCode: boolean; chosen: readonly string[] },
): DefinitionValue | undefined {
  const found = values.filter(({ id, name }) =>
    isByCode ? id === cell : name.toLowerCase() === cell.toLowerCase(),
  );
  // Parents matter only if several values are found. Of two cities with one name, under 9801 and
  // 9803, a row with 9803 chosen gets the second. If none or several fit, the result is undefined
  // rather than a guess.
  const fitting = found.filter(({ parents }) => parents.some((id) => chosen.includes(id)));
  const [first, ...others] = found.length > 1 ? fitting : found;
  return others.length ? undefined : first;
}

interface Options {
  /**
   * Cells of masters hold the ids of values instead of their names.
   */
  readonly isByCode: boolean;
  /**
   * An empty cell leaves a known user's value as it is instead of emptying it.
   */
  readonly isIncremental: boolean;
  readonly userType: string;
}

/** Imports a row. Returns the service's word, or why the row was left out. */
function takeRow(tenant: Tenant, row: SheetRow, options: Options): string {
  const { isByCode, isIncremental, userType } = options;
  const { definitions, values } = definitionsOf(tenant);
  const cell = (name: string) => row[name]?.trim() ?? '';
  const address = cell(email).toLowerCase();
  // The address is the key by which a row finds its user, so a row without one can't be placed.
  if (!/^\S+@\S+$/.test(address)) return `"${email}" is missing or no address`;
  const known = [...tenant.accounts, ...tenant.staff].find(
    ({ person }) => person.Email.toLowerCase() === address,
  );
  const fields: UserFieldMappingRow[] = [];
  const chosen: string[] = [];
  const before = new Map(
    (known ? valuesOf(tenant, known) : []).map((one) => [String(one.userFieldCode), one]),
  );
  // The order of definitions matters: chosen grows from one master to the next, so a country can
  // only help to tell states apart if it comes before them.
  for (const one of askedDefinitions({ definitions, values })) {
    const [start = '', end = ''] = columnsOf(one).map(cell);
    const isSecret = /password/i.test(one.name);
    // Only a known user has something that can stay. Passwords stay even in a full import, so an
    // empty cell never wipes one.
    const stays = !start && known && (isIncremental || isSecret);
    const old = before.get(one.id);
    // An empty cell of a compulsory field is accepted if the user's old value is to stay.
    if (!start && !stays && fieldRow(one, 0).IsCompulsory) return `"${one.name}" is missing`;
    if (one.isMaster) {
      const own = values.filter(({ master }) => master === one.id);
      // Values that stay are added too; they go into the saved record and help findValue with the
      // masters that follow.
      if (stays) chosen.push(...ownIDs(known, own));
      // A cell may hold several values, as in "North; South". Spaces around them and empty parts
      // are dropped.
      for (const name of start
        .split(';')
        .map((text) => text.trim())
        .filter(Boolean)) {
        const value = findValue(own, name, { isByCode, chosen });
        // An inactive value is refused like an unknown one. Leaving here, as with the other
        // reasons, happens before anything of the row is saved.
        if (!value?.isActive) return `"${name}" is no value of "${one.name}", or not the only one`;
        chosen.push(value.id);
      }
    } else if (stays && old) fields.push(old);
    else if (start) {
      // The 0 is only the fallback for the sequence, which isn't used here.
      const { Allow_Numeric: hasDigits, SpecialCharacters: pattern } = fieldRow(one, 0);
      // Mobile numbers may have their country's code, as those of everybody here do.
      const isRight = !pattern || new RegExp(pattern).test(start.replace(/^\+/, ''));
      const form = hasDigits ? 'may contain only digits and a leading "+"' : 'has another form';
      if (!isRight) return `"${one.name}" ${form}`;
      const isDay = one.control.startsWith('Date');
      const written = (text: string) => (isDay ? dayEndText(text) : text);
      // The start isn't empty at this point, so an empty text can only mean that dayEndText found
      // no day in it.
      if (!written(start)) return `"${one.name}" is no day such as 2026-03-09`;
      fields.push({
        userFieldCode: one.id,
        userFieldStartValue: written(start),
        userFieldEndValue: written(end),
        isEncrypted: fieldRow(one, 0).IsEncrypted,
      });
    }
  }
  // saveRecord empties fields of the form that are absent from the record. That is why old values
  // that stay were copied into the list above.
  return saveRecord(tenant, {
    ref_Domain_ID: tenant.domainID,
    ref_User_ID: known?.person.id ?? 0,
    isRegistrationDone: true,
    userActive: true,
    userAccessLevel: userType,
    authorityIDs: known?.authorityIDs.join() ?? '',
    userMasterDataIDs: chosen.join(),
    userFieldMapping: fields,
  });
}

/**
 * Narrows a user's values to those of one master. The ids are made texts first, since the
 * definitions hold theirs as texts.
 */
function ownIDs(known: Account | undefined, values: readonly DefinitionValue[]): string[] {
  const ids = (known?.person.UserMasters ?? []).map((one) => String(one.Ref_UserMasterData_ID));
  return ids.filter((id) => values.some((value) => value.id === id));
}

function take({ tenant, query, file }: Call): UserImportReply | string {
  const rows = readSheet(file);
  if (!rows) return 'Input file is not proper!!';
  const options = {
    isByCode: query.get('IsMasterDataCode') === 'true',
    isIncremental: query.get('IsIncrementalData') === 'true',
    userType: query.get('UserType') ?? 'User',
  };
  // Rows are saved one after another, so a second row with the same address finds the user whom
  // the first has just added and counts as modified.
  const words = rows.map((row) => takeRow(tenant, row, options));
  const count = (word: string) => words.filter((one) => one === word).length;
  // Each word other than the two of success is a reason. Rows are counted as in the sheet, where
  // the header is row 1: the first user, at index 0, is row 2.
  return {
    Added: count('USERADDED'),
    Modified: count('USERMODIFIED'),
    Refused: words.flatMap((Reason, i) =>
      idsIn('USERADDED,USERMODIFIED').includes(Reason) ? [] : [{ Row: i + 2, Reason }],
    ),
  };
}

/** The import of users from a sheet with a column for each field and master. */
export const userImport: Subject = {
  pages,
  administrators: {
    [`GET ${UserImport.downloadUserImportExcel}`]: onPages('view', pages, makeTemplate),
    [`POST ${UserImport.uploadUserImportExcel}`]: onPages('edit', pages, take),
  },
  beside: {
    [`GET ${folder}`]: ({ url, world }) => {
      const isSample = url.pathname === `${folder}Sample.xlsx`;
      // The sample is built anew for each request. A path that no template has gives undefined,
      // which is then the handler's answer.
      const bytes = isSample ? workbook('Users', sample) : templatesOf(world).get(url.pathname);
      return bytes && { type: workbookType, bytes };
    },
  },
};
