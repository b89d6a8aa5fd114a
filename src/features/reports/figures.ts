import type { Say } from '#core/say';
import { textOf } from '#data/reports/report-fields';

export interface Figure {
  /** As the server calls it. */
  readonly name: string;
  readonly value: number;
}

/** What a row of any shape tells: its first text names it, its numbers count. */
export interface FigureRow {
  readonly label: string;
  readonly figures: readonly Figure[];
  /** The rows that lie in it. */
  readonly below: readonly FigureRow[];
}

/** Ids and flags, such as "Ref_CourseID", "domainId", "TableFlag" and "isActive". */
const isForComputers = (name: string) =>
  /^(id|Id|ID)$|_(id|ID)s?$|[a-z_]I[dD]s?$|[Ff]lag$|FLAG$|^[Ii]s[A-Z_]/.test(name);

const isNumber = (value: unknown) => /^\s*-?\d+(\.\d+)?\s*%?\s*$/.test(textOf(value));

function readRow(row: object, name: string): FigureRow {
  const told = Object.entries(row as Readonly<Record<string, unknown>>).filter(
    ([member]) => !isForComputers(member),
  );
  const own = told.filter(([, value]) => typeof value !== 'boolean' && textOf(value).trim());
  const label = own.find(([, value]) => !isNumber(value))?.[1];
  return {
    label: label === undefined ? name : textOf(label),
    figures: own
      .filter(([, value]) => isNumber(value))
      .map(([member, value]) => ({ name: member, value: Number.parseFloat(textOf(value)) })),
    below: told.flatMap(([member, value]) => (isRow(value) ? readFigures(value, member) : [])),
  };
}

const isRow = (value: unknown): value is object => typeof value === 'object' && value !== null;

/** The rows of a list, or the one that an object is; what is empty stays out. */
export function readFigures(reply: unknown, name = ''): FigureRow[] {
  const rows: readonly unknown[] = Array.isArray(reply) ? reply : [reply];
  return rows
    .filter(isRow)
    .map((row) => readRow(row, name))
    .filter(({ below, figures }) => figures.length || below.length);
}

/** What people read for a figure's name: its text where there is one, else its words, "Total users". */
export function figureName(name: string, say: Say): string {
  const key = `Report-${name}`;
  const text = say(key);
  if (text !== key) return text;
  const words = name
    .replace(/([a-z\d])([A-Z])/g, '$1 $2')
    .replaceAll('_', ' ')
    .trim();
  const plain = words.replace(/(?<= )[A-Z](?=[a-z])/g, (letter) => letter.toLowerCase());
  return plain.charAt(0).toUpperCase() + plain.slice(1);
}
