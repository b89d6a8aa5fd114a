import { Component, input, output, ViewEncapsulation } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** What a product has to fulfil. */
export interface RequirementRow {
  readonly name: string;
  /** What was measured. */
  readonly value?: string;
  /** Whether it can be ticked. */
  readonly isCheckboxEditMode: boolean;
  /** Whether its name can be typed. */
  readonly isEditMode: boolean;
}

/** Requirements of an example, to which further ones can be added. */
@Component({
  selector: 'app-requirement-rows',
  template: `
    <ul class="requirements">
      @for (row of rows(); track $index) {
        <li>
          @if (row.isEditMode) {
            <input class="ant-input" [attr.aria-label]="'REQUIREMENT' | translate" />
          } @else if (row.isCheckboxEditMode) {
            <label><input type="checkbox" /> {{ row.name }}</label>
          } @else {
            {{ row.name }}
          }
          @if (row.value) {
            <b>{{ row.value }}</b>
          }
        </li>
      }
    </ul>
    <button type="button" class="ant-btn" (click)="added.emit()">
      {{ 'ADD_ROW' | translate }}
    </button>
  `,
  styleUrl: './requirement-rows.css',
  imports: [TranslatePipe],
  encapsulation: ViewEncapsulation.None,
})
export class RequirementRows {
  readonly rows = input.required<readonly RequirementRow[]>();
  readonly added = output();
}
