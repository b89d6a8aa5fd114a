import {
  type FormBuilder,
  type FormControl,
  type FormGroup,
  type ValidatorFn,
  Validators,
} from '@angular/forms';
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

/** A step on a trail: to one of its topics, or one level up with the id -1. */
export interface BreadcrumbClick {
  readonly id: number;
  readonly name: string;
  /** Of the trail, as it was shown. */
  readonly length: number;
  readonly bredcrumData: readonly BreadcrumbEntry[];
}

/** Which topics are wanted: those whose field of the name `parentID` holds the id. */
export interface TopicFilter {
  readonly data: readonly CalcTopic[];
  readonly isSequence: boolean;
  readonly topicID: number;
  readonly parentID: 'parentID' | 'topicID';
}

const childArticles: MergeSpec = {
  key: 'ChildArticleNo',
  updateKeyValue: 'ChildArticleDescription',
  childQty: 'ChildQty',
};
const heights = ['m', 'c', 'f', 'd'];

/** The name without blanks, in capitals: by it topics and calculators are told apart. */
export const codeOf = (name = '') => withoutBlanks(name).toUpperCase();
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
    return BomCalHelper.getDataBasisOnParentID(topics, id, []).reverse();
  }

  /** The trail with this topic and all above it, the nearest first. */
  static getDataBasisOnParentID(
    topics: readonly CalcTopic[],
    parentID: number,
    trail: readonly BreadcrumbEntry[],
  ): BreadcrumbEntry[] {
    const found = [...trail];
    let next = parentID;
    while (next !== 0 && !found.some((entry) => entry.ID === next)) {
      const topic = topics.find(({ topicID }) => Number(topicID) === next);
      if (!topic) break;
      found.push({ label: topic.name, ID: next });
      next = Number(topic.parentID) || 0;
    }
    return found;
  }

  static getTopicName(topics: readonly CalcTopic[], id: number): string {
    return topics.find(({ topicID }) => Number(topicID) === id)?.name ?? '';
  }

  static getTopicID(topics: readonly CalcTopic[], path: string): number {
    return Number(topics.find((topic) => topic.path === path)?.topicID ?? 0);
  }

  /** Asks for a topic itself, or for those below it; 0 stands for the top. */
  static setOjectParam(data: readonly CalcTopic[], topicID: number, isParent = false): TopicFilter {
    return { data, isSequence: true, topicID, parentID: isParent ? 'parentID' : 'topicID' };
  }

  static filterData({ data, isSequence, parentID: field, topicID }: TopicFilter): CalcTopic[] {
    const found = data.filter((topic) => (Number(topic[field]) || 0) === topicID);
    if (!isSequence) return found;
    return found.sort((a, b) => Number(a.sequence ?? 0) - Number(b.sequence ?? 0));
  }

  /** The trail to the topic that an address names, by its id or by its last word, and what lies below. */
  static checkTopicIDAndGetData(
    topics: readonly CalcTopic[],
    params: { readonly topicID?: number | string },
    word: string,
  ): { readonly data: readonly CalcTopic[]; readonly bredcrumData: readonly BreadcrumbEntry[] } {
    const id = params.topicID ? Number(params.topicID) || 0 : BomCalHelper.getTopicID(topics, word);
    return {
      data: BomCalHelper.filterData(BomCalHelper.setOjectParam(topics, id, true)),
      bredcrumData: BomCalHelper.getHierarchyTopicData(topics, id),
    };
  }

  /** Where a step on the trail leads, and the trail above that; the id stays -1 above the top. */
  static breadcrumb(click: BreadcrumbClick): BreadcrumbClick {
    const { bredcrumData: trail, id } = click;
    if (id !== -1) {
      const at = trail.findIndex((entry) => entry.ID === id);
      return { ...click, bredcrumData: trail.slice(0, Math.max(at, 0)) };
    }
    const above = trail.at(-2);
    const place = above && { id: above.ID, name: above.label };
    return { ...click, ...place, bredcrumData: trail.slice(0, -2) };
  }

  /** The calculator's full name, as the wish list and the reports know it. */
  static createHierarchyTopic(trail: readonly BreadcrumbEntry[]): string {
    return trail.map(({ label }) => label).join(' > ');
  }

  /** A control for each column, such as `nominalLength` for "NominalLength". */
  static createControl(
    columns: readonly string[],
    builder: FormBuilder,
  ): FormGroup<Record<string, FormControl<string | null>>> {
    const nameOf = (column: string) => column.charAt(0).toLowerCase() + column.slice(1);
    const control = () => builder.control<string | null>(null);
    return builder.group(Object.fromEntries(columns.map((one) => [nameOf(one), control()])));
  }

  /** All of them in one; null without any. */
  static bindValidations(
    validations: readonly { readonly validator: ValidatorFn }[],
  ): ValidatorFn | null {
    return Validators.compose(validations.map(({ validator }) => validator));
  }

  /** Brings what a calculator has found into view; the field that somebody types in stays there. */
  static scroller(): void {
    const field = document.activeElement;
    document.getElementById('bom_Scroller')?.scrollIntoView({ block: 'nearest' });
    if (field?.matches('input')) field.scrollIntoView({ block: 'nearest' });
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
