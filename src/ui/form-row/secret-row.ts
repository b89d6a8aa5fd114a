import { booleanAttribute, Component, inject, input, signal } from '@angular/core';
import { type FieldTree, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { Device } from '#core/device/device';
import { Icon } from '../icon/icon';
import { FormRow } from './form-row';

/** A password or PIN, which can be shown while it is typed. */
@Component({
  selector: 'app-secret-row',
  template: `
    <app-form-row
      [asWritten]="asWritten()"
      [field]="field()"
      [for]="for()"
      [label]="label()"
      [needed]="needed()"
    >
      <span class="ant-input-affix-wrapper ant-input-affix-wrapper-lg">
        <input
          class="ant-input"
          [attr.autocomplete]="autocomplete()"
          [attr.inputmode]="isPin() ? 'numeric' : null"
          [attr.placeholder]="placeholder() || null"
          [formField]="field()"
          [id]="for()"
          [type]="isShown() ? 'text' : 'password'"
          (input)="numberMobile()"
        />
        <span class="ant-input-suffix">
          <button
            class="icon-button"
            type="button"
            [attr.aria-label]="'SHOW_PASSWORD' | translate"
            [attr.aria-pressed]="isShown()"
            (click)="isShown.set(!isShown())"
          >
            <app-icon
              [attr.id]="iconIds()[isShown() ? 0 : 1]"
              [name]="isShown() ? 'eye-invisible' : 'eye'"
            />
          </button>
        </span>
      </span>
      <ng-content />
    </app-form-row>
  `,
  imports: [FormField, FormRow, Icon, TranslatePipe],
})
export class SecretRow {
  private readonly isPhone = inject(Device).isPhone;

  readonly label = input.required<string>();
  /** Whether the label shows as it is, since it isn't a text key. */
  readonly asWritten = input(false, { transform: booleanAttribute });
  readonly for = input.required<string>();
  readonly field = input.required<FieldTree<string>>();
  readonly autocomplete = input.required<'current-password' | 'new-password'>();
  /** Marks the label as required where the field doesn't say so. */
  readonly needed = input(false, { transform: booleanAttribute });
  readonly placeholder = input<string>();
  /** Phones offer digits only. */
  readonly isPin = input(false, { transform: booleanAttribute });

  /** What tenants' stylesheets know the button's picture by: while the secret shows, and else. */
  readonly iconIds = input<readonly string[]>([]);

  readonly isShown = signal(false);

  /** Phones take digits only for a PIN, whatever their keyboard offers. */
  protected numberMobile(): void {
    if (this.isPhone && this.isPin()) {
      this.field()().value.update((typed) => typed.replace(/\D/g, ''));
    }
  }
}
