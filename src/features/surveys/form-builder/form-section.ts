/*
 * Shows the survey forms in a grid, with a button above it for a new one if the page grants the
 * right to edit. It keeps no data: rows, rights and the actions behind the buttons come from
 * SurveyLists.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { SurveyFormRow } from '#protocol/surveys/form-builder';
import { AdminGrid, type RowCommand } from '#ui/admin-grid/admin-grid';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { SurveyLists } from './survey-lists';

/** The feedback forms, each with its kind of feedback. */
@Component({
  selector: 'app-feedbacksurveyfrom',
  template: `
    @if (lists.page.can('edit')) {
      <button class="ant-btn ant-btn-primary" type="button" (click)="lists.editForm()">
        {{ 'NEW_FEEDBACK_FORM' | translate }}
      </button>
    }
    <app-admin-grid
      emptyTitle="NO_FEEDBACK_FORMS"
      [page]="lists.page"
      [rows]="lists.formRows"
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
export class FormSection {
  /**
   * Not provided here, so a component around this one has to do it, as IndexComponent does.
   */
  protected readonly lists = inject(SurveyLists);

  protected readonly columns: readonly GridColumn<SurveyFormRow>[] = [
    { field: 'FormName', title: 'NAME' },
    { field: 'Feedback_TypeName', title: 'FEEDBACK_FORM_TYPE' },
    { field: 'FormDescription', title: 'DESCRIPTION', isSpare: true },
  ];
  /**
   * The same editForm serves both cases: with a row it changes that form, without one it starts a
   * new form.
   */
  protected readonly commands: readonly RowCommand<SurveyFormRow>[] = [
    { title: 'CHANGE', icon: 'edit', act: (row) => this.lists.editForm(row) },
    { title: 'DELETE', icon: 'delete', right: 'delete', act: (row) => this.lists.deleteForm(row) },
  ];
}
