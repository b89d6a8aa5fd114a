/*
 * Shows a list described by a plan, with a form for its entries and the actions on ticked rows.
 * The form writes its unsaved values into `record`, which lives here and so outlasts the form. The
 * next deletion sends them along, and a successful one empties them.
 */
import { Component, computed, input, signal, viewChild } from '@angular/core';
import { tap } from 'rxjs';
import type { PageVisit } from '#core/open-page';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { MasterForm } from './master-form';
import { failed, type MasterPlan, submission } from './master-plan';

/**
 * Judges by the wording, in any case: “Competency Type added successfully” counts as done.
 */
const isDone = (reply: unknown) => /successfully/i.test(String(reply));

/** One of the lists for competencies, with its form. */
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
    >
      <ng-template #form let-row>
        <app-competency-master-form [plan]="plan()" [row]="row" [(record)]="record" />
      </ng-template>
    </app-list-page>
  `,
  imports: [ListPage, MasterForm],
})
export class CompetencyMasterPage<Row extends object> {
  readonly page = input.required<PageVisit>();
  readonly plan = input.required<MasterPlan<Row>>();

  private readonly list = viewChild.required<ListPage<Row>>(ListPage);
  /** The unsaved values of the last form, which are sent with the next deletion. */
  protected readonly record = signal<Partial<Row>>({});
  /**
   * `record` is read in `send` and not while computing, so typing in the form doesn't rebuild the
   * actions.
   */
  protected readonly actions = computed((): ListActions<Row> => {
    const { key, nameOf, noneTicked, remove, removeReplies } = this.plan();
    return {
      name: submission,
      inTickOrder: true,
      nameOf,
      whenNone: noneTicked,
      offered: [
        { flag: 'MODIFY', act: ([row]) => this.list().open(row) },
        { flag: 'DELETE', right: 'delete', question: 'DELETE_MASTERS' },
      ],
      // Joins the keys with commas in the order of the rows, as in “M-1,M-2”. After a refusal the
      // record stays for the next attempt.
      send: (rows) =>
        remove(rows.map((row) => String(row[key])).join(), this.record()).pipe(
          tap((reply) => isDone(reply) && this.record.set({})),
        ),
      replies: removeReplies,
      failure: failed,
    };
  });
}
