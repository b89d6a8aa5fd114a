/*
 * Asks the questions about a drawer and offers the articles that fit. The calculator's code picks
 * a plan, which sets both the columns to load and the order of the questions. The loaded rows feed
 * the selection, and what it finds goes to the article actions with duplicates merged.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ArticleActions } from '../articles/article-actions';
import { BomCalHelper } from '../data/bom-cal-helper';
import { openRows } from '../data/open-rows';
import { CalculatorData } from '../selection/calculator-data';
import { QuestionList } from '../selection/question-list';
import { openSelection } from '../selection/stepwise-selection';
import type { Calculator, CalculatorForm } from '../topics/topic-page';
import { boxQuestions } from './box-questions';

/** The calculator for drawer systems. Each answer limits the choices in the next question. */
@Component({
  selector: 'app-boxsystem',
  template: `
    <app-calculator-data [rows]="rows">
      <app-question-list
        [questions]="selection.questions()"
        (answered)="selection.answer($event.field, $event.value)"
      />
      <button class="ant-btn" type="button" (click)="selection.reset()">
        {{ 'RESET' | translate }}
      </button>
      <app-article-actions
        [rows]="found()"
        [path]="calculator().path"
        [enableAddCartBtn]="calculator().mayOrder"
      />
    </app-calculator-data>
  `,
  imports: [ArticleActions, CalculatorData, QuestionList, TranslatePipe],
})
export class BoxSystemComponent implements CalculatorForm {
  readonly calculator = input.required<Calculator>();

  private readonly plan = computed(() => boxQuestions(this.calculator().code));
  /**
   * The code is read inside a function because a required input has no value yet while the fields
   * are initialized.
   */
  protected readonly rows = openRows('app-boxsystem', () => ({
    code: this.calculator().code,
    // Some lines don't have this column.
    columns: this.plan().fields.filter((field) => field !== 'DesignElement'),
  }));
  protected readonly selection = openSelection(this.rows.value, this.plan);
  /**
   * Stays undefined as long as the selection has no result, so that "not finished" differs from an
   * empty list.
   */
  protected readonly found = computed(() => {
    const rows = this.selection.found();
    return rows && BomCalHelper.getDuplicateValueMerge(rows);
  });
}
