import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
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
        [attr.aria-description]="fault() | translate"
        [attr.aria-invalid]="fault() !== ''"
        [disabled]="isLocked()"
        [class.ant-input-status-error]="fault() !== ''"
        [value]="value() ?? ''"
        (input)="entered.emit(field.value)"
      />
    }
  `,
  imports: [TranslatePipe],
})
export class EditedCell {
  readonly value = input.required<CellValue>();
  readonly label = input.required<string>();
  readonly isLocked = input(false);
  /** What is wrong with it; the grid shows that below. */
  readonly fault = input('');
  readonly entered = output<string | boolean>();

  protected isTick(): boolean {
    return typeof this.value() === 'boolean';
  }
}
