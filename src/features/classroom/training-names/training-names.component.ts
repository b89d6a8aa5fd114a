/*
 * Lists the training names of the visitor's domain and offers to add, change and delete them.
 * Three lists load separately: the names fill the grid, the categories feed the form, and the
 * topics serve both the form and a column. `rows` is what the list page gets in place of the plain
 * loader, so that a reload reaches the other two lists as well. The fields are set up from top to
 * bottom, and later ones use earlier ones.
 */
import { Component, computed, inject } from '@angular/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { renewShown, whenBack } from '#core/when-back';
import type { TrainingNameRow } from '#protocol/classroom/masters';
import { numberOf } from '#protocol/number-of';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { topicRows } from '#ui/pick-tree/topic-rows';
import { AddModifyTrainingService } from '../add-modify-training.service';
import { categoryChoices } from '../master-choices';
import { opened, TrainingNameEditor } from './training-name-editor';

/** The list of training names, under which batches are held. */
@Component({
  selector: 'app-classroomtrainingmodule',
  template: `
    <app-list-page
      title="TRAINING_NAMES"
      emptyTitle="NO_TRAINING_NAMES"
      add="NEW_TRAINING_NAME"
      rowKey="trainingID"
      [page]="page"
      [rows]="rows"
      [columns]="columns"
      [sortedBy]="{ field: 'trainingName' }"
      [actions]="actions"
      (left)="trainings.reload()"
    >
      <ng-template #form let-row>
        <app-training-name-editor [row]="row" [categories]="categories" [topics]="topics" />
      </ng-template>
    </app-list-page>
  `,
  imports: [ListPage, TrainingNameEditor],
})
export class TrainingNamesComponent extends BaseComponent {
  private readonly service = inject(AddModifyTrainingService);

  protected readonly page = openPage(opened);
  /**
   * Stands above the loaders because their requests use it, and below `page`, from which it comes.
   */
  private readonly domainID = this.page.visitor.domainID;
  protected readonly categories = load(
    ['classroomtraining', 'TMSAdminViewComponent', 'Certificate List'],
    () =>
      this.service
        .getSetCategoryList('GET', { domainID: this.domainID })
        .pipe(map(categoryChoices)),
    [],
  );
  /**
   * Used twice: as the rows of the form's tree, and by `topicNames` for the column.
   */
  protected readonly topics = load(
    ['classroomtraining', 'TMSAdminViewComponent', 'Certificate List'],
    () => this.service.getSetTopicList('GET', { domainID: this.domainID }).pipe(map(topicRows)),
    [],
  );
  protected readonly trainings = load(
    ['classroomtrainingmodule', 'traningnamelist.component', 'getTraningList()'],
    () => this.service.getTraningNameList(this.domainID),
    [],
  );
  /** The rows. After a save or deletion, all lists of the page load again. */
  protected readonly rows = {
    ...this.trainings,
    // Comes after the spread, so that it replaces the loader's own `reload`.
    reload: () => {
      this.categories.reload();
      this.topics.reload();
      this.trainings.reload();
    },
    renew: () => this.trainings.reload(), // an open form still needs the other lists
  };

  /**
   * The names of topics by id. It is computed again when the topics load, so a new topic's name
   * shows without loading the trainings again.
   */
  private readonly topicNames = computed(
    () => new Map(this.topics.value().map(({ id, text }) => [id, text])),
  );
  protected readonly columns: readonly GridColumn<TrainingNameRow>[] = [
    { field: 'trainingName', title: 'TRAINING_NAME', opens: true },
    { field: 'categoryName', title: 'CATEGORY' },
    {
      field: 'topicID',
      title: 'TRAINING_TOPIC',
      // A training holds only the topic's id, made a string here to match the keys. Until the
      // topics have arrived, or if the id isn't among them, the result is undefined.
      value: ({ topicID }) => this.topicNames().get(String(topicID)),
    },
  ];
  protected readonly actions: ListActions<TrainingNameRow> = {
    name: ['classroomtrainingmodule', 'trainingname.component', 'deleteTraining()'],
    offered: [
      { flag: 'DELETE', icon: 'delete', right: 'delete', question: 'DELETE_TRAINING_NAME' },
    ],
    // Sends the id of the first row only, as a single number.
    send: ([row]) =>
      this.service.trainingManage({
        domainID: this.domainID,
        Action: 'DELETE',
        response: '',
        trainingIDs: numberOf(row?.trainingID),
      }),
    replies: {
      field: 'response',
      words: {
        'Training(s) Deleted': {
          type: 'success',
          text: 'Training Name Deleted',
          keep: true,
          log: opened,
        },
        '*': { type: 'error', text: 'Something went wrong!!', keep: true, log: opened },
      },
    },
  };

  /**
   * Only the lists that the form offers are renewed on return. The names are left alone, and so is
   * the draft in the open form.
   */
  constructor() {
    super();
    // Who misses a category or topic adds it in another tab, and comes back to his open form.
    whenBack(() => renewShown(this.categories, this.topics));
  }
}
