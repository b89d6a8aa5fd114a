import { Component, inject } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import type { BankQuestionRow } from '#protocol/assessments/question-banks';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { ListPage } from '#ui/list-page/list-page';
import { AddModifyQuestionService } from './add-modify-question.service';

/** The questions of all banks. */
@Component({
  selector: 'app-question-list',
  template: `
    <app-list-page
      title="QUESTIONS"
      emptyTitle="NO_BANK_QUESTIONS"
      [page]="page"
      [rows]="questions"
      [columns]="columns"
    />
  `,
  imports: [ListPage],
})
export class QuestionListComponent extends BaseComponent {
  private readonly service = inject(AddModifyQuestionService);

  protected readonly page = openPage('questionlist');
  protected readonly questions = this.page.load(
    'getQuestions',
    () => this.service.getQuestions(this.page.visitor.domainID),
    [],
  );
  protected readonly columns: readonly GridColumn<BankQuestionRow>[] = [
    { field: 'Question', title: 'QUESTION' },
    { field: 'QuestionBankName', title: 'QUESTION_BANK' },
    { field: 'Category', title: 'CATEGORY' },
    { field: 'Complexity', title: 'COMPLEXITY', isSpare: true },
  ];
}
