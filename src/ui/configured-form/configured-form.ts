import { Component, computed, ElementRef, inject, input, viewChildren } from '@angular/core';
import { FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import type { MasterData, UserFieldDefinition } from '#protocol/sign-in/registration-fields';
import { DayField } from '../day-field/day-field';
import { RangeField } from '../day-field/range-field';
import { FormRow } from '../form-row/form-row';
import { SecretRow } from '../form-row/secret-row';
import type { ConfiguredFields } from './configured-fields';
import { kindOf } from './field-kinds';

const named = (name: string) => (field: UserFieldDefinition) =>
  field.controlName.toUpperCase() === name;
const isMobileNumber = named('MOBILENUMBER');

/** The controls of a configured form, in the order that the tenant wants. */
@Component({
  selector: 'app-configured-form',
  templateUrl: './configured-form.html',
  imports: [DayField, FormField, FormRow, RangeField, SecretRow, TranslatePipe],
})
export class ConfiguredForm {
  readonly fields = input.required<readonly UserFieldDefinition[]>();
  readonly form = input.required<ConfiguredFields>();
  /** The values to choose from, by control name. */
  readonly lists = input<Readonly<Record<string, readonly MasterData[]>>>({});
  readonly isShown = input<(field: UserFieldDefinition) => boolean>(() => true);

  /** Which fields are marked as required; sign-in and sign-up mark none. */
  readonly isMarked = input<(field: UserFieldDefinition) => boolean>(() => false);

  /** Whether passwords are chosen here, or known already. */
  readonly password = input<'current-password' | 'new-password'>('new-password');

  private readonly secrets = viewChildren(SecretRow);
  protected readonly kindOf = kindOf;
  protected readonly isCountryCode = named('COUNTRYCODE');
  /** The country's code stands beside the mobile number, wherever it was configured. */
  protected readonly rows = computed(() => {
    const fields = this.fields();
    const code = fields.filter(this.isCountryCode);
    const others = fields.filter((field) => !code.includes(field));
    return others.flatMap((field) => (isMobileNumber(field) ? [...code, field] : field));
  });

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    // Before the field itself hears of it: numbers lose all but their digits.
    const hear = ({ target }: Event) => {
      if (!(target instanceof HTMLInputElement) || !/\D/.test(target.value)) return;
      const field = this.fields().find(({ controlName }) => controlName === target.id);
      if (field?.isNumeric) target.value = target.value.replace(/\D/g, '');
    };
    nativeElement.addEventListener('input', hear, true);
  }

  hideSecrets(): void {
    for (const { isShown } of this.secrets()) isShown.set(false);
  }

  protected autocomplete({ controlName, type }: UserFieldDefinition): string {
    const known: Readonly<Record<string, string>> = {
      EMAILID: 'email',
      COUNTRYCODE: 'tel-country-code',
      MOBILENUMBER: 'tel-national',
      FULLNAME: 'name',
      FIRSTNAME: 'given-name',
      LASTNAME: 'family-name',
      EMAILOTP: 'one-time-code',
    };
    return known[controlName.toUpperCase()] ?? (type ? 'on' : 'off');
  }
}
