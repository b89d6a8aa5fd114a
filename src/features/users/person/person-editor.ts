/*
 * Loads what the form of a person needs, checks what was entered and saves it. The record comes
 * first, as its type decides which fields and masters are asked for; the masters' values follow,
 * while the rights profiles load on their own. A save first looks for faults, then asks about
 * profiles that may go, and then reads the record again. What was entered is combined with that
 * latest record before the subject sends it.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, firstValueFrom, map, of } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { ask } from '#core/asked-for';
import { injectSay } from '#core/say';
import { isOn } from '#protocol/is-on';
import {
  RegistrationFormUtil,
  type UserFieldDefinition,
} from '#protocol/sign-in/registration-fields';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { configuredFields } from '#ui/configured-form/configured-fields';
import { ConfiguredForm } from '#ui/configured-form/configured-form';
import { type FieldValue, firstValue, isSecret } from '#ui/configured-form/field-kinds';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
import { overLatest } from '#ui/edit-form/over-latest';
import { FormRow } from '#ui/form-row/form-row';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { MasterPicker } from '#ui/master-picker/master-picker';
import { TickList } from '#ui/tick-list/tick-list';
import { loadMasters, masterTicks, type OfferedMasters } from './master-ticks';
import { noProfiles, offeredProfiles, profileTicks } from './offered-profiles';
import { askedRows, fieldMapping, idsOf, masterDataIDs } from './person-rows';
import type { PersonEntry, PersonSubject, StoredPerson } from './person-subject';

/**
 * Stands in until the rows have loaded, and is also the answer while a subject with types has none
 * chosen.
 */
const noRows: ReturnType<typeof askedRows> = { fields: [], masters: [] };
const noMasters: OfferedMasters = { required: [], masters: [] };

/**
 * The form of a user or company. It opens when all its lists have loaded, since a save without one
 * would lose its values.
 */
@Component({
  selector: 'app-person-editor',
  templateUrl: './person-editor.html',
  styles: `
    @layer page {
      app-configured-form {
        display: contents; /* its fields stand in the columns of the form around */
      }
    }
  `,
  imports: [
    ChoiceField,
    ConfiguredForm,
    EditForm,
    FormRow,
    LoadFailed,
    MasterPicker,
    TickList,
    TranslatePipe,
    Waiting,
  ],
})
export class PersonEditor {
  private readonly alertService = inject(AlertService);
  private readonly host = inject(FormHost);
  private readonly say = injectSay();

  /** The person's id; 0 for a new one. */
  readonly id = input.required<number | string>();
  readonly subject = input.required<PersonSubject>();
  /** The type of new companies, and of those whose record has none. */
  readonly firstType = input('');

  private readonly page = computed(() => this.host.page());
  /**
   * Required inputs can't be read while the fields are initialised, so `id` and `subject` are read
   * inside the callback. A new person has id 0 and needs no request.
   */
  protected readonly details = this.page().load(
    'modifyUser()',
    () => (this.id() ? this.subject().details(this.id()) : of(undefined)),
    undefined,
  );
  /**
   * The choice can be changed in the form, and is set anew when the record changes. With `||` an
   * empty type code also falls back to `firstType`.
   */
  protected readonly type = linkedSignal(
    () => this.details.value()?.masterTypeCode || this.firstType(),
  );
  private readonly asked = this.page().load(
    'getUsersFields()',
    () => {
      // The type depends on the record, so no rows are asked for before it is there.
      if (!this.details.isReady()) return undefined;
      const [subject, type] = [this.subject(), this.type()];
      // Without a type there is nothing to ask the server. Empty rows still make this part ready,
      // so the form can open and offer the types.
      return subject.types && !type ? of(noRows) : subject.config(type).pipe(map(askedRows));
    },
    noRows,
  );
  protected readonly offered = this.page().load(
    'bindMasterData()',
    () => {
      const subject = this.subject();
      return this.asked.isReady()
        ? loadMasters(this.asked.value().masters, (name) => subject.master(name))
        : undefined;
    },
    noMasters,
  );
  /**
   * A subject without `authorities` gets an empty list, so that this part becomes ready too.
   */
  protected readonly profiles = this.page().load(
    'getAuthorityList()',
    () => offeredProfiles(this.subject().authorities?.() ?? of([])),
    noProfiles,
  );
  /**
   * A further list has to be added here, or the form could open, and save, without it.
   */
  protected readonly parts = [this.details, this.asked, this.offered, this.profiles] as const;
  protected readonly hasFailed = computed(() => this.parts.some((part) => part.error()));
  protected readonly isReady = computed(() => this.parts.every((part) => part.isReady()));

