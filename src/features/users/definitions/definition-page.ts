/*
 * Shows masters and fields in one list, with the editor as the form of a row, and sends actions on
 * ticked rows. Whoever uses it passes the page visit, the loaded rows and a subject, whose texts,
 * wire names and requests make the same page serve users or companies. An action is split by kind
 * into at most two requests, and their results are joined into one list of messages.
 */
import { Component, computed, inject, input } from '@angular/core';
import { forkJoin, map } from 'rxjs';
import { GlobalErrorHandler } from '#core/global-error-handler';
import type { Loaded } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { DefinitionEditor } from './definition-editor';
import { type DefinitionRow, offeredActions, resultLines } from './definition-rows';
import type { DefinitionSubject } from './definition-subject';

/** The list of masters and fields that describe users or companies. */
@Component({
  selector: 'app-definition-page',
  template: `
    <app-list-page
      [emptyTitle]="say('NO_DEFINITIONS', type())"
      [emptyText]="say('NO_DEFINITIONS_TEXT', type())"
      add="NEW_DEFINITION"
      rowKey="id"
      exportedBy="name"
      [title]="title()"
      [about]="about()"
      [page]="page()"
      [rows]="definitions()"
      [columns]="columns"
      [sortedBy]="subject().sortedBy"
      [actions]="actions()"
    >
      <ng-template #form let-row>
        <app-definition-editor [row]="row" [subject]="subject()" [definitions]="definitions()" />
      </ng-template>
    </app-list-page>
  `,
  imports: [DefinitionEditor, ListPage],
})
export class DefinitionPage {
  private readonly errors = inject(GlobalErrorHandler);
  protected readonly say = injectSay();

  readonly page = input.required<PageVisit>();
  readonly subject = input.required<DefinitionSubject>();
  readonly definitions = input.required<Loaded<readonly DefinitionRow[]>>();

  /**
   * Fills the subject's translated word into the title, the text below it and the texts of an
   * empty list.
   */
  protected readonly type = computed(() => ({ type: this.say(this.subject().word) }));
  protected readonly title = computed(() => this.say(this.subject().title, this.type()));
  protected readonly about = computed(() => this.say(this.subject().about, this.type()));
  protected readonly columns: readonly GridColumn<DefinitionRow>[] = [
    { field: 'name', title: 'NAME', opens: true },
    { field: 'kind', title: 'DEFINITION_KIND', text: ({ kind }) => this.kindText(kind) },
    { field: 'control', title: 'CONTROL_TYPE', isSpare: true },
    { field: 'state', title: 'STATUS', text: ({ state }) => this.say(state) },
  ];
  protected readonly actions = computed((): ListActions<DefinitionRow> => {
    const subject = this.subject();
    const page = this.page();
    return {
      name: subject.managing[2],
      offered: offeredActions(subject, 'MASTERS', this.say),
      inTickOrder: true,
      // Masters and fields have their own requests and member names, so the ticked rows are split.
      // With the masters CM1 and CM2 and the field F1 ticked, one body has the ids "CM1,CM2" and
      // the other "F1".
      send: (rows, action) => {
        const requests = (['masters', 'fields'] as const).flatMap((kind) => {
          const own = rows.filter((row) => row.kind === kind);
          const names = subject.wire.bulk[kind];
          const domain = { ref_Domain_ID: page.visitor.domainID };
          const body = {
            ...domain,
            [names.ids]: own.map(({ id }) => id).join(),
            [names.action]: action,
          };
          // Carries just the rows of this request, from which the result lines take the names for
          // the returned ids.
          const way = { errors: this.errors, rows: own, say: this.say };
          // A kind without ticked rows adds nothing, so no request goes out with an empty list of
          // ids.
          return own.length ? [resultLines(subject.manage(kind, body), kind, subject, way)] : [];
        });
        // Waits for both requests and puts the lines of masters before those of fields. A failed
        // request has already become a line of its own, so it doesn't discard the results of the
        // other. Without any rows this would complete without a value.
        return forkJoin(requests).pipe(map((lines) => lines.flat()));
      },
      // The cast only satisfies the type and checks nothing at run time, so what is sent above
      // must go on returning message lines.
      lines: (lines) => lines as ReturnType<NonNullable<ListActions<DefinitionRow>['lines']>>,
    };
  });

  private kindText(kind: DefinitionRow['kind']): string {
    return this.say(kind === 'masters' ? 'MASTER' : 'FIELD');
  }
}
