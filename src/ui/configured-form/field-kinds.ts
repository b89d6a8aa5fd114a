import { dayText, yearFirst } from '#protocol/dates';
import type { UserFieldDefinition } from '#protocol/sign-in/registration-fields';

/** How a field is drawn. Texts, codes and single choices are all one text. */
export type FieldKind = 'text' | 'day' | 'days' | 'numbers';

const kinds: Readonly<Record<string, FieldKind>> = {
  DATE: 'day',
  'DATE RANGE': 'days',
  'NUMBER RANGE': 'numbers',
};

export function kindOf({ type }: Pick<UserFieldDefinition, 'type'>): FieldKind {
  return kinds[type.trim().toUpperCase()] ?? 'text';
}

/** What a record holds in a field. Forms have days as "2026-03-09". */
export interface FieldValue {
  /** The field's id. */
  readonly id: string | number;
  /** The value, or where a range begins. */
  readonly start: string;
  /** Where a range ends, else "". */
  readonly end: string;
}

/** Some servers write ids in letters of either case, others as numbers. */
const idText = (id: string | number) => String(id).toUpperCase();

/** The value that a form begins with. Secrets are never shown. */
export function firstValue(field: UserFieldDefinition, stored: readonly FieldValue[]): FieldValue {
  const { fieldName, id } = field;
  const known = stored.find((one) => idText(one.id) === idText(id));
  if (!known || /password/i.test(fieldName)) return { id, start: '', end: '' };
  const isDay = kindOf(field) === 'day' || kindOf(field) === 'days';
  return isDay ? { id, start: storedDay(known.start), end: storedDay(known.end) } : known;
}

/** The server has days with the year first, or with the month in letters. */
function storedDay(text: string): string {
  const day = yearFirst(text) ?? (/[a-z]{3}/i.test(text) ? new Date(text) : undefined);
  return day && !isNaN(day.getTime()) ? dayText(day) : '';
}
