import type { UserFieldDefinition } from '#protocol/sign-in/registration-fields';
import { recordDay } from '#protocol/users/user-record';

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

/**
 * Whether a field is a password. A stored one is never shown, and each blank of a new one counts.
 */
export function isSecret({ fieldName, type }: UserFieldDefinition): boolean {
  return type === 'password' || /password/i.test(fieldName);
}

/** The value that a form begins with. */
export function firstValue(field: UserFieldDefinition, stored: readonly FieldValue[]): FieldValue {
  const { id } = field;
  const known = stored.find((one) => idText(one.id) === idText(id));
  if (!known || isSecret(field)) return { id, start: '', end: '' };
  const isDay = kindOf(field) === 'day' || kindOf(field) === 'days';
  return isDay
    ? { id, start: recordDay(known.start), end: recordDay(known.end) }
    : { ...known, id };
}
