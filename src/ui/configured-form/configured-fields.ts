import { computed, linkedSignal, type Signal } from '@angular/core';
import { applyEach, form, readonly, validate } from '@angular/forms/signals';
import {
  fits,
  RegistrationFormUtil,
  type UserFieldDefinition,
} from '#protocol/sign-in/registration-fields';
import type { Ends } from '../day-field/range-field';
import { showFirstFault } from '../form-row/first-fault';
import { type FieldValue, firstValue, isSecret, kindOf } from './field-kinds';

/** A form made of the fields that the tenant has configured. Fields keep their values while hidden. */
export function configuredFields(
  fields: Signal<readonly UserFieldDefinition[]>,
  {
    isAsked,
    isLocked,
    isRequired,
    stored = () => [],
    submit,
  }: {
    readonly isAsked: (field: UserFieldDefinition) => boolean;
    readonly isRequired: (field: UserFieldDefinition) => boolean;
    readonly isLocked: (field: UserFieldDefinition) => boolean;
    /** What the record holds that is to be changed. */
    readonly stored?: () => readonly FieldValue[];
    readonly submit: () => Promise<void>;
  },
) {
  const rules = computed(() => RegistrationFormUtil.createUserFieldForm(fields()) ?? {});
  /**
   * A range has its value among the ranges, all others theirs among the values. Ranges go by control
   * name: in a list, a field would be lost with the object that each change replaces.
   */
  const model = linkedSignal(() => {
    const known = fields().map((field) => firstValue(field, stored()));
    return {
      values: known.map(({ start }) => start),
      ranges: Object.fromEntries(
        fields().map(({ controlName }, i): [string, Ends] => [
          controlName,
          { from: known[i]?.start ?? '', to: known[i]?.end ?? '' },
        ]),
      ),
    };
  });
  const cleaned = (field: UserFieldDefinition, typed = '') =>
    isSecret(field) ? typed : typed.trim();
  const isRange = (field: UserFieldDefinition) => ['days', 'numbers'].includes(kindOf(field));
  const faultOf = (field: UserFieldDefinition | undefined, typed: string) => {
    if (!field || !isAsked(field)) return undefined;
    const value = cleaned(field, typed);
    const isMissing = isRequired(field) && !value;
    if (isMissing) return { kind: 'missing', message: 'FIELD_MISSING' };
    const { start, end } = firstValue(field, stored());
    const isStored = [start, end].includes(typed); // older than the rule, or written by other pages
    const isFit =
      isStored || kindOf(field).startsWith('day') || fits(value, rules()[field.controlName]);
    return isFit
      ? undefined
      : { kind: 'isError', message: field.validationMessage || 'FIELD_WRONG' };
  };
  const values = computed(() =>
    Object.fromEntries(
      fields().map((field, i) => {
        const typed = model().values[i] ?? '';
        const isStored = typed === firstValue(field, stored()).start;
        return [field.controlName, isStored ? typed : cleaned(field, typed)];
      }),
    ),
  );
  return {
    tree: form(
      model,
      (path) => {
        const lock = (field: UserFieldDefinition | undefined) =>
          field !== undefined && isLocked(field);
        const named = (name: string) => fields().find(({ controlName }) => controlName === name);
        applyEach(path.values, (value) => {
          validate(value, ({ index, value: typed }) => {
            const field = fields()[index()];
            return field && isRange(field) ? undefined : faultOf(field, typed());
          });
          readonly(value, { when: ({ index }) => lock(fields()[index()]) });
        });
        applyEach(path.ranges, (value) => {
          validate(value, ({ key, value: typed }) => {
            const field = named(key());
            const { from, to } = typed();
            return field && isRange(field)
              ? (faultOf(field, from) ?? faultOf(field, to))
              : undefined;
          });
          readonly(value, { when: ({ key }) => lock(named(key())) });
        });
      },
      { submission: { action: submit, onInvalid: showFirstFault } },
    ),
    /** The values by control name, without ranges. */
    values,
    /** All that was entered, by the fields' ids and in their order. */
    entries: computed(() =>
      fields().map((field): FieldValue => {
        const { from = '', to = '' } = model().ranges[field.controlName] ?? {};
        return isRange(field)
          ? { id: field.id, start: from, end: to }
          : { id: field.id, start: values()[field.controlName] ?? '', end: '' };
      }),
    ),
    /** The value of a field that has one, and a right one. */
    valid(name: string): string {
      const field = fields().find(({ controlName }) => controlName.toUpperCase() === name);
      const value = field ? (values()[field.controlName] ?? '') : '';
      return field && !faultOf(field, value) ? value : '';
    },
    clear(name: string): void {
      const at = fields().findIndex(({ controlName }) => controlName.toUpperCase() === name);
      model.update(({ values: old, ranges }) => ({
        values: old.map((one, i) => (i === at ? '' : one)),
        ranges,
      }));
    },
  };
}

export type ConfiguredFields = ReturnType<typeof configuredFields>;
