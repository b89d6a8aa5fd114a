/*
 * Lets administrators download the calculators' data as a workbook, upload a changed one and
 * import it. Files are kept in the tenant's memory under a URL path, while the caller gets that
 * path in Windows form. An import finds the file by it, checks the sheet and replaces the
 * calculator's record under a higher change number, by which phones get the new data. columnsOf
 * and linesOf undo what pack does.
 */
import { randomUUID } from 'node:crypto';
import { perTenant } from '#demo-server/memory';
import { readWorkbook } from '#demo-server/read-workbook';
import { type Line, pack } from '#demo-server/subjects/fittings/pack';
import { fittingsOf } from '#demo-server/subjects/fittings/store';
import { hostOf } from '#demo-server/tenants';
import { workbook, workbookType } from '#demo-server/workbook';
import type { Call, PageReply, PageRequest, Tenant } from '#demo-server/world';
import {
  type CalculatorCodeRow,
  latestDataMissing,
  type MasterDataImport,
} from '#protocol/fittings/admin';
import type { FlatDataRecord } from '#protocol/fittings/records';

/** Each calculator's group and code in the import, which differ from its name. */
const codes: Readonly<Record<string, readonly [group: string, code?: string]>> = {
  NORLINDRAWERS: ['DRAWERS', 'NORLIN DRAWERS'],
  VW: ['LIFT-UP '],
  VN: ['LIFT-UP '],
  'RQ-MINI': ['LIFT-UP '],
  TALLUNITS: ['CABINETS', 'TALL UNITS'],
  VELMORA: ['GLASS DOORS'],
};

const folder = '/CalculatorData/';
/** Milliseconds that an import takes. */
const working = 20_000;

/** Uploaded workbooks by path, and the time when the running import ends. */
const memoryOf = perTenant(() => ({ files: new Map<string, Uint8Array>(), busyUntil: 0 }));

type NamedCode = CalculatorCodeRow & Record<'MappingCalCode' | 'CalculatorCode', string>;

export function calculatorCodes(tenant: Tenant): NamedCode[] {
  return [...fittingsOf(tenant).flatData.keys()].map((name, i) => {
    // NORLINDRAWERS gives DRAWERS and NORLIN DRAWERS. VW has just a group, so its name serves as
    // the code, and a name without an entry, such as KMRVEX, falls under DRAWERS.
    const [MappingCalCode, CalculatorCode = name] = codes[name] ?? ['DRAWERS'];
    return { Ref_CalculatorCode_ID: i + 1, MappingCalCode, CalculatorCode };
  });
}

function keep({ origin, tenant }: Call, bytes: Uint8Array): string {
  const path = `${folder}${randomUUID()}.xlsx`;
  memoryOf(tenant).files.set(path, bytes);
  return `D:\\${hostOf(tenant, origin)}${path.replaceAll('/', '\\')}`;
}

export function takeWorkbook(call: Call): string {
  const { file } = call;
  // The workbook is read here just to check it; importData reads the kept bytes again. Failure is
  // the text false, not a boolean.
  return file && readWorkbook(file.bytes) ? keep(call, file.bytes) : 'false';
}

/** Replaces a calculator's data by its sheet, or by the only one. */
export function importData({ body, tenant }: Call): string {
  const { CalculatorName: code, FileLocation } = body as MasterDataImport;
  const memory = memoryOf(tenant);
  // Takes off the drive and the host. The search starts at 3, behind D:\, and so finds the
  // backslash after the host: D:\host\CalculatorData\a.xlsx becomes /CalculatorData/a.xlsx, the
  // key under which keep stored it.
  const path = FileLocation.slice(FileLocation.indexOf('\\', 3)).replaceAll('\\', '/');
  const file = memory.files.get(path);
  const calculators = fittingsOf(tenant);
  const known = calculators.flatData.get(code)?.record;
  if (!file) return '0|There is no such file.';
  if (!known) return `0|There is no calculator "${code}".`;
  const sheets = readWorkbook(file);
  // The sheet with the calculator's code wins. A sheet with another name is taken only if the
  // workbook has no second one.
  const rows = sheets?.get(code) ?? (sheets?.size === 1 ? [...sheets.values()][0] : undefined);
  if (!rows) return `0|No sheet is called "${code}".`;
  const [head = [], ...lines] = rows;
  const [inputs, outputs] = columnsOf(known);
  // The columns of the present record are required. Their order is free and further columns are
  // ignored, because pick finds values by their heading.
  const missing = [...inputs, ...outputs].filter((name) => !head.includes(name));
  if (missing.length) return `0|These columns are missing: ${missing.join(', ')}`;
  const pick = (row: readonly string[], names: readonly string[]) =>
    names.map((name) => row[head.indexOf(name)] ?? '');
  const record = pack(
    code,
    inputs,
    outputs,
    lines.filter((row) => row.some(Boolean)).map((row) => [pick(row, inputs), pick(row, outputs)]),
  );
  // The checks above return before this point, so a rejected import changes nothing. The number
  // must rise, or phones would take the new data for what they already have.
  calculators.lastChange += 1;
  calculators.flatData.set(code, { record, change: calculators.lastChange });
  memory.busyUntil = Date.now() + working;
  return `1|${code} has ${lines.length} new rows.`;
}

const columnsOf = ({ InputMaster = '', OutputMaster = '' }: FlatDataRecord) =>
  [InputMaster.split('~|'), OutputMaster.split('~|')] as const;

/**
 * Input row i belongs to output row i. Commas part the rows of inputs, so this relies on input
 * values without commas.
 */
function linesOf({ InputData = '', OutputData = '' }: FlatDataRecord): Line[] {
  const outputs = OutputData.split('*~');
  return InputData.split(',').map((row, i) => [row.split('~|'), outputs[i]?.split('~|') ?? []]);
}

/**
 * Makes a workbook of all calculators, a sheet for each, which can be changed and imported again.
 */
export function latestData(call: Call): string {
  const { query, tenant } = call;
  // For 20 seconds after an import, the tenant gets no workbook.
  if (Date.now() < memoryOf(tenant).busyUntil) return latestDataMissing;
  const wanted = query.get('calCode');
  const [first, ...others] = [...fittingsOf(tenant).flatData.values()]
    .filter(({ record }) => !wanted || record.CalCode === wanted)
    .map(({ record }) => {
      const [inputs, outputs] = columnsOf(record);
      // Short rows are filled up to the number of input columns, or their articles would slide to
      // the left. The Norlin line with three of six inputs gets three empty cells before
      // 300.99999.
      const rows = linesOf(record).map(([values, found]) => [
        ...inputs.map((_, i) => values[i] ?? ''),
        ...found,
      ]);
      return [record.CalCode, [[...inputs, ...outputs], ...rows]] as const;
    });
  return first ? keep(call, workbook(...first, ...others)) : latestDataMissing;
}

function fileAt({ tenant, url }: PageRequest): PageReply | undefined {
  const bytes = memoryOf(tenant).files.get(url.pathname);
  return bytes && { type: workbookType, bytes };
}

export const masterDataFiles = { [`GET ${folder}`]: fileAt };
