/*
 * Loads people from an observable that the parent supplies and shows them in a grid within a
 * dialog. The count appears only once the rows are there and not empty; otherwise the grid speaks
 * for itself. Closing is merely passed on, so the parent has to take the dialog away.
 */
import { Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { map } from 'rxjs';
import { load } from '#core/load';
import { injectSay } from '#core/say';
import { AdminGrid } from '../admin-grid/admin-grid';
import { DialogFrame } from '../dialog-frame/dialog-frame';
import { columnsAsSent } from '../report-grid/report-columns';

/** The people of an audience over the page: how many there are, then who. */
@Component({
  selector: 'app-audience-members',
  template: `
    <app-dialog-frame [title]="title()" [params]="{ name: name() }" (closed)="closed.emit()">
      @if (members.isReady() && members.value().length) {
        <p>{{ 'MEMBERS_COUNT' | translate: { count: members.value().length } }}</p>
      }
      <app-admin-grid emptyTitle="NO_MEMBERS" [rows]="members" [columns]="columns()" />
    </app-dialog-frame>
  `,
  imports: [AdminGrid, DialogFrame, TranslatePipe],
  host: { '[attr.title]': 'null' },
})
export class AudienceMembers {
  private readonly say = injectSay();

  readonly title = input.required<string>();
  readonly name = input('');
  readonly request = input.required<Observable<readonly object[]>>();
  readonly closed = output();

  /**
   * The request is read inside the function because a required input has no value yet while fields
   * are initialised. The cast changes only the type, not the rows.
   */
  protected readonly members = load(
    'unlogged',
    () => this.request().pipe(map((people) => people as Record<string, unknown>[])),
    [],
  );
  /**
   * Derived from the rows themselves, so the columns are worked out again when the people arrive.
   */
  protected readonly columns = computed(() => columnsAsSent(this.members.value(), this.say));
}
