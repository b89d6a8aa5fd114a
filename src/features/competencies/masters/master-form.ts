/*
 * Edits one entry of a list as plain texts and turns them back into values for saving. An existing
 * entry is fetched again first if the plan can do so, and once more just before saving, so that
 * the typed texts are laid over the latest state. Unsaved values are mirrored into `record` for
 * the page around the form.
 */
import { Component, computed, effect, inject, input, linkedSignal, model } from '@angular/core';
import { form, FormField, validateTree } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ask } from '#core/asked-for';
import { load } from '#core/load';
import { readReply } from '#core/reply-table';
import { isOff } from '#protocol/is-on';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
import { overLatest } from '#ui/edit-form/over-latest';
import { FormRow } from '#ui/form-row/form-row';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { failed, type MasterPlan, submission } from './master-plan';

/**
 * Null and undefined become '', but 0 stays “0”.
 */
const textOf = (value: unknown) => String((value as string | number | null | undefined) ?? '');

/** The form for an entry of one of the lists. */
@Component({
  selector: 'app-competency-master-form',
  templateUrl: './master-form.html',
  styleUrl: './master-form.css',
  imports: [ChoiceField, EditForm, FormField, FormRow, LoadFailed, TranslatePipe],
})
export class MasterForm<Row extends object> {
  private readonly list = inject(FormHost);

  readonly plan = input.required<MasterPlan<Row>>();
  /** The entry; undefined for a new one. */
  readonly row = input<Row>();
  /** The values in the form, until they are saved. */
  readonly record = model<Partial<Row>>({});

  /**
   * Requests nothing for a new entry or a plan without `stored`.
   */
  protected readonly stored = load(
    submission,
    () => {
      const row = this.row();
      return row && this.plan().stored?.(row);
    },
    undefined,
  );
  /**
   * The form must wait for the stored entry, because its arrival resets the texts.
   */
  protected readonly isReady = computed(
    () => !this.row() || !this.plan().stored || this.stored.isReady(),
  );
  private readonly current = computed(() => this.stored.value() ?? this.row());
  protected readonly name = computed(() => {
    const row = this.row();
    return row ? this.plan().nameOf(row) : '';
  });

  protected readonly form = form(
    linkedSignal(() => this.textsOf(this.current())),
    (path) =>
      validateTree(path, ({ fieldTree, value }) =>
        this.plan().fields.flatMap(({ missing, name }) => {
          const field = fieldTree[name];
          // Spaces alone count as missing.
          const isMissing = missing && !value()[name]?.trim();
          return isMissing ? { kind: 'required', message: missing, fieldTree: field } : [];
        }),
      ),
    { submission: { action: () => this.save() } },
  );

  constructor() {
    // Runs on opening too, so `record` is filled before anything is typed.
    effect(() => this.record.set(this.valuesOver(this.current())));
  }

  private save(): Promise<void> {
    const { insert, addReplies, keepsTicks, change, modifyReplies, stored } = this.plan();
    const isNew = !this.row();
    const replies = isNew ? addReplies : modifyReplies;
    const request = async (listed?: Row) => {
      // Falls back from the entry fetched now to the listed row, then to the one opened. For a new
      // entry this ends in undefined.
      const latest = (listed && stored ? await ask(stored(listed)) : listed) ?? this.current();
      const reply = await firstValueFrom((isNew ? insert : change)(this.valuesOver(latest)));
      if (readReply(reply, replies).meaning.type === 'success') {
        // Otherwise the next deletion would send values that are already saved.
        this.record.set({});
        if (!(isNew && keepsTicks)) this.list.untick();
      }
      return reply;
    };
    return this.list.save(submission, request, replies, failed);
  }

  private textsOf(row: Row | undefined): Record<string, string> {
    return Object.fromEntries(this.plan().fields.map(({ name }) => [name, textOf(row?.[name])]));
  }

  /** The values to save over a stored entry. Unchanged ones go back as they were stored. */
  private valuesOver(row: Row | undefined): Partial<Row> {
    const { fields, key } = this.plan();
    const opened = this.textsOf(this.current());
    // Given the typed, the opened and the latest texts, so that the user's edits can be told from
    // changes made elsewhere.
    const typed = overLatest(this.form().value(), opened, this.textsOf(row));
    const { Is_Active } = (row ?? {}) as { readonly Is_Active?: boolean };
    // A new entry gets neither key nor state. For a stored one, whatever isn't off is sent as
    // true.
    const same = row ? { [key]: row[key], Is_Active: !isOff(Is_Active) } : {};
    const entered = fields.map(({ name }) => {
      const before = row?.[name];
      // Compared as text: a null description shows as '' and, left alone, goes back as null.
      return [name, typed[name] === textOf(before) ? before : typed[name]];
    });
    // An undefined value would overwrite the blank record's default when the plan spreads these
    // values over it.
    const known = [...Object.entries(same), ...entered].filter(([, value]) => value !== undefined);
    return Object.fromEntries(known) as Partial<Row>;
  }
}
