/*
 * Shows a folded form for notes with several levels, and a choice of colours on the fourth. The
 * level form gets the texts through values and hands back a whole new record on each change, while
 * the colour lives in a signal of its own and isn't part of that record. Sending goes to the step
 * object, which the form also gets as its input. Since encapsulation is off, the styles apply to
 * the whole page.
 */
import { Component, inject, signal, ViewEncapsulation } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { readVisitor } from '#core/visitor';
import { LevelForm } from '../level-form/level-form';
import { LevelSteps } from '../level-form/level-steps';
import { enquiryLevels, requestStages } from '../level-form/request-levels';
import { requesterText } from '../level-form/requester';

/**
 * One flat list of 20 colours; the rows here are only for reading. Each colour must occur once,
 * since the template tracks the labels by it.
 */
const palette = [
  ...['#f0d0c9', '#e2a293', '#d4735e', '#65281a', '#eddfda', '#dcc0b6', '#cba092', '#7b4b3a'],
  ...['#fcecd5', '#f9d9ab', '#f6c781', '#c87d0e', '#e1dca5', '#d0c974', '#a29a36', '#514d1b'],
  ...['#c6d9f0', '#8db3e2', '#548dd4', '#17365d'],
];

/** A form for notes beside an enquiry. They are kept only while the page is open. */
@Component({
  selector: 'app-ten-levels',
  template: `
    <details class="ten-levels">
      <summary>{{ 'MORE_ON_ENQUIRY' | translate }}</summary>
      <p>{{ 'MORE_ON_ENQUIRY_TEXT' | translate }}</p>
      <app-level-form
        button="DONE"
        [levels]="levels"
        [stages]="stages"
        [steps]="steps"
        [values]="values()"
        (sent)="steps.submitFormData()"
        (valuesChange)="values.set($event)"
      >
        <ng-template #more let-level>
          @if (level === 4) {
            <fieldset class="palette">
              <legend>{{ 'COLOUR' | translate }}</legend>
              @for (one of palette; track one) {
                <label [style.background]="one">
                  <input
                    type="radio"
                    name="colour"
                    [attr.aria-label]="one"
                    [checked]="one === color()"
                    (change)="color.set(one)"
                  />
                </label>
              }
            </fieldset>
          }
        </ng-template>
      </app-level-form>
    </details>
  `,
  styleUrl: './ten-levels.css',
  imports: [LevelForm, TranslatePipe],
  encapsulation: ViewEncapsulation.None,
})
export class TenLevels {
  protected readonly steps = new LevelSteps({ totalLevel: enquiryLevels.length, fallsBack: true });
  protected readonly levels = enquiryLevels;
  protected readonly stages = requestStages;
  /**
   * Keys consist of level and field, as in level1.reasonType. The requester is read once, when the
   * component is created, and later changes of the session don't reach the form.
   */
  protected readonly values = signal<Readonly<Record<string, string>>>({
    'level1.reasonType': 'Select',
    'level1.dueDiligenceRequested': requesterText(readVisitor(inject(AppSessionObject))),
  });
  protected readonly palette = palette;
  /**
   * Must be one of the palette, or no colour is checked at first.
   */
  protected readonly color = signal('#7b4b3a');
}
