/*
 * Shows one master as a list with a form, whichever master the parent hands in through `of`. The
 * columns and the delete actions are computed from that master's fields, messages and flags, so
 * what differs between lists stays in their definitions. Rows come from the open master and
 * deletions go back through its `remove`. Its tenant signal, which the choice field sets, says
 * whose entries a deletion concerns. A template in the page's content replaces the standard form.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, contentChild, input, output, TemplateRef } from '@angular/core';
import { map } from 'rxjs';
import type { ReplyTable } from '#core/reply-table';
import { injectSay } from '#core/say';
import type { MasterRow } from '#protocol/communication/records';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { FormRow } from '#ui/form-row/form-row';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { choicesFor, isTicked, type OpenMaster, plainCode } from './master';
import { exactWord, MasterForm, unsaved } from './master-form';

/** The list of a master's entries, with their form. */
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
      (left)="left.emit()"
    >
      @if (of().tenants().length) {
        <div class="search-fields ant-form-vertical fields">
          <app-form-row label="DOMAIN" for="tenant">
            <app-choice-field
              id="tenant"
              [list]="of().tenants()"
              [value]="of().tenant()"
              (valueChange)="of().tenant.set($event)"
            />
          </app-form-row>
        </div>
      }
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
  imports: [ChoiceField, FormRow, ListPage, MasterForm, NgTemplateOutlet],
})
export class MasterPage {
  private readonly say = injectSay();

  readonly of = input.required<OpenMaster>();
  /** Called when the user comes back from the form without a save. */
  readonly left = output();
  /** The template for a form of its own, if the master's fields aren't enough. */
  protected readonly ownForm = contentChild(TemplateRef);

  /**
   * Hidden fields have no column, nor do those of the kinds area, html and secret. The index
   * counts what is left after that filter: the first column opens the entry, and those from the
   * fourth on are spare.
   */
  protected readonly columns = computed((): readonly GridColumn<MasterRow>[] =>
    this.of()
      .master.fields.filter(
        ({ isHidden, kind = '' }) => !isHidden && !['area', 'html', 'secret'].includes(kind),
      )
      .map((field, i) => {
        const { kind, label, name } = field;
        // Both sides are compared in capitals, so a row with 'ab1' finds the choice 'AB1'. Reading
        // the choices here makes the columns compute again once they load; until then a cell shows
        // the raw code.
        const names = new Map(
          choicesFor(this.of(), name).map(({ id, text }) => [plainCode(id), text ?? '']),
        );
        return {
          field: name,
          title: label,
          opens: i === 0,
          isSpare: i > 2,
          ...(kind === 'tick' && { text: (row) => (isTicked(field, row) ? this.say('YES') : '–') }),
          ...(kind === 'choice' && {
            text: (row) => names.get(plainCode(row[name])) ?? String(row[name] ?? ''),
          }),
        };
      }),
  );
  protected readonly actions = computed((): ListActions<MasterRow> => {
    const { master, page, remove, tenant } = this.of();
    const { code, logs, says } = master;
    const stay = master.isManaged ? { stays: 3000 } : { keep: true };
    const replies: ReplyTable = {
      DELETED: { type: 'success', text: says.deleted, ...stay },
      '*': unsaved,
    };
    const { question = 'Are you sure you want to delete ?' } = says;
    return {
      name: logs.remove,
      offered: [
        { flag: 'DELETE', right: 'delete', question },
        { flag: 'DELETE', icon: 'delete', right: 'delete', question },
      ],
      inTickOrder: true,
      whenNone: says.nothing,
      // The codes travel as one text joined by commas, so a code such as 'A,B' would read as two.
      refusal: (rows) =>
        rows.some((row) => String(row[code]).includes(',')) ? says.undeletable : undefined,
      send: (rows) => {
        const { id: refUserID } = page.visitor;
        const refDomainID = tenant();
        const codes = rows.map((row) => String(row[code] ?? '')).join();
        const flag = master.isManaged && { flag: 'DELETE' };
        // Later members win, so the order matters: the flag has to follow `blank`, whose own flag
        // may be 'INSERT', and the joined codes have to replace the empty code of `blank`.
        const record = {
          ...master.blank,
          ...master.lists,
          ...flag,
          refUserID,
          refDomainID,
          [code]: codes,
        };
        const reply = remove(record);
        // Only the reply of a managed master goes through `exactWord`; other replies pass on as
        // they come.
        return master.isManaged ? reply.pipe(map(exactWord)) : reply;
      },
      replies,
    };
  });
}