  protected readonly fields = computed(
    () =>
      RegistrationFormUtil.mapUserFieldConfig(this.asked.value().fields)?.map((field) => {
        const isEmail = /email/i.test(field.fieldName) && /^textbox$/i.test(field.type);
        // The default applies only where no pattern is configured. It wants text without spaces on
        // both sides of an "@": "a@b" passes, "a b@c" doesn't.
        const { regex = isEmail ? '^\\S+@\\S+$' : undefined } = field;
        // This setting allows digits, but doesn't forbid other characters.
        return { ...field, regex, isNumeric: false };
      }) ?? [],
  );
  /** Whether a field is mandatory. A stored password may stay empty, and isn't changed then. */
  protected readonly isRequired = (field: UserFieldDefinition) =>
    field.isRequired && !(this.id() && isSecret(field));
  protected readonly form = configuredFields(this.fields, {
    isAsked: () => true,
    isLocked: () => false,
    isRequired: (field) => this.isRequired(field),
    stored: () => valuesOf(this.details.value()),
    submit: () => this.save(),
  });
  /**
   * Not filled from the record, so it starts empty for a stored person as well.
   */
  protected readonly accessLevel = signal('');
  /** Whether a save was refused, so that the form marks missing values. */
  protected readonly isRefused = signal(false);
  /**
   * With the default options all lists open, and a mandatory master needs a value that is still
   * offered, even if a stored one is gone.
   */
  protected readonly placing = masterTicks(
    this.offered.value,
    computed(() => this.details.value()?.userMasterDataIDs),
  );
  protected readonly rights = profileTicks(
    this.profiles.value,
    computed(() => {
      // For a new person this stays undefined, whereas a record without ids gives an object.
      // `profileTicks` needs that difference to know whether the server left the profiles out.
      const stored = this.details.value();
      return stored && { ids: stored.authorityIDs };
    }),
  );

  /** Shows the message for a form with faults. Returns whether there are any. */
  protected tellFault(): boolean {
    // Comes first whatever else is wrong, as it also marks the masters and opens their lists.
    const names = this.placing.check();
    // Someone who may not see the profiles can't tick any, so none is demanded of him.
    const hasProfile = this.rights.ticked().size > 0 || this.profiles.value().isHidden;
    const hasRights = !this.subject().authorities || (this.accessLevel() && hasProfile);
    // `mapping()` is undefined if a range has only one end, and empty if no field is filled. Both
    // refuse the save.
    const isWhole = this.form.tree().valid() && hasRights && this.mapping()?.length;
    if (names.length) this.alertService.error(` ${names.join(' ')} ${this.say('FIELDREQUIRED')}`);
    else if (!isWhole) this.alertService.error('PLEASEENTERVALIDINFORMATIONINRESPECTIVEFIELDS');
    const isRefused = names.length > 0 || !isWhole;
    this.isRefused.set(isRefused);
    return isRefused;
  }

  /**
   * Entries belong to fields by their place, so they must be in the order of `fields()`. The check
   * uses those of the form, the save the combined ones.
   */
  private mapping(entries = this.form.entries()) {
    const encrypted = this.asked.value().fields.filter(({ IsEncrypted }) => isOn(IsEncrypted));
    const ids = new Set(encrypted.map((row) => row.Ref_UserMaster_Or_Field_ID));
    return fieldMapping(this.fields(), entries, ids);
  }

  private async save(): Promise<void> {
    // The question about hidden profiles comes only once the form has no faults.
    if (this.tellFault() || !(await this.rights.maySave())) return;
    // Nothing runs until the request is subscribed to. The record is then read just before the
    // save, so that changes made since the form opened are known.
    const request = defer(async () => {
      const stored = this.id() ? await ask(this.subject().details(this.id())) : undefined;
      return firstValueFrom(this.subject().save(this.entryOver(stored ?? undefined)));
    });
    await this.host.save('addModifyUser()', request, this.subject().replies);
  }

  /**
   * `overLatest` gets three states: the form's, the record as it was opened and the record as it
   * is now. Only by comparing the first two can a value that the user changed be told from one he
   * left alone.
   */
  private entryOver(stored: StoredPerson | undefined): PersonEntry {
    const read = (person: StoredPerson | undefined) => ({
      entries: byPlace(this.fields().map((field) => firstValue(field, valuesOf(person)))),
      ticks: { masters: idsOf(person?.userMasterDataIDs), profiles: idsOf(person?.authorityIDs) },
    });
    const [opened, latest] = [read(this.details.value()), read(stored)];
    const entries = overLatest(byPlace(this.form.entries()), opened.entries, latest.entries);
    const entered = { masters: this.placing.ticked(), profiles: this.rights.ticked() };
    const { masters, profiles } = overLatest(entered, opened.ticks, latest.ticks);
    // `masterDataIDs` also gets the user's own ticks, to settle radio buttons. If he ticked 11 and
    // the combined set holds 11 and 12 of one such master, only 11 is saved.
    return {
      id: stored?.id ?? 0,
      accessLevel: this.accessLevel(),
      authorityIDs: [...profiles].join(),
      masterDataIDs: masterDataIDs(this.offered.value().masters, masters, entered.masters),
      fields: this.mapping(Object.values(entries)) ?? [],
    };
  }
}

/**
 * The keys are the places 0, 1, 2 and so on. Objects list such keys in ascending order, so
 * `Object.values` later gives the entries back in the order of the fields.
 */
const byPlace = (values: readonly FieldValue[]): Readonly<Record<string, FieldValue>> =>
  Object.fromEntries(values.entries());

/**
 * Missing ends become empty text, which is what `fieldMapping` takes for not filled in. Without a
 * person the list is empty.
 */
function valuesOf(person: StoredPerson | undefined): FieldValue[] {
  return (person?.userFieldMapping ?? []).map((row) => ({
    id: row.userFieldCode,
    start: row.userFieldStartValue ?? '',
    end: row.userFieldEndValue ?? '',
  }));
}
