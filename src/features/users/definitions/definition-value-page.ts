/*
 * Shows the values of masters as a list and connects it to the editor form and to the actions on
 * several rows. The visit, the subject and the loaded rows come in as inputs, so the page requests
 * no list itself. The subject supplies the words, the first order, the member names of the request
 * and the handling of ticks. An action runs through send, which makes one body for all given rows,
 * to the subject's manage and then to resultLines.
 */
import { Component, computed, inject, input } from '@angular/core';
import { GlobalErrorHandler } from '#core/global-error-handler';
import type { Loaded } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import type { MessageLine } from '#ui/message-lines/message-lines';
import { offeredActions, resultLines } from './definition-rows';
import type { ValueSubject } from './definition-subject';
import { ValueEditor } from './value-editor';
import type { ValueRow } from './value-record';

/** The list of values in the masters of users or companies. */
@Component({
  selector: 'app-definition-value-page',
  template: `
    <app-list-page
      about="VALUES_TEXT"
      [emptyTitle]="say('NO_VALUES', type())"
      [emptyText]="say('NO_VALUES_TEXT', type())"
      add="NEW_VALUE"
      rowKey="id"
      exportedBy="name"
      [title]="title()"
      [page]="page()"
      [rows]="values()"
      [columns]="columns"
      [sortedBy]="subject().sortedBy"
      [actions]="actions()"
    >
      <ng-template #form let-row>
        <app-value-editor [row]="row" [subject]="subject()" />
      </ng-template>
    </app-list-page>
  `,
  imports: [ListPage, ValueEditor],
})
export class DefinitionValuePage {
  private readonly errors = inject(GlobalErrorHandler);
  protected readonly say = injectSay();

  readonly page = input.required<PageVisit>();
  readonly subject = input.required<ValueSubject>();
  readonly values = input.required<Loaded<readonly ValueRow[]>>();

  protected readonly type = computed(() => ({ type: this.say(this.subject().word) }));
  protected readonly title = computed(() => this.say(this.subject().title, this.type()));
  protected readonly columns: readonly GridColumn<ValueRow>[] = [
    { field: 'name', title: 'NAME', opens: true },
    { field: 'master', title: 'MASTER' },
    { field: 'state', title: 'STATUS', text: ({ state }) => this.say(state) },
  ];
  protected readonly actions = computed((): ListActions<ValueRow> => {
    const subject = this.subject();
    const page = this.page();
    // The wire names the two members that carry the ids and the flag, so the computed keys in the
    // body follow the subject.
    const { ids, action } = subject.wire.bulk.values;
    return {
      name: subject.managing[2],
      takesNone: subject.isLoose,
      keepsTicks: subject.isLoose,
      offered: offeredActions(subject, 'MASTERDATAS', this.say),
      inTickOrder: true,
      send: (rows, flag) => {
        const ref_Domain_ID = page.visitor.domainID;
        // The ids travel as one text: rows 4 and 7 give "4,7", and no rows give an empty text,
        // which a loose subject also sends.
        const body = { ref_Domain_ID, [ids]: rows.map(({ id }) => id).join(), [action]: flag };
        const way = { errors: this.errors, rows, say: this.say };
        return resultLines(subject.manage(body), 'values', subject, way);
      },
      // The cast is unchecked, so it holds only as long as send yields message lines.
      lines: (lines) => lines as readonly MessageLine[],
    };
  });
}
