import type { CalcTopic, FlatDataRecord } from '#protocol/fittings/records';

/** One combination with the article that it needs, by column; what it lacks is empty. */
export type FlatDataRow = Readonly<Record<string, string>>;

export interface FlatDataSet {
  readonly data: readonly FlatDataRow[];
  readonly calCode: string;
}

export interface OptionItem {
  readonly text: string;
  /** Where it was first met. */
  readonly value: string;
  readonly checked: boolean;
  /** Of heights, which have an order of their own. */
  readonly sequence?: number;
}

export interface FieldFilter {
  readonly Field: string;
  readonly Values: string | readonly string[];
}

/** The columns by which equal articles become one row. */
interface MergeSpec {
  readonly key: string;
  readonly updateKeyValue: string;
  readonly childQty: string;
}

/** An entry of the trail that leads to a topic. */
export interface BreadcrumbEntry {
  readonly label: string;
  readonly ID: number;
}

const childArticles: MergeSpec = {
  key: 'ChildArticleNo',
  updateKeyValue: 'ChildArticleDescription',
  childQty: 'ChildQty',
};
const heights = ['m', 'c', 'f', 'd'];

/** The name without blanks, in capitals: by it topics and calculators are told apart. */
export const codeOf = (name: string) => withoutBlanks(name).toUpperCase();
const withoutBlanks = (text: string) => text.replace(/\s/g, '');
const comparable = (text: string) => text.replace(/\s/g, '/').toUpperCase();

/** What all calculators do with their data and with the tree of topics. */
export class BomCalHelper {
  static getFlatData(records: readonly FlatDataRecord[] = []): FlatDataSet[] {
    return records.map((record) => {
      const inputs = (record.InputMaster ?? '').split('~|').map(withoutBlanks);
      const outputs = (record.OutputMaster ?? '').split('~|').map(withoutBlanks);
      const groups = (record.OutputData ?? '').split('*~');
      const isFolvar = record.CalCode.toUpperCase() === 'FOLVAR';
      const data = (record.InputData ?? '').split(',').map((packed, at) => {
        const row: Record<string, string> = {};
        fill(row, inputs, packed);
        fill(row, outputs, groups[at] ?? '');
        if (isFolvar) row['SUB-ChildArticleNo'] = '-';
        return row;
      });
      return { data, calCode: withoutBlanks(record.CalCode) };
    });
  }

  /** What one can choose in each column. Numbers stand in the order of their texts. */
  static getUniqueArrayData(
    rows: readonly FlatDataRow[],
    columns: readonly string[],
  ): Readonly<Record<string, OptionItem[]>> {
    return Object.fromEntries(
      columns.map((name) => {
        const column = withoutBlanks(name);
        if (rows.length > 0 && !rows.some((row) => column in row)) {
          throw new Error(`No row has the column "${column}"`);
        }
        return [column, optionsOf(rows, column)];
      }),
    );
  }

  /** The rows that every filter fits; tall units compare with lists of exact values. */
  static flexFilter(
    rows: readonly FlatDataRow[],
    filters: readonly FieldFilter[],
    calculator = '',
  ): FlatDataRow[] {
    const isExact = calculator === 'TALLUNITS';
    const tests = filters.map(({ Field, Values }) => {
      if (isExact) return (row: FlatDataRow) => [Values].flat().includes(row[Field] ?? '');
      const wanted = comparable(String(Values));
      return (row: FlatDataRow) => comparable(row[Field] ?? '') === wanted;
    });
    return rows.filter((row) => tests.every((fits) => fits(row)));
  }

  /** One row an article, with the sum of its quantities and all its descriptions. */
  static getDuplicateValueMerge(
    rows: readonly FlatDataRow[],
    { key, updateKeyValue, childQty } = childArticles,
  ): FlatDataRow[] {
    const counts = Map.groupBy(rows, (row) => row[key]);
    const merged = new Map<string | undefined, Record<string, string>>();
    for (const row of rows) {
      const [text = '', quantity = ''] = [row[updateKeyValue], row[childQty]];
      const known = merged.get(row[key]);
      if (!known) {
        const isRepeated = (counts.get(row[key])?.length ?? 0) > 1;
        const described = isRepeated ? { [updateKeyValue]: `${text}(${quantity})` } : {};
        merged.set(row[key], { ...row, ...described });
        continue;
      }
      const before = known[updateKeyValue] ?? '';
      if (!before.includes(text)) known[updateKeyValue] = `${before},${text}(${quantity})`;
      known[childQty] = String(Number(known[childQty]) + Number(quantity));
    }
    return [...merged.values()];
  }

  /** Weights carry their unit in the data of some calculators. */
  static appendKg(filters: readonly FieldFilter[], rows: readonly FlatDataRow[]): FieldFilter[] {
    const column = 'WeightCaryingCapacity';
    const hasUnit = (rows[0]?.[column] ?? '').toLowerCase().includes('kg');
    return filters.map(({ Field, Values }) =>
      hasUnit && Field === column
        ? { Field, Values: `${BomCalHelper.removeValueFromString(String(Values)).trim()} KG` }
        : { Field, Values },
    );
  }

  static removeValueFromString(text = ''): string {
    return text.toUpperCase().replaceAll('KG', '');
  }

  /** From the top down to the topic; it begins where a parent is missing or comes again. */
  static getHierarchyTopicData(topics: readonly CalcTopic[], id: number): BreadcrumbEntry[] {
    const trail: BreadcrumbEntry[] = [];
    let next = id;
    while (next !== 0 && !trail.some((entry) => entry.ID === next)) {
      const topic = topics.find(({ topicID }) => Number(topicID) === next);
      if (!topic) break;
      trail.unshift({ label: topic.name, ID: next });
      next = Number(topic.parentID) || 0;
    }
    return trail;
  }

  static getTopicID(topics: readonly CalcTopic[], path: string): number {
    return Number(topics.find((topic) => topic.path === path)?.topicID ?? 0);
  }

  /** The topics below this one, in their order; 0 stands for the top. */
  static filterData(topics: readonly CalcTopic[], parentID: number): CalcTopic[] {
    return topics
      .filter((topic) => (Number(topic.parentID) || 0) === parentID)
      .sort((a, b) => Number(a.sequence ?? 0) - Number(b.sequence ?? 0));
  }

  /** The calculator's full name, as the wish list and the reports know it. */
  static createHierarchyTopic(trail: readonly BreadcrumbEntry[]): string {
    return trail.map(({ label }) => label).join(' > ');
  }
}

function fill(row: Record<string, string>, names: readonly string[], packed: string): void {
  const values = packed.split('~|');
  for (const [at, name] of names.entries()) {
    const value = values[at];
    if (name && value !== undefined) row[name] = value.trim();
  }
}

/** The values that the column holds, each once however it is spaced. */
export function optionsOf(rows: readonly FlatDataRow[], column: string): OptionItem[] {
  const isHeight = column.toLowerCase() === 'height';
  const known = new Set<string>();
  const seen = new Set<string>();
  const options: OptionItem[] = [];
  for (const [at, row] of rows.entries()) {
    const text = row[column];
    if (!text || seen.has(text)) continue;
    seen.add(text);
    const compact = withoutBlanks(text);
    if (known.has(compact)) continue;
    known.add(compact);
    const place = heights.indexOf(text.toLowerCase()) + 1;
    const sequence = isHeight && { sequence: place || heights.length + 1 };
    options.push({ text, value: String(at), checked: false, ...sequence });
  }
  return options.sort(
    (a, b) => (a.sequence ?? 0) - (b.sequence ?? 0) || Number(a.text > b.text) || -1,
  );
}
