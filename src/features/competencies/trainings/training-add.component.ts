/*
 * Shows a domain's trainings as a list in which they can be added, edited and deleted. Of its
 * three loads, one fills the rows, while the catalogue and the categories serve twice: they go to
 * the editor as they are, and as maps they give the columns names for the codes in the rows. The
 * list page gets the columns and the delete action as data, and opens the editor through the
 * template.
 */
import { Component, computed, inject } from '@angular/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import type { ReplyMeaning } from '#core/reply-table';
import { injectSay } from '#core/say';
import { noCompetencies } from '#data/competencies/competencies-by-type';
import { LnaService } from '#data/competencies/lna.service';
import type { TrainingRow } from '#protocol/competencies/needs-analysis';
import { isOff } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { TrainingEditor } from './training-editor';

/**
 * Serves both a response without an entry of its own and a request that fails, so the user reads
 * the same message in either case.
 */
const failed: ReplyMeaning = { type: 'error', text: 'Something went wrong!!', keep: true };

/** The list of trainings for the needs analysis, with their competencies. */
@Component({
  selector: 'app-trainingadd',
  template: `
    <app-list-page
      title="TRAININGS"
      about="NEEDED_TRAININGS_ABOUT"
      emptyTitle="NO_NEEDED_TRAININGS"
      add="NEW_NEEDED_TRAINING"
      rowKey="trainingID"
      [page]="page"
      [rows]="trainings"
      [columns]="columns"
      [sortedBy]="{ field: 'trainingName' }"
      [actions]="actions"
    >
      <ng-template #form let-row>
        <app-training-editor [row]="row" [catalogue]="catalogue" [categories]="categories" />
      </ng-template>
    </app-list-page>
  `,
  imports: [ListPage, TrainingEditor],
})
export class TrainingAddComponent extends BaseComponent {
  private readonly say = injectSay();
  private readonly service = inject(LnaService);

  protected readonly page = openPage('lna', { component: 'trainingadd' });
  private readonly domainID = this.page.visitor.domainID;
  protected readonly trainings = this.page.load(
    'Get',
    () => this.service.getTrainingList(this.domainID),
    [],
  );
  protected readonly catalogue = this.page.load(
    'Get',
    () => this.service.getCompetencyProficiencyType(this.domainID),
    noCompetencies,
  );
  /**
   * An answer of null counts as no categories. The IDs pass through `numberOf` here and again in
   * the column's lookup, so both sides use the same kind of key.
   */
  protected readonly categories = this.page.load(
    'Get',
    () =>
      this.service
        .getCategoryList({ domainID: this.domainID })
        .pipe(
          map((rows) =>
            (rows ?? []).map(({ categoryID, name }) => ({ id: numberOf(categoryID), text: name })),
          ),
        ),
    [],
  );

  /**
   * Computed, so names that arrive after the trainings still reach the cells.
   */
  private readonly categoryNames = computed(
    () => new Map(this.categories.value().map(({ id, text }) => [id, text])),
  );
  private readonly competencyNames = computed(
    () =>
      new Map(
        this.catalogue
          .value()
          .competency.map(({ competencyCode, competencyName }) => [competencyCode, competencyName]),
      ),
  );
  protected readonly columns: readonly GridColumn<TrainingRow>[] = [
    { field: 'trainingName', title: 'TRAINING_NAME', opens: true },
    {
      field: 'categoryID',
      title: 'CATEGORY',
      // Gives undefined for a training without a category, and for a category that the map lacks.
      value: ({ categoryID }) => this.categoryNames().get(numberOf(categoryID)),
    },
    {
      field: 'competency',
      title: 'COMPETENCIES',
      // A code that the catalogue lacks stands for itself. If only C-22 were known, as "Planning",
      // the codes C-22 and C-23 would read "Planning, C-23".
      value: ({ competency = [] }) =>
        competency
          .map(({ competencyCode }) => this.competencyNames().get(competencyCode) ?? competencyCode)
          .join(', '),
    },
    {
      field: 'IsActive',
      title: 'STATUS',
      // Asks for off and not for on, so a training without the flag counts as active, as it does
      // in the editor.
      text: ({ IsActive }) => this.say(isOff(IsActive) ? 'INACTIVE' : 'ACTIVE'),
      isSpare: true,
    },
  ];
  /**
   * The response has to match "Training(s) Deleted" letter for letter, since `*` turns any other
   * into an error.
   */
  protected readonly actions: ListActions<TrainingRow> = {
    name: 'Delete',
    offered: [
      { flag: 'DELETE', icon: 'delete', right: 'delete', question: 'DELETE_NEEDED_TRAINING' },
    ],
    // One request deletes all the given rows: the IDs 4 and 9 go out as "4,9".
    send: (rows) =>
      this.service.deleteTraining({
        trainingIDs: rows.map(({ trainingID }) => trainingID).join(),
        domainID: this.domainID,
        Action: 'DELETE',
        response: '',
      }),
    replies: {
      field: 'response',
      words: {
        'Training(s) Deleted': { type: 'success', text: 'Training Deleted', keep: true },
        '*': failed,
      },
    },
    failure: failed,
  };
}
