/*
 * Shows the question categories in a grid, with commands to change and delete them and, for those
 * who may edit, a button for a new one. It keeps no data of its own: rows, forms and actions come
 * from `SurveyLists`, and the columns and commands only tell the grid how to use them.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { numberOf } from '#protocol/number-of';
import type { QuestionCategoryRow } from '#protocol/surveys/form-builder';
import { AdminGrid, type RowCommand } from '#ui/admin-grid/admin-grid';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { SurveyLists } from './survey-lists';

/** The categories of questions, which are headings in a form. */
@Component({
  selector: 'app-feedbacksurveyqc',
  template: `
    @if (lists.page.can('edit')) {
      <button class="ant-btn ant-btn-primary" type="button" (click)="lists.editCategory()">
        {{ 'NEW_QUESTION_CATEGORY' | translate }}
      </button>
    }
    <app-admin-grid
      emptyTitle="NO_QUESTION_CATEGORIES"
      [page]="lists.page"
      [rows]="lists.categoryRows"
      [columns]="columns"
      [commands]="commands"
    />
  `,
  styles: `
    button {
      margin-bottom: var(--s2);
    }
  `,
  imports: [AdminGrid, TranslatePipe],
})
export class CategorySection {
  protected readonly lists = inject(SurveyLists);

  protected readonly columns: readonly GridColumn<QuestionCategoryRow>[] = [
    { field: 'QuestionCategoryName', title: 'NAME' },
    {
      field: 'RefDetaildID',
      title: 'FEEDBACKFORM',
      // A row has only the id of its form, so the name is looked up among the loaded forms. If the
      // form isn't there, the cell stays empty.
      text: ({ RefDetaildID: id }) =>
        this.lists.forms.value().find(({ ID }) => ID === numberOf(id))?.Name ?? '',
    },
    { field: 'QuestionCategoryDesciption', title: 'DESCRIPTION', isSpare: true },
  ];
  /**
   * Changing passes the row to `editCategory`, while the button above calls it without one.
   */
  protected readonly commands: readonly RowCommand<QuestionCategoryRow>[] = [
    { title: 'CHANGE', icon: 'edit', act: (row) => this.lists.editCategory(row) },
    {
      title: 'DELETE',
      icon: 'delete',
      right: 'delete',
      act: (row) => this.lists.deleteCategory(row),
    },
  ];
}
