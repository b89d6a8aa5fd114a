import { Component, computed, effect, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { defer } from 'rxjs';
import { openPage } from '#core/open-page';
import { EmptyState } from '#ui/empty-state/empty-state';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { ArticleActions } from '../articles/article-actions';
import { BomCalHelper } from '../data/bom-cal-helper';
import { BomCalService } from '../data/bom-cal.service';
import { QuestionList } from '../selection/question-list';
import { openSelection } from '../selection/stepwise-selection';
import type { Calculator, CalculatorForm } from '../topics/topic-page';
import { boxQuestions } from './box-questions';

/** The articles of a drawer, found by questions that narrow one another. */
@Component({
  selector: 'app-boxsystem',
  template: `
    @if (rows.error()) {
      <app-load-failed (retry)="rows.reload()" />
    } @else if (rows.isReady() && rows.value().length === 0) {
      <app-empty-state title="NO_CALCULATOR_DATA" text="NO_CALCULATOR_DATA_TEXT" />
    } @else {
      <app-question-list
        [attr.aria-busy]="!rows.isReady()"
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
    }
  `,
  imports: [ArticleActions, EmptyState, LoadFailed, QuestionList, TranslatePipe],
})
export class BoxSystemComponent implements CalculatorForm {
  private readonly calculators = inject(BomCalService);
  private readonly page = openPage('app-boxsystem');

  readonly calculator = input.required<Calculator>();

  private readonly code = computed(() => this.calculator().code);
  private readonly plan = computed(() => boxQuestions(this.code()));
  protected readonly rows = this.page.load(
    'getFlatData',
    () => {
      const [code, { fields }] = [this.code(), this.plan()];
      return defer(() =>
        this.calculators.rowsOf(
          this.page.visitor.domainID,
          code,
          fields.filter((field) => field !== 'DesignElement'),
        ),
      );
    },
    [],
  );
  protected readonly selection = openSelection(this.rows.value, this.plan);
  protected readonly found = computed(() => {
    const rows = this.selection.found();
    return rows && BomCalHelper.getDuplicateValueMerge(rows);
  });

  constructor() {
    effect(() => {
      this.code(); // the same form shows the next calculator
      this.selection.reset();
    });
  }
}
