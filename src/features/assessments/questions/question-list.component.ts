/*
 * Shows the questions of the visitor's domain as a list whose rows lead to the same form that adds
 * new ones. The page opened here loads the rows through the service, and the template hands page,
 * rows and columns to the shared list component. The link to the import appears only if the page
 * grants 'edit'.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import type { BankQuestionRow } from '#protocol/assessments/question-banks';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { ListPage } from '#ui/list-page/list-page';
import { PageLink } from '#ui/page-link';
import { AddModifyQuestionService } from './add-modify-question.service';

/** The list of questions in all banks. */
@Component({
  selector: 'app-question-list',
  template: `
    <app-list-page
      title="QUESTIONS"
      add="NEW_QUESTION"
      emptyTitle="NO_BANK_QUESTIONS"
      [addPage]="newQuestion"
      [page]="page"
      [rows]="questions"
      [columns]="columns"
    >
      @if (page.can('edit')) {
        <p class="import">
          <a [appLink]="importPage">{{ 'IMPORT_BANK_QUESTIONS' | translate }}</a>
        </p>
      }
    </app-list-page>
  `,
  styles: '@layer page { .import { margin-bottom: var(--s2); } }',
  imports: [ListPage, PageLink, TranslatePipe],
})
export class QuestionListComponent extends BaseComponent {
  private readonly service = inject(AddModifyQuestionService);

  protected readonly page = openPage('questionlist');
  /**
   * Field initialisers run from top to bottom, so page has to stand above this line, which uses it
   * at once.
   */
  protected readonly questions = this.page.load(
    'getQuestions',
    () => this.service.getQuestions(this.page.visitor.domainID),
    [],
  );
  protected readonly importPage = this._base._navigation.addressOf(['assess', 'importquestions']);
  protected readonly newQuestion = ['assess', 'addmodifyquestion'];
  protected readonly columns: readonly GridColumn<BankQuestionRow>[] = [
    {
      field: 'Question',
      title: 'QUESTION',
      // A row opens the route of newQuestion with the question's ID as one more segment, in the
      // form that addressId gives it.
      opens: ({ QuestionID }) => [
        ...this.newQuestion,
        this._base._encryptedStorage.addressId(QuestionID),
      ],
    },
    { field: 'QuestionBankName', title: 'QUESTION_BANK' },
    { field: 'Category', title: 'CATEGORY' },
    { field: 'Complexity', title: 'COMPLEXITY', isSpare: true },
  ];
}
