/*
 * Draws one cell of a grid as a field and hands each entry to its parent through `entered`. It
 * keeps no copy of the value, so a change lasts only if the parent passes it back in as `value`.
 */
import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { calmFault } from '../form-row/while-typing';
import type { CellValue } from './grid-rows';

/** A cell that takes a tick where its value is true or false, else a text. */
@Component({
  selector: 'app-edited-cell',
  template: `
    @if (isTick()) {
      <input
        type="checkbox"
        #box
        [attr.aria-label]="label()"
        [checked]="value()"
        [disabled]="isLocked()"
        (change)="entered.emit(box.checked)"
      />
    } @else {
      <input
        class="ant-input ant-input-sm"
        #field
        [attr.aria-label]="label()"
        [attr.aria-description]="wrong() | translate"
        [attr.aria-invalid]="wrong() !== ''"
        [disabled]="isLocked()"
        [class.ant-input-status-error]="wrong()"
        [value]="value() ?? ''"
        (input)="entered.emit(field.value)"
      />
      @if (wrong(); as fault) {
        <span class="late">{{ fault | translate }}</span>
      }
    }
  `,
  imports: [TranslatePipe],
})
export class EditedCell {
  readonly value = input.required<CellValue>();
  readonly label = input.required<string>();
  readonly isLocked = input(false);
  readonly fault = input('');
  readonly entered = output<string | boolean>();

  /**
   * The message, the error class and the aria attributes all read this signal and not `fault`, so
   * they appear and go together.
   */
  protected readonly wrong = calmFault(() => this.fault());

  protected isTick(): boolean {
    // Null and undefined aren't booleans, so such a cell becomes a text field and emits strings.
    return typeof this.value() === 'boolean';
  }
}
