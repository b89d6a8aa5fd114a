/*
 * Edits one value of a master, whether new or stored. Three loads feed the form: the masters on
 * offer, the stored record, and the groups of values in the parent masters, which depend on the
 * chosen master. The fields and the ticks start from the stored record and are kept in separate
 * signals until saving joins them. A save loads the record again, lays the entries over it and
 * passes the request to saveRecord, which reports the outcome through the form host.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, firstValueFrom, map, of } from 'rxjs';
import { ask } from '#core/asked-for';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { load } from '#core/load';
import { NotThere, repeatable } from '#core/refusal';
import { injectSay } from '#core/say';
import type { WireRecord } from '#protocol/users/definitions';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { EditForm } from '#ui/edit-form/edit-form';
import { overLatest } from '#ui/edit-form/over-latest';
import { FormHost } from '#ui/edit-form/form-host';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { TickList } from '#ui/tick-list/tick-list';
import { asStored, textOf, writeIDs } from './definition-record';
import { definitionRow } from './definition-rows';
import { saveRecord, type ValueSubject } from './definition-subject';
import { idsOf, parentGroup, readParentValues, readValue, type ValueRow } from './value-record';

/** The form for a value of a master, with the values of other masters to which it belongs. */
@Component({
  selector: 'app-value-editor',
  templateUrl: './value-editor.html',
  imports: [
    ChoiceField,
    EditForm,
    FormField,
    FormRow,
    LoadFailed,
    TickList,
    TranslatePipe,
    Waiting,
  ],
})
export class ValueEditor {
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly host = inject(FormHost);
  private readonly say = injectSay();
  /**
   * Read once while the editor is created, so the host must have its page by then.
   */
  private readonly domainID = this.host.page().visitor.domainID;

  /**
   * Undefined for a new value. This decides whether a record is loaded, whether the master is
   * checked before saving, and whether the entries are merged.
   */
  readonly row = input<ValueRow>();
  readonly subject = input.required<ValueSubject>();

  protected readonly masters = load(
    () => this.subject().places.masters,
    () => this.loadMasters(),
    [],
  );
  protected readonly stored = load<WireRecord>(
    () => this.subject().places.details,
    () => this.loadStored(),
    {},
  );
  /**
   * Entries last until the stored record or the subject changes; then the linked signal builds the
   * form anew from the record.
   */
  protected readonly form = form(
    linkedSignal(() => readValue(this.stored.value(), this.subject().wire)),
    (path) => {
      for (const field of [path.master, path.name]) {
        needed(field);
      }
    },
    { submission: { action: () => this.save() } },
  );
  protected readonly word = computed(() => ({ type: this.say(this.subject().word) }));
  /**
   * A signal of its own lets the groups depend on the master alone, so typing a name doesn't load
   * the parents again.
   */
  protected readonly master = computed(() => this.form.master().value());
  protected readonly groups = load(
    () => this.subject().places.masters,
    () => {
      const { wire } = this.subject();
      const master = this.master();
      // A new value has no master at first, so there is nothing to ask the server for.
      if (!master) return of([]);
      return this.subject()
        .parents(this.domainID, master)
        .pipe(map((rows) => (rows ?? []).map((row) => parentGroup(row, wire))));
    },
    [],
  );
  /** The ticked values of other masters. They are cleared when the master changes. */
  protected readonly ticked = linkedSignal((): ReadonlySet<string> => {
    const { wire } = this.subject();
    const stored = this.stored.value();
    // With stored master 5, choosing 7 gives an empty set, and going back to 5 brings back the
    // stored parents, but not the ticks made by hand.
    if (textOf(stored[wire.values.master]) !== this.master()) return new Set();
    // Reading the groups here makes the ticks follow their arrival, as the stored ids are matched
    // with those in the lists.
    return readParentValues(stored, wire, this.groups.value());
  });

