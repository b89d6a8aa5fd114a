import { Component, computed, input, signal } from '@angular/core';
import type { PageVisit } from '#core/open-page';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { MasterForm } from './master-form';
import { type MasterPlan, submission } from './master-plan';

/** One of the lists that competencies are put together from, with its form. */
@Component({
  selector: 'app-competency-master-page',
  template: `
    <app-list-page
      [title]="plan().title"
      [about]="plan().about"
      [emptyTitle]="plan().emptyTitle"
      [add]="plan().add"
      [rowKey]="plan().key"
      [page]="page()"
      [rows]="plan().rows"
      [columns]="plan().columns"
      [sortedBy]="plan().sortedBy"
      [actions]="actions()"
      [(ticked)]="ticked"
    >
      <ng-template #form let-row>
        <app-competency-master-form [plan]="plan()" [row]="row" (closed)="untick()" />
      </ng-template>
    </app-list-page>
  `,
  imports: [ListPage, MasterForm],
})
export class CompetencyMasterPage<Row extends object> {
  readonly page = input.required<PageVisit>();
  readonly plan = input.required<MasterPlan<Row>>();

  protected readonly ticked = signal<ReadonlySet<string>>(new Set());
  protected readonly actions = computed((): ListActions<Row> => {
    const { key, nameOf, noneTicked, remove, removeReplies } = this.plan();
    return {
      name: submission,
      inTickOrder: true,
      nameOf,
      whenNone: noneTicked,
      offered: [
        { flag: 'MODIFY', opens: true },
        { flag: 'DELETE', right: 'delete', question: 'DELETE_MASTERS' },
      ],
      send: (rows) => remove(rows.map((row) => String(row[key])).join()),
      replies: () => removeReplies,
      keepsTicks: (reply) => !/successfully/i.test(String(reply)),
    };
  });

  protected untick(): void {
    this.ticked.set(new Set());
  }
}
