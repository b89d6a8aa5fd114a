/*
 * Shows a request with its levels and, on demand, its specification in a dialog. Both are level
 * forms with step objects of their own, so moving through one leaves the other where it is. The
 * specification and its values are inputs with defaults, and a parent can change them or project a
 * template, which the dialog's form renders with the number of the step.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, contentChild, inject, input, signal, type TemplateRef } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { readVisitor } from '#core/visitor';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { LevelForm } from '../level-form/level-form';
import { LevelSteps } from '../level-form/level-steps';
import { levelFields, requestStages, reviewLevels } from '../level-form/request-levels';
import { requesterText } from '../level-form/requester';
import type { Level } from '../level-form/levels';

/**
 * An example of a request: its levels, and its specification in a dialog of six steps. A template
 * `#more` adds content to a step, whose number it gets.
 */
@Component({
  selector: 'app-example-request',
  template: `
    <app-level-form
      button="DONE"
      [levels]="levels"
      [stages]="stages"
      [steps]="steps"
      [values]="values"
      (sent)="steps.submitFormData()"
    >
      <ng-template #more>
        <button type="button" class="ant-btn" (click)="showtable()">
          {{ 'SHOW_SPECIFICATION' | translate }}
        </button>
      </ng-template>
    </app-level-form>
    @if (tableshow()) {
      <app-dialog-frame title="SHOW_SPECIFICATION" (closed)="tableshow.set(false)">
        <app-level-form [levels]="specification()" [steps]="modalSteps" [values]="modalValues()">
          <ng-template #more let-level>
            <ng-container
              [ngTemplateOutlet]="extra() ?? null"
              [ngTemplateOutletContext]="{ $implicit: level }"
            />
          </ng-template>
        </app-level-form>
      </app-dialog-frame>
    }
  `,
  imports: [DialogFrame, LevelForm, NgTemplateOutlet, TranslatePipe],
})
export class ExampleRequest {
  readonly specification = input<readonly Level[]>(specificationLevels());
  /**
   * The constant stands below the class, which works because fields get their values only when an
   * instance is created.
   */
  readonly modalValues = input<Readonly<Record<string, string>>>(markings);

  /**
   * Finds the template that a parent puts between the tags, not those named more in this
   * component's own template. Without one the outlet gets null and shows nothing.
   */
  protected readonly extra = contentChild<TemplateRef<unknown>>('more');
  protected readonly levels = reviewLevels;
  protected readonly stages = requestStages;
  protected readonly steps = new LevelSteps({ totalLevel: reviewLevels.length, fallsBack: true });
  /**
   * Belongs to the component and not to the dialog, which is removed on closing, so each opening
   * uses the same step object.
   */
  protected readonly modalSteps = new LevelSteps({ totalLevel: 6, reached: 6 });
  protected readonly values = {
    'level1.dueDiligenceRequested': requesterText(readVisitor(inject(AppSessionObject))),
    'level1.productInfo': 'yes',
    'level1.reference': 'yes',
  };
  /** Whether the product's requirements show over the page. */
  protected readonly tableshow = signal(false);

  protected showtable(): void {
    this.tableshow.set(true);
  }
}

/**
 * The prefix is the number of the step, so these values belong to the two fields that step 6 has
 * by default.
 */
export const markings = { 'level6.marking': 'yes', 'level6.drop': 'yes' };

/**
 * The steps of a specification by number, with their fields, which can only be read. `fields` adds
 * steps or replaces them.
 */
export function specificationLevels(fields: Readonly<Record<number, readonly string[]>> = {}) {
  // Given { 2: ['size'] }, steps 2 and 6 have fields and the other four say that there is nothing
  // in them. Fields given for 6 replace marking and drop rather than joining them. An empty list
  // counts as given, so that step gets no such note, and numbers outside 1 to 6 are ignored.
  const all: Readonly<Record<number, readonly string[]>> = { 6: ['marking', 'drop'], ...fields };
  return [1, 2, 3, 4, 5, 6].map((step): Level => ({
    title: `SPECIFICATION_STEP_${step}`,
    ...(!all[step] && { about: 'NOTHING_IN_STEP' }),
    fields: levelFields(all[step] ?? []),
    isDisable: true,
  }));
}
