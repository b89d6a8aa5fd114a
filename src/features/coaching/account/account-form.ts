/*
 * Builds the state behind the sign-in and registration forms from the tenant's configuration. The
 * configured rows are loaded with their choices and turned into field descriptors, and the form is
 * created over these. At sign-in the fields fall into two groups by isDuplicateAllowed; the values
 * and the last field typed in decide which group applies, and the other is switched off. It must
 * be called where Angular can inject, since it listens on the host element.
 */
import { computed, ElementRef, inject, signal } from '@angular/core';
import { from, switchMap } from 'rxjs';
import { ask } from '#core/asked-for';
import type { PageVisit } from '#core/open-page';
import type { FilledField } from '#protocol/coaching/sign-in';
import type { CoachingAuthenticationService } from './coaching-authentication.service';
import {
  countryCode,
  createFormGroup,
  type FormFieldDescriptor,
  inSignInOrder,
  isComplete,
  normalizeFieldName,
  signInGroup,
  toFormFields,
} from './dynamic-form-helpers';

/**
 * Keeps only the digits, so '+49' gives '49' and null gives an empty text.
 */
const digits = (text: string | null) => (text ?? '').replace(/\D/g, '');

/**
 * A form with the fields that the tenant has configured for the sign-in, or for the registration.
 */
export function accountForm(
  page: PageVisit,
  service: CoachingAuthenticationService,
  type: 'Login' | 'REGISTRATION',
  submit: () => Promise<void>,
) {
  const domainID = page.visitor.domainID;
  const rows = page.load<readonly FilledField[]>(
    'getFormFields',
    () =>
      service
        .getFields({ DomainID: domainID, ConfigurationType: type })
        .pipe(switchMap((found) => from(service.getMasterData(domainID, found ?? [])))),
    [],
  );
  /** The choices of masters that were loaded by another try, by the masters' names. */
  const retried = signal<ReadonlyMap<string, FilledField['data']>>(new Map());
  const fields = computed((): readonly FormFieldDescriptor[] => {
    const all = toFormFields(rows.value()) ?? [];
    return type === 'Login' ? inSignInOrder(all) : all;
  });
  // The name under which a row's choices are loaded and kept. The mobile number carries the list
  // of country codes, so there it is the name of the country field.
  const listOf = (row: FilledField) => row.extraControlName ?? row.UserMasterAndFieldName;
  const last = signal(false);
  // isOff reads `group`, which is assigned further down, so createFormGroup must not call it while
  // it builds the form.
  const form = createFormGroup(fields, isOff, submit);
  const hear = ({ target }: Event) => {
    if (!(target instanceof HTMLInputElement)) return;
    const field = fields().find(({ controlName }) => controlName === target.id);
    // Letters typed into a numeric field leave nothing here, so they don't move the choice to that
    // field's group. Neither does emptying a field.
    const value = field?.isNumeric ? digits(target.value) : target.value;
    if (field && value) last.set(field.isDuplicateAllowed);
  };
  // Listening in the capture phase means that this runs before the handlers of the input itself.
  inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.addEventListener('input', hear, true);
  const group = computed(() => signInGroup(fields(), form.values(), last()));
  function isOff({ id }: { readonly id: string }): boolean {
    const field = fields().find((one) => one.id === id);
    const [own] = group();
    // Nothing is switched off in a registration, for an unknown field, for a disabled one, or
    // while there is no group.
    if (type !== 'Login' || !field || !own || field.disableField) return false;
    return field.isDuplicateAllowed !== own.isDuplicateAllowed;
  }
  return {
    rows,
    fields,
    form,
    group,
    isOff,
    /** The choices by control name. Countries are given by their codes. */
    lists: computed(() =>
      Object.fromEntries(
        rows
          .value()
          .filter((row) => normalizeFieldName(row.ControlName) === 'listview' || row.cutomizeDesign)
          .filter((row) => !row.disableField)
          .map((row) => {
            // Choices from a later try win over those of the first load.
            const data = retried().get(listOf(row)) ?? row.data;
            const name = listOf(row).replace(/\s/g, '');
            const codes = data.map(({ Name }) => digits(Name)).filter(Boolean);
            // The default code comes first, and the set drops it where the list repeats it. A code
            // 49 becomes the choice '+49' with the ID 49.
            const countries = [...new Set([countryCode, ...codes])].map((code) => ({
              Id: Number(code),
              Name: `+${code}`,
            }));
            return [name, row.cutomizeDesign ? countries : row.disable ? [] : data];
          }),
      ),
    ),
    failedLists: computed(() =>
      rows
        .value()
        .filter((row) => row.hasFailed && !retried().has(listOf(row)))
        .map(listOf),
    ),
    isComplete: computed(() => {
      // A form without open fields counts as incomplete, so it can't be submitted while nothing is
      // loaded.
      const open = fields().filter((field) => !isOff(field));
      return open.length > 0 && isComplete(open, form.values());
    }),
    /** Loads the choices of a field again. Typed values stay. */
    retry: (name: string) =>
      page.run('masterManagement', async () => {
        const found = await ask(service.masterManagement(domainID, name));
        // The new map lets the signal notice the change. Even an empty answer is entered, which
        // takes the field off failedLists; a failed request leaves it there.
        retried.update((all) => new Map([...all, [name, found?.[0]?.MasterData ?? []]]));
      }),
  };
}
