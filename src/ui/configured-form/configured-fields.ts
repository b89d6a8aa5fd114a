import { computed, linkedSignal, type Signal } from '@angular/core';
import { applyEach, form, readonly, validate } from '@angular/forms/signals';
import {
  fits,
  RegistrationFormUtil,
  type UserFieldDefinition,
} from '#protocol/sign-in/registration-fields';
import { showFirstFault } from '../form-row/first-fault';

/** A form made of the fields that the tenant has configured. Fields keep their values while hidden. */
export function configuredFields(
  fields: Signal<readonly UserFieldDefinition[]>,
  {
    isAsked,
    isLocked,
    isRequired,
    submit,
  }: {
    readonly isAsked: (field: UserFieldDefinition) => boolean;
    readonly isRequired: (field: UserFieldDefinition) => boolean;
    readonly isLocked: (field: UserFieldDefinition) => boolean;
    readonly submit: () => Promise<void>;
  },
) {
  const rules = computed(() => RegistrationFormUtil.createUserFieldForm(fields()) ?? {});
  const model = linkedSignal(() => ({ values: fields().map(() => '') }));
  const faultOf = (field: UserFieldDefinition | undefined, typed: string) => {
    if (!field || !isAsked(field)) return undefined;
    const value = typed.trim();
    const isMissing = isRequired(field) && !value;
    if (isMissing) return { kind: 'missing', message: 'FIELD_MISSING' };
    const isFit = fits(value, rules()[field.controlName]);
    return isFit ? undefined : { kind: 'form', message: 'FIELD_WRONG' };
  };
  const values = computed(() =>
    Object.fromEntries(
      fields().map(({ controlName }, i) => [controlName, model().values[i]?.trim() ?? '']),
    ),
  );
  return {
    tree: form(
      model,
      (path) => {
        applyEach(path.values, (value) => {
          validate(value, (context) => faultOf(fields()[context.index()], context.value()));
          readonly(value, {
            when: (context) => {
              const field = fields()[context.index()];
              return field !== undefined && isLocked(field);
            },
          });
        });
      },
      { submission: { action: submit, onInvalid: showFirstFault } },
    ),
    /** By control name. */
    values,
    /** The value of a field that has one, and a right one. */
    valid(name: string): string {
      const field = fields().find(({ controlName }) => controlName.toUpperCase() === name);
      const value = field ? (values()[field.controlName] ?? '') : '';
      return field && !faultOf(field, value) ? value : '';
    },
    clear(name: string): void {
      const at = fields().findIndex(({ controlName }) => controlName.toUpperCase() === name);
      model.update(({ values: old }) => ({ values: old.map((one, i) => (i === at ? '' : one)) }));
    },
  };
}

export type ConfiguredFields = ReturnType<typeof configuredFields>;
