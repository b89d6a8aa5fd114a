/*
 * Shows the survey questions in a grid and turns its row commands into two outputs. A row carries
 * only the ids of its form, category and type, so lookups computed from the shared lists give the
 * grid their names. A change is handed to the parent with the whole row, while a deletion runs
 * through the shared lists, and the parent gets the id only once it has succeeded.
 */
import { Component, computed, inject, output } from '@angular/core';
import { numberOf } from '#protocol/number-of';
import type { SurveyQuestionRow } from '#protocol/surveys/form-builder';
import { AdminGrid, type RowCommand } from '#ui/admin-grid/admin-grid';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { plainText } from '#ui/rich-text/plain-text';
import { SurveyLists } from './survey-lists';

/** The list of all questions, with their forms, categories and types. */
@Component({
  selector: 'app-feedbacksurveygrid',
  template: `
    <app-admin-grid
      emptyTitle="NO_QUESTIONS"
      [page]="lists.page"
      [rows]="lists.questionRows"
      [columns]="columns"
      [commands]="commands"
    />
  `,
  styles: `
    :host {
      display: block; /* so that its pages stay below the question that is being edited */
    }
  `,
  imports: [AdminGrid],
})
export class QuestionList {
  protected readonly lists = inject(SurveyLists);

  readonly edited = output<SurveyQuestionRow>();
  /** Called with the id of a deleted question. */
  readonly deleted = output<number>();

  /**
   * Computed, so cells get their names when the lists arrive or load again; an id without an entry
   * shows as an empty cell.
   */
  private readonly forms = computed(() => namesByID(this.lists.forms.value()));
  private readonly types = computed(() => namesByID(this.lists.questionTypes.value()));
  private readonly categories = computed(() =>
    namesByID(
      this.lists.categoryRows.value().map((row) => ({
        ID: numberOf(row.QuestionCategoryID),
        Name: row.QuestionCategoryName,
      })),
    ),
  );

  protected readonly columns: readonly GridColumn<SurveyQuestionRow>[] = [
    {
      field: 'QuestionName',
      title: 'QUESTION',
      // The name can hold markup, so the cell shows only its text.
      text: ({ QuestionName }) => plainText(QuestionName),
    },
    {
      field: 'DetailID',
      title: 'FEEDBACKFORM',
      text: ({ DetailID }) => this.forms().get(numberOf(DetailID)) ?? '',
    },
    {
      field: 'QuestionCategoryID',
      title: 'CATEGORY',
      text: (row) => this.categories().get(numberOf(row.QuestionCategoryID)) ?? '',
    },
    {
      field: 'QuestionTypeID',
      title: 'TYPE',
      text: ({ QuestionTypeID }) => this.types().get(numberOf(QuestionTypeID)) ?? '',
    },
  ];
  protected readonly commands: readonly RowCommand<SurveyQuestionRow>[] = [
    { title: 'CHANGE', icon: 'edit', act: (row) => this.edited.emit(row) },
    { title: 'DELETE', icon: 'delete', right: 'delete', act: (row) => this.delete(row) },
  ];

  private async delete(row: SurveyQuestionRow): Promise<void> {
    // A declined question and a failed deletion both give false, so nothing is emitted then.
    if (await this.lists.deleteQuestion(row)) this.deleted.emit(numberOf(row.QuestionID));
  }
}

/**
 * If an ID occurs twice, the last name wins.
 */
const namesByID = (options: readonly { readonly ID: number; readonly Name: string }[]) =>
  new Map(options.map(({ ID, Name }) => [ID, Name]));