  /**
   * Asks only when ticks would be lost; without any the master changes at once.
   */
  protected readonly mayChangeMaster = async (): Promise<boolean> =>
    !this.ticked().size ||
    this.dialogs.confirm('OTHER_MASTER_QUESTION', { button: 'OTHER_MASTER', isDanger: true });

  /**
   * Leaves out the groups, because they load again after each change of master while the record
   * itself stays.
   */
  protected readonly hasRecord = computed(() => this.masters.isReady() && this.stored.isReady());
  /** Whether the values above have loaded, since a save without them would lose them. */
  protected readonly isReady = computed(() => this.hasRecord() && this.groups.isReady());

  /**
   * Serves the choice in the form and also the check before a new value is saved. Fields are
   * filtered out, and a null reply counts as no masters.
   */
  private loadMasters() {
    const { wire } = this.subject();
    return this.subject()
      .masters(this.domainID)
      .pipe(
        map((rows) =>
          (rows ?? [])
            .map((row) => definitionRow(row, wire))
            .filter(({ kind }) => kind === 'masters')
            .map(({ id, name }) => ({ id, text: name })),
        ),
      );
  }

  private loadStored() {
    const row = this.row();
    if (!row) return of({});
    const { id } = this.subject().wire.values;
    return this.subject()
      .details(this.domainID, row.id)
      .pipe(
        map((reply) => {
          // The details may come as a list or as a single record. An empty list gives undefined,
          // which is treated like null below.
          const details = (Array.isArray(reply) ? reply[0] : reply) as WireRecord | null;
          // Without this check a record that is gone would open as an empty form.
          if (!details || !textOf(details[id])) throw new NotThere(`No value ${row.id}`);
          return details;
        }),
      );
  }

  private async save(): Promise<void> {
    const subject = this.subject();
    // Nothing runs before the request is subscribed to, and each subscription repeats the whole
    // sequence with fresh data.
    const request = defer(async () => {
      const master = this.master();
      const masters = this.row() ? undefined : await repeatable(ask(this.loadMasters()));
      // Nobody would see a value whose master was deleted meanwhile.
      if (masters && !masters.some(({ id }) => id === master)) {
        // Puts the fresh list into the form, so the choice shows that the master is no longer
        // offered.
        this.masters.set(masters);
        throw new NotThere(`No master ${master}`);
      }
      // Loaded again because the record may have changed since the form opened. If it is gone, the
      // error ends the save here.
      const stored = (await ask(this.loadStored())) ?? {};
      return firstValueFrom(subject.save(this.recordOver(stored)));
    });
    await saveRecord(this.host, request, subject.saving, { ...subject, say: this.say });
  }

  private recordOver(stored: WireRecord): WireRecord {
    const { wire } = this.subject();
    const { values } = wire;
    // Gives the opened and the latest record the same shape as the entries, parents included, so
    // that the three can be compared.
    const read = (record: WireRecord) => ({
      ...readValue(record, wire),
      parents: readParentValues(record, wire, this.groups.value()),
    });
    const entered = { ...this.form().value(), parents: this.ticked() };
    // Only a stored value has earlier states to compare with; the entries for a new one are taken
    // as they are.
    const { active_Flag, description, master, name, parents } = this.row()
      ? overLatest(entered, read(this.stored.value()), read(stored))
      : entered;
    // The parents are written below as a list of ids, so the member in which they were read is
    // dropped.
    const { parentIDs: _, ...kept } = stored;
    // The stored members come first so that the entries override them, and members unknown to the
    // form go back unchanged. A new value gets an empty id.
    return {
      ...kept,
      [values.id]: kept[values.id] ?? '',
      [values.master]: master,
      [values.name]: asStored(name, kept[values.name]),
      [values.parents]: writeIDs(parents, idsOf(this.groups.value())),
      description: asStored(description, kept['description']),
      active_Flag,
      ref_Domain_ID: this.domainID,
    };
  }
}
