/*
 * Shows requirements as a list, where the flags of a row choose between a text field for its name,
 * a checkbox and plain text. Typing or ticking makes a changed copy of the row, and the two-way
 * `rows` model hands the new list to the parent. The button adds nothing itself: `added` tells the
 * parent, which has to put a row into `rows`.
 */
import { Component, model, output, ViewEncapsulation } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** A requirement for a product. */
export interface RequirementRow {
  readonly name: string;
  /** The measured value. */
  readonly value?: string;
  /**
   * Matters for rows with a checkbox; undefined leaves the box unticked.
   */
  readonly isTicked?: boolean;
  /** Whether it can be ticked. */
  readonly isCheckboxEditMode: boolean;
  /** Whether its name can be typed. */
  readonly isEditMode: boolean;
}

/** The requirements of an example. Further ones can be added. */
@Component({
  selector: 'app-requirement-rows',
  template: `
    <ul class="requirements">
      @for (row of rows(); track $index) {
        <li>
          @if (row.isEditMode) {
            <input
              #name
              class="ant-input"
              [attr.aria-label]="'REQUIREMENT' | translate"
              [value]="row.name"
              (input)="change($index, { name: name.value })"
            />
          } @else if (row.isCheckboxEditMode) {
            <label>
              <input
                #box
                type="checkbox"
                [checked]="row.isTicked"
                (change)="change($index, { isTicked: box.checked })"
              />
              {{ row.name }}
            </label>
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
  readonly rows = model.required<readonly RequirementRow[]>();
  readonly added = output();

  /**
   * Copies the row at this place and keeps the other row objects. The list is tracked by place, so
   * the field being typed in stays though its row is a new object.
   */
  protected change(at: number, change: Partial<RequirementRow>): void {
    this.rows.update((rows) => rows.map((row, i) => (i === at ? { ...row, ...change } : row)));
  }
}
