import { Component, inject } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { TrainingBatchSearchService } from '#data/classroom/training-batch-search.service';
import type { TrainingBatchSearchRow } from '#protocol/classroom/batches';
import { yearFirst } from '#protocol/dates';
import type { RowCommand } from '#ui/admin-grid/admin-grid';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { ListPage } from '#ui/list-page/list-page';
import { copyOf } from '../batch-editor/addressed-batch';

/** The batches of all trainings. */
@Component({
  selector: 'app-training-batch-list',
  template: `
    <app-list-page
      title="TRAINING_BATCHES"
      emptyTitle="NO_BATCHES"
      add="CREATECLASSROOMTRAINING"
      exportedBy="TrainingBatchID"
      [addPage]="editor('0')"
      [page]="page"
      [rows]="batches"
      [columns]="columns"
      [commands]="commands"
      [sortedBy]="{ field: 'batchTiming', isDescending: true }"
    />
  `,
  imports: [ListPage],
})
export class TrainingBatchListComponent extends BaseComponent {
  private readonly _trainingService = inject(TrainingBatchSearchService);

  protected readonly page = openPage('classroomtraining', {
    component: 'TrainingBatchListComponent',
  });
  protected readonly batches = this.page.load(
    'getBatchList',
    () => this._trainingService.getBatchList(this.page.visitor.domainID),
    [],
  );
  protected readonly columns: readonly GridColumn<TrainingBatchSearchRow>[] = [
    {
      field: 'TrainingName',
      title: 'TRAINING_NAME',
      opens: ({ TrainingBatchID }) => this.editor(this.encrypted(TrainingBatchID)),
    },
    { field: 'BatchID', title: 'BATCH_ID' },
    { field: 'CategoryName', title: 'CATEGORY', isSpare: true },
    { field: 'VenueName', title: 'PLACE', isSpare: true },
    {
      field: 'batchTiming',
      title: 'FIRST_DAY',
      value: ({ batchTiming }) => yearFirst(batchTiming?.[0]?.sessionStartDate),
    },
  ];
  protected readonly commands: readonly RowCommand<TrainingBatchSearchRow>[] = [
    {
      title: 'COPY',
      icon: 'copy',
      act: ({ TrainingBatchID }) =>
        void this._base._navigation.navigate(this.editor(this.encrypted(copyOf(TrainingBatchID)))),
    },
  ];

  protected editor(id: string): string[] {
    return ['classroomtraining', 'tmsadminview', id];
  }

  private encrypted(id: number | string): string {
    return this._base._encryptedStorage.addressId(id);
  }
}
