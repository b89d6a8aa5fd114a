/*
 * Shows one request in three parts: its facts, its steps and the answers of the submitted form.
 * Facts and answers are computed from the row, and both drop what is empty, so a sparse request
 * gives a short page. The form part joins the level definitions in newRequestLevels with the
 * stored values by a key made of level number and field. Dates in all three parts pass through
 * day().
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectDayText } from '#core/day-text';
import { injectSay } from '#core/say';
import { DueDiligenceRequests } from '../due-diligence/due-diligence-requests';
import type { DueDiligenceRow } from '../due-diligence/due-diligence-row';
import type { FormValues } from '../due-diligence/questionnaire';
import { yearOrDayFirst } from '#protocol/dates';
import { Mark } from '#ui/progress/progress';
import { newRequestLevels } from '../due-diligence-forms/new-request-levels';
import { type LevelField, valueKey } from '../level-form/levels';

/**
 * The order here is the order on the page. The satisfies clause has the compiler check each field
 * name against DueDiligenceRow, while the const assertion keeps the names literal for the lookup
 * by field. Titles must differ from one another, as the template tracks facts by them.
 */
const facts = [
  ['status', 'STATUS'],
  ['thirdPartyName', 'THIRD_PARTY'],
  ['country', 'COUNTRY'],
  ['mulItem', 'ROLE_OF_THIRD_PARTY'],
  ['InitiatorName', 'ENQUIRY_BY'],
  ['date', 'ENQUIRY_SINCE'],
  ['reqType', 'KIND_OF_REQUEST'],
  ['projectNO', 'PROJECT_NUMBER'],
  ['productname', 'ENQUIRY_PRODUCT'],
  ['category', 'PRODUCT_CATEGORY'],
  ['reqProduct', 'PRODUCT_SCOPE'],
  ['development', 'DEVELOPED_BY'],
] as const satisfies readonly (readonly [keyof DueDiligenceRow, string])[];

/** The details of a due-diligence request: its data, its steps, and the submitted form. */
@Component({
  selector: 'app-request-details',
  template: `
    <dl class="facts">
      @for (fact of facts(); track fact.title) {
        <div>
          <dt>{{ fact.title | translate }}</dt>
          <dd>{{ fact.text }}</dd>
        </div>
      }
    </dl>
    <h3>{{ 'STEPS_OF_REQUEST' | translate }}</h3>
    <ol class="reached">
      @for (step of row().completeDateTime.slice(0, stepCount()); track $index) {
        @let isReached = step.date !== '-';
        <li class="state">
          <app-mark [of]="isReached ? 'done' : 'open'" />
          {{ 'STEP_NUMBER' | translate: { number: $index + 1 } }}:
          {{ isReached ? day(step.date) + ', ' + step.time : ('STEP_AHEAD' | translate) }}
        </li>
      }
    </ol>
    @for (level of filed(); track level.title) {
      <h3>{{ level.title | translate }}</h3>
      <dl class="facts">
        @for (answer of level.answers; track answer.label) {
          <div>
            <dt>{{ answer.label | translate }}</dt>
            <dd>{{ answer.text }}</dd>
          </div>
        }
      </dl>
    }
  `,
  styles: `
    @layer page {
      h3 {
        margin-block: var(--s3) var(--s1);
        font: var(--type-strong);
      }
      .facts {
        margin-bottom: 0;
      }
      .reached > li {
        display: flex;
      }
    }
  `,
  imports: [Mark, TranslatePipe],
})
export class RequestDetails {
  private readonly requests = inject(DueDiligenceRequests);
  private readonly dayText = injectDayText();
  private readonly say = injectSay();

  readonly row = input.required<DueDiligenceRow>();
  /**
   * Limits the steps shown, counted from the first; a page should pass the same number here as to
   * its list.
   */
  readonly stepCount = input(7);

  /**
   * The date is recognised by its title ENQUIRY_SINCE, so renaming that title in the table above
   * would leave the raw date on the page. Facts that are empty or hold '-' are left out.
   */
  protected readonly facts = computed(() =>
    facts
      .map(([field, title]) => ({ title, text: this.row()[field] }))
      .map((fact) =>
        fact.title === 'ENQUIRY_SINCE' ? { ...fact, text: this.day(fact.text) } : fact,
      )
      .filter(({ text }) => text && text !== '-'),
  );
  /** The levels of the form that have answers, without open questions. */
  protected readonly filed = computed(() => {
    // Without a submitted form the empty object makes the answers blank, the levels drop out, and
    // no form part appears.
    const values = this.requests.valuesOf(this.row()) ?? {};
    // Level numbers start at 1, so the third level is looked up as 3. They come from the index in
    // the full list, which is why empty levels are removed only at the end; filtering first would
    // shift the numbers and fetch answers of the wrong level.
    return newRequestLevels
      .map(({ title, fields }, i) => ({
        title,
        answers: fields
          .map((field) => ({ label: field.label, text: this.answerTo(field, i + 1, values) }))
          .filter(({ text }) => text.trim()),
      }))
      .filter(({ answers }) => answers.length);
  });

  private answerTo(field: LevelField, level: number, values: FormValues): string {
    // A question without a stored value becomes empty text, which the filter in filed then
    // removes.
    const text = values[valueKey(level, field)] ?? '';
    if (field.kind === 'day') return this.day(text);
    // A choice is stored as its option, such as yes, and needs wording for the user; other kinds
    // show the text as entered.
    return field.kind === 'choice' ? this.say(text) : text;
  }

  /** A date for the user. Lists write the day first, forms the year. */
  protected day(text: string): string {
    // Text that cannot be read as a date is shown unchanged instead of being lost.
    const day = yearOrDayFirst(text);
    return day ? this.dayText(day, { dateStyle: 'medium' }) : text;
  }
}
