import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, contentChild, input, TemplateRef } from '@angular/core';
import type { ReplyTable } from '#core/reply-table';
import { injectSay } from '#core/say';
import type { MasterRow } from '#protocol/communication/records';
import { replyText } from '#protocol/reply-text';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { blankOf, type OpenMaster } from './master';
import { MasterForm } from './master-form';

/** The entries of a master, with a form for one of them. */
@Component({
  selector: 'app-master-page',
  template: `
    <app-list-page
      #list
      add="NEW_ENTRY"
      [title]="of().master.title"
      [rowKey]="of().master.code"
      [page]="of().page"
      [rows]="of().rows"
      [columns]="columns()"
      [actions]="actions()"
    >
      <ng-template #form let-row>
        @if (ownForm(); as template) {
          <ng-container
            [ngTemplateOutlet]="template"
            [ngTemplateOutletContext]="{ $implicit: row, list }"
          />
        } @else {
          <app-master-form [of]="of()" [row]="row" />
        }
      </ng-template>
    </app-list-page>
  `,
  imports: [ListPage, MasterForm, NgTemplateOutlet],
})
export class MasterPage {
  private readonly say = injectSay();

  readonly of = input.required<OpenMaster>();
  /** A form that the master's fields can't describe. */
  protected readonly ownForm = contentChild(TemplateRef);

  protected readonly columns = computed((): readonly GridColumn<MasterRow>[] =>
    (this.of().master.columns ?? this.of().master.fields)
      .filter(({ isHidden, kind = '' }) => !isHidden && !['area', 'html', 'secret'].includes(kind))
      .map(({ kind, label, name }, i) => ({
        field: name,
        title: label,
        opens: i === 0,
        isSpare: i > 2,
        ...(kind === 'tick' && { text: (row) => (isOn(row[name]) ? this.say('YES') : '–') }),
      })),
  );
  protected readonly actions = computed((): ListActions<MasterRow> => {
    const { master, page, service } = this.of();
    const { code, logs, paths, says } = master;
    const replies: ReplyTable = {
      DELETED: { type: 'success', text: says.deleted, keep: true },
      '*': { type: 'error', text: 'SOMETHING_WENT_WRONG', keep: true },
    };
    const { question = 'Are you sure you want to delete ?' } = says;
    return {
      name: logs.remove,
      offered: [
        { flag: 'DELETE', right: 'delete', question },
        { flag: 'DELETE', icon: 'delete', right: 'delete', question },
      ],
      whenNone: says.nothing,
      refusal: (rows) =>
        rows.some((row) => String(row[code]).includes(',')) ? says.undeletable : undefined,
      send: (rows) => {
        const { domainID: refDomainID, id: refUserID } = page.visitor;
        const codes = rows.map((row) => String(row[code] ?? '')).join();
        const flag = master.isManaged && { flag: 'DELETE' };
        const record = {
          ...blankOf(master),
          ...master.lists,
          ...flag,
          refUserID,
          refDomainID,
          [code]: codes,
        };
        return service.send(paths.remove, record);
      },
      // A service that is refused stays, without a word.
      ...(master.isManaged
        ? { lines: (reply) => (reply === 'DELETED' ? [{ text: says.deleted }] : []) }
        : { replies: () => replies }),
      keepsTicks: (reply) => !isDeleted(reply),
    };
  });
}

/** Flags come as such, and as 1 and 0. */
export function isOn(flag: unknown): boolean {
  return ['1', 'true'].includes(String(flag).toLowerCase());
}

function isDeleted(reply: unknown): boolean {
  return replyText(reply).toUpperCase() === 'DELETED';
}
