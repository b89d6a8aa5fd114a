import {
  Component,
  computed,
  inject,
  Injector,
  input,
  linkedSignal,
  type OnInit,
} from '@angular/core';
import { type FieldTree, form, FormField, type SchemaPath } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import type { ReplyMeaning, ReplyTable } from '#core/reply-table';
import type { MasterRow } from '#protocol/communication/records';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
import { overLatest } from '#ui/edit-form/over-latest';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { SecretRow } from '#ui/form-row/secret-row';
import { RichText } from '#ui/rich-text/rich-text';
import { injectTellGaps } from '../tell-gaps';
import {
  type AnyMaster,
  isTicked,
  type MasterField,
  offersFor,
  type OpenMaster,
  plainCode,
} from './master';

/** The message for a save that was refused, or got no answer. */
export const unsaved: ReplyMeaning = { type: 'error', text: 'SOMETHING_WENT_WRONG', keep: true };

export function savedReplies({ added, stays, taken, updated }: AnyMaster['says']): ReplyTable {
  return {
    INSERTED: { type: 'success', text: added, keep: true, stays },
    UPDATED: { type: 'success', text: updated, keep: true, stays },
    ...(taken && { [taken[0]]: { type: 'error', text: taken[1], keep: true } }),
    '*': unsaved,
  };
}

const stays = 3000;
const managed: ReplyTable = {
  CREATED: { type: 'success', text: 'SERVICECREATED', stays },
  UPDATED: { type: 'success', text: 'SERVICEUPDATED', stays },
  DELETED: { type: 'success', text: 'SERVICEDELETED', stays },
  IDENTIFIER_EXIST: { type: 'error', text: 'SERVICEIDNTEXIST', stays },
  '*': { type: 'error', text: 'SERVICEINVALID', stays },
};

/** The reply if it is a single word, which is compared exactly; "-" for anything else. */
export function exactWord(reply: unknown): string {
  return typeof reply === 'string' && reply in managed ? reply : '-';
}

type Values = Readonly<Record<string, string | boolean>>;

/** The form for an entry of a master. */
@Component({
  selector: 'app-master-form',
  templateUrl: './master-form.html',
  imports: [ChoiceField, EditForm, FormField, FormRow, RichText, SecretRow, TranslatePipe],
})
export class MasterForm implements OnInit {
  private readonly injector = inject(Injector);
  private readonly list = inject(FormHost);
  private readonly tellGaps = injectTellGaps();

  readonly of = input.required<OpenMaster>();
  /** The entry; undefined for a new one. */
  readonly row = input<MasterRow>();

  protected readonly title = computed(() => (this.row() ? 'CHANGE_ENTRY' : 'NEW_ENTRY'));
  /** Created once the master is known. */
  protected form!: FieldTree<Values>;
  protected readonly offers = computed(() => {
    const row = this.row();
    const fields = this.of().master.fields.map(({ name }) => name);
    return Object.fromEntries(
      fields.map((name) => [name, offersFor(this.of(), name, row?.[name])]),
    );
  });

  ngOnInit(): void {
    const { choices, master } = this.of();
    if (master.isManaged) {
      this.list.untick();
      const offered = this.row() ? [] : Object.values(choices);
      for (const list of offered) if ('reload' in list) list.reload();
    }
    this.form = form(
      linkedSignal(() => this.valuesOf(this.row() ?? this.of().master.blank)),
      (path) => {
        for (const { isNeeded, name } of this.of().master.fields) {
          const field = path[name];
          if (isNeeded && field) needed(field as SchemaPath<string>);
        }
      },
      {
        submission: {
          action: () => this.createNewRecord(),
          onInvalid: () => {
            const { gaps } = this.of().master.says;
            if (gaps) this.tellGaps(gaps);
          },
        },
        injector: this.injector,
      },
    );
  }

  protected text(name: string): FieldTree<string> {
    return this.form[name] as unknown as FieldTree<string>;
  }

  protected flag(name: string): FieldTree<boolean> {
    return this.form[name] as unknown as FieldTree<boolean>;
  }

  private createNewRecord(): Promise<void> {
    const { master, save } = this.of();
    if (!master.isManaged) {
      const request = (latest?: MasterRow) => save(this.recordOver(latest));
      return this.list.save(master.logs.save, request, savedReplies(master.says), unsaved);
    }
    const flag = this.row() ? 'UPDATE' : 'INSERT';
    const request = (latest?: MasterRow) =>
      save({ ...this.recordOver(latest), flag }).pipe(map(exactWord));
    return this.list.save(master.logs.save, request, managed);
  }

  private recordOver(latest: MasterRow | undefined): MasterRow {
    const { master, page, tenant } = this.of();
    const row = { ...master.blank, ...latest };
    const opened = this.valuesOf(this.row() ?? master.blank);
    const stored = this.valuesOf(latest ?? master.blank);
    const values = overLatest(this.form().value(), opened, stored);
    const empty = master.fields.filter(({ name }) => !values[name]);
    const secrets = empty.filter(({ kind }) => kind === 'secret');
    const unchosen = empty.filter(({ kind }) => kind === 'choice');
    const { id: refUserID } = page.visitor;
    const ids = { refUserID, refDomainID: tenant(), ...master.ownIDs?.(row) };
    return {
      ...row,
      ...values,
      ...Object.fromEntries(secrets.map(({ name }) => [name, row[name] ?? ''])),
      ...Object.fromEntries(unchosen.map(({ name }) => [name, master.blank[name]])),
      ...master.always,
      ...ids,
      ...Object.fromEntries((master.textIDs ?? []).map((name) => [name, String(ids[name])])),
    };
  }

  private valuesOf(row: MasterRow): Values {
    return Object.fromEntries(
      this.of().master.fields.map((field) => [field.name, this.startOf(field, row)]),
    );
  }

  private startOf(field: MasterField<never>, row: MasterRow): string | boolean {
    const { kind, name } = field;
    if (kind === 'secret') return '';
    if (kind === 'tick') return isTicked(field, row);
    const own = String(row[name] ?? '');
    if (kind !== 'choice') return own;
    // An entry may contain the word that means no choice.
    return plainCode(own.trim()) === plainCode(this.of().master.blank[name]) ? '' : own;
  }
}
