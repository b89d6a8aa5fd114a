import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { enAppSession } from '#protocol/session-keys';
import { ArticleActions } from '../articles/article-actions';
import { BomCalHelper } from '../data/bom-cal-helper';
import { openRows } from '../data/open-rows';
import { CalculatorData } from '../selection/calculator-data';
import { QuestionList } from '../selection/question-list';
import { openSelection, type SelectionPlan } from '../selection/stepwise-selection';
import type { Calculator, CalculatorForm } from '../topics/topic-page';

const dimensions = ['CabinetHeight', 'CabinetWidth', 'CabinetDepth'];
const plan: SelectionPlan = {
  fields: [...dimensions, 'ProductName', 'TypeofBasket'],
  narrow: (rows, Field, value) =>
    BomCalHelper.flexFilter(rows, [{ Field, Values: [value] }], 'TALLUNITS'),
};

/**
 * The calculator for tall cabinets: first the measures, then a product and its baskets from
 * pictures.
 */
@Component({
  selector: 'app-tallunits',
  templateUrl: './tall-units.component.html',
  styleUrl: './tall-units.component.css',
  imports: [ArticleActions, CalculatorData, QuestionList, TranslatePipe],
})
export class TallUnitsComponent implements CalculatorForm {
  private readonly session = inject(AppSessionObject);

  readonly calculator = input.required<Calculator>();

  protected readonly rows = openRows('app-tallunits', () => ({
    code: this.calculator().code,
    columns: plan.fields,
  }));
  protected readonly selection = openSelection(this.rows.value, () => plan);
  protected readonly selects = computed(() =>
    this.selection.questions().filter(({ field }) => dimensions.includes(field)),
  );
  /** The questions that are answered by pictures, if there is a choice. */
  protected readonly pictured = computed(() =>
    this.selection
      .questions()
      .filter(({ field, options }) => !dimensions.includes(field) && options.length > 0),
  );

  /** Saves an answer. If the next question has only one picture, that is chosen automatically. */
  protected answer(field: string, value: string): void {
    this.selection.answer(field, value);
    const next = this.pictured().find(({ answer }) => !answer);
    const [only, ...others] = next?.options ?? [];
    if (value && next && only && others.length === 0) this.answer(next.field, only.text);
  }

  /** The picture for a choice, whose file has the same name. */
  protected pictureOf(text: string): string {
    const name = text.replace(/\s/g, '').toLowerCase();
    const folder = `./assets/${this.session.text(enAppSession.domainID)}/media/img`;
    return `${folder}/${encodeURIComponent(name)}.svg`;
  }
}
