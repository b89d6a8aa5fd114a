import {
  type FormBuilder,
  type FormControl,
  type FormGroup,
  type ValidatorFn,
  Validators,
} from '@angular/forms';
import type { CalcTopic, FlatDataRecord } from '#protocol/fittings/records';

/** A combination with its article: values by column. Missing ones are "". */
export type FlatDataRow = Readonly<Record<string, string>>;

export interface FlatDataSet {
  readonly data: readonly FlatDataRow[];
  readonly calCode: string;
}

export interface OptionItem {
  readonly text: string;
  /** The value as it first stands in the data. */
  readonly value: string;
  readonly checked: boolean;
  /** The order of heights, which isn't that of their texts. */
  readonly sequence?: number;
}

export interface FieldFilter {
  readonly Field: string;
  readonly Values: string | readonly string[];
}

/** The columns by which equal articles are put together. */
interface MergeSpec {
  readonly key: string;
  readonly updateKeyValue: string;
  readonly childQty: string;
}

/** An entry of the breadcrumb trail to a topic. */
export interface BreadcrumbEntry {
  readonly label: string;
  readonly ID: number;
}

/** A click in the breadcrumb trail: on a topic, or on the way back, with the id -1. */
export interface BreadcrumbClick {
  readonly id: number;
  readonly name: string;
  /** The number of entries in the trail. */
  readonly length: number;
  readonly bredcrumData: readonly BreadcrumbEntry[];
}

/** Which topics are wanted: those whose field, named by `parentID`, has this id. */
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

/** The code of a topic or calculator: its name without blanks, in capitals. */
export const codeOf = (name = '') => withoutBlanks(name).toUpperCase();
const withoutBlanks = (text: string) => text.replace(/\s/g, '');
const comparable = (text: string) => text.replace(/\s/g, '/').toUpperCase();

/** Functions for the data of calculators and their tree of topics. */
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

  /** The choices in each column. Numbers are sorted as texts. */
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

  /** The rows that pass all filters. Those of tall units have lists of exact values. */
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

  /** Puts the rows of an article together, with the sum of its quantities and all descriptions. */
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

  /** Adds "kg" to filters for weights, if the calculator's data have it. */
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

  /**
   * The trail from the top to a topic. It begins where a topic above is missing, or would come
   * again.
   */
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

  /** The filter for a topic, or for those directly below it; 0 stands for the top. */
  static setOjectParam(data: readonly CalcTopic[], topicID: number, isParent = false): TopicFilter {
    return { data, isSequence: true, topicID, parentID: isParent ? 'parentID' : 'topicID' };
  }

  static filterData({ data, isSequence, parentID: field, topicID }: TopicFilter): CalcTopic[] {
    const found = data.filter((topic) => (Number(topic[field]) || 0) === topicID);
    if (!isSequence) return found;
    return found.sort((a, b) => Number(a.sequence ?? 0) - Number(b.sequence ?? 0));
  }

  /** The trail to the topic in an address, by its id or last word, and the topics below. */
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

  /** The topic to which a click leads, with the trail above it. Above the top its id is -1. */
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

  /** The calculator's full name for wish list and reports. */
  static createHierarchyTopic(trail: readonly BreadcrumbEntry[]): string {
    return trail.map(({ label }) => label).join(' > ');
  }

  /** Form controls for the columns, such as `nominalLength` for "NominalLength". */
  static createControl(
    columns: readonly string[],
    builder: FormBuilder,
  ): FormGroup<Record<string, FormControl<string | null>>> {
    const nameOf = (column: string) => column.charAt(0).toLowerCase() + column.slice(1);
    const control = () => builder.control<string | null>(null);
    return builder.group(Object.fromEntries(columns.map((one) => [nameOf(one), control()])));
  }

  /** Joins validators into one; null for none. */
  static bindValidations(
    validations: readonly { readonly validator: ValidatorFn }[],
  ): ValidatorFn | null {
    return Validators.compose(validations.map(({ validator }) => validator));
  }

  /** Scrolls to the calculator's results, unless the user is typing in a field. */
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

/** The choices in a column. Differences in blanks don't matter. */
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
