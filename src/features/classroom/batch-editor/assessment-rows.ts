import { Component, inject, input } from '@angular/core';
import { type FieldTree, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { BatchPage } from './batch-page';

/** The assessments before or after a session, or the whole batch, with a drop-down for each. */
@Component({
  selector: 'app-assessment-rows',
  template: `
    <label>
      <input #box type="checkbox" [formField]="isOn()" (change)="turn(box.checked)" />
      {{ label() | translate }}
    </label>
    @if (isOn()().value()) {
      @for (row of ids(); track $index; let i = $index) {
        <div class="pair">
          <label class="unseen" [for]="id() + '-' + i" [id]="id() + '-' + i + '-label'">
            {{ label() | translate }}: {{ of() || ('BATCH_TRAINING' | translate) }}
          </label>
          <app-choice-field
            [id]="id() + '-' + i"
            [none]="'NO_ASSESSMENT' | translate"
            [formField]="row"
            [list]="batch.lists.assessmentListData"
          />
          @if (i) {
            <button
              type="button"
              class="icon-button"
              [attr.aria-label]="'REMOVE' | translate"
              (click)="addRemoveAssessment('REMOVESESSION', i)"
            >
              <nz-icon aria-hidden="true" nzType="delete" />
            </button>
          }
        </div>
      }
      <button type="button" class="link" (click)="addRemoveAssessment('ADDSESSION')">
        {{ 'ADD_ASSESSMENT' | translate }}
      </button>
    }
  `,
  imports: [ChoiceField, FormField, NzIconModule, TranslatePipe],
  host: { '[attr.id]': 'null' }, // the id is on the control within
})
export class AssessmentRows {
  protected readonly batch = inject(BatchPage);

  readonly id = input.required<string>();
  readonly label = input.required<string>();
  /** The session's name; "" for the whole batch. */
  readonly of = input('');
  readonly isOn = input.required<FieldTree<boolean>>();
  readonly ids = input.required<FieldTree<number[]>>();
  /** The assessments when they were last switched off. */
  private earlier?: number[];

  protected addRemoveAssessment(action: 'ADDSESSION' | 'REMOVESESSION', at = 0): void {
    this.ids()().value.update((ids) =>
      action === 'ADDSESSION' ? [...ids, 0] : ids.toSpliced(at, 1),
    );
    this.batch.forgetTry();
  }

  /** Switched off, there are none. Switched on again, those from before are back. */
  protected turn(isOn: boolean): void {
    const { value } = this.ids()();
    if (!isOn) this.earlier = value();
    value.set(isOn ? (this.earlier ?? value()) : [0]);
  }
}
