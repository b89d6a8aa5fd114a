/*
 * Edits one master or field, or starts a new one when there is no row. Controls, categories, types
 * and the stored record load separately, and the form and its parents are derived from them. The
 * chosen control settles whether a new definition is a master or a field, which in turn picks the
 * wire names and the request. On saving, the stored record is fetched again, combined with the
 * form and sent through the subject.
 */
import { Component, computed, inject, input, linkedSignal, untracked } from '@angular/core';
import { applyWhen, form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, firstValueFrom, map, of } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { ask } from '#core/asked-for';
import { load, type Loaded } from '#core/load';
import { NotThere } from '#core/refusal';
import { injectSay } from '#core/say';
import type { WireRecord } from '#protocol/users/definitions';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { EditForm } from '#ui/edit-form/edit-form';
import { overLatest } from '#ui/edit-form/over-latest';
import { FormHost } from '#ui/edit-form/form-host';
import { NumbersDirective } from '#ui/fields/numbers.directive';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import {
  newDefinition,
  readDefinition,
  readParents,
  textOf,
  writeDefinition,
} from './definition-record';
import type { DefinitionRow } from './definition-rows';
import { type DefinitionKind, type DefinitionSubject, saveRecord } from './definition-subject';
import { rulesFor, takesText } from './field-rules';
import { ParentTable } from './parent-table';

/**
 * The constant assertion keeps the member names as literal types, so they can serve as keys of the
 * form.
 */
const uses = [
  { member: 'active_Flag', title: 'ACTIVE', about: 'ACTIVE_TEXT' },
  { member: 'isCompulsory', title: 'COMPULSORY', about: 'COMPULSORY_TEXT' },
  { member: 'viewOnRegisterPage', title: 'ON_REGISTRATION', about: 'ON_REGISTRATION_TEXT' },
  { member: 'allowSearch', title: 'SEARCHABLE', about: 'SEARCHABLE_TEXT' },
] as const;

/** The form of a master or field. Its control decides which it is, and what else can be set. */
@Component({
  selector: 'app-definition-editor',
  templateUrl: './definition-editor.html',
  imports: [
    ChoiceField,
    EditForm,
    FormField,
    FormRow,
    LoadFailed,
    NumbersDirective,
    ParentTable,
    TranslatePipe,
    Waiting,
  ],
})
export class DefinitionEditor {
  private readonly alertService = inject(AlertService);
  private readonly host = inject(FormHost);
  private readonly say = injectSay();
  /**
   * Read once at creation, so the host must have its page by then.
   */
  private readonly domainID = this.host.page().visitor.domainID;

  readonly row = input<DefinitionRow>();
  readonly subject = input.required<DefinitionSubject>();
  readonly definitions = input.required<Loaded<readonly DefinitionRow[]>>();

  /**
   * Codes become trimmed text because the form holds text and the lookup of the chosen control
   * compares strictly. A numeric code 5 would otherwise never equal "5".
   */
  private readonly controls = load(
    () => this.subject().places.controlTypes,
    () =>
      this.subject()
        .controlTypes()
        .pipe(
          map((rows) =>
            (rows ?? []).map((row) => ({ ...row, ControlTypeCode: textOf(row.ControlTypeCode) })),
          ),
        ),
    [],
  );
  private readonly categories = load(
    () => this.subject().places.categories,
    () =>
      this.subject()
        .categories(this.domainID)
        .pipe(map((rows) => rows ?? [])),
    [],
  );
  /**
   * A subject without types gets an empty list at once, so this part doesn't keep the form from
   * becoming ready. Its place is then that of the categories.
   */
  private readonly types = load(
    () => this.subject().places.types ?? this.subject().places.categories,
    () =>
      this.subject()
        .types?.(this.domainID)
        .pipe(map((rows) => rows ?? [])) ?? of([]),
    [],
  );
  /**
   * A new definition has no kind yet, so its place falls back to that of masters. Its record is
   * empty and needs no request.
   */
  private readonly stored = load<WireRecord>(
    () => this.subject().places[this.row()?.kind ?? 'masters'],
    () => this.loadStored(),
    {},
  );
  protected readonly parts = computed(() => [
    this.controls,
    this.categories,
    this.types,
    this.stored,
    this.definitions(),
  ]);
  /** Whether all parts of the form have loaded, since a save without one would lose its values. */
  protected readonly isReady = computed(() => this.parts().every((part) => part.isReady()));
  protected readonly hasFailed = computed(() => this.parts().some((part) => part.error()));

  protected readonly masters = computed(() =>
    this.definitions()
      .value()
      .filter(({ kind }) => kind === 'masters'),
  );
  private readonly masterIDs = computed(() => this.masters().map(({ id }) => id));

  protected readonly form = form(
    linkedSignal(() => {
      // The form starts afresh when the row, the stored record or the controls change, and typed
      // values last until then. The controls matter here because a record may hold a control's
      // name where the form needs its code.
      const row = this.row();
      if (!row) return { ...newDefinition, ...this.subject().start };
      return readDefinition(
        this.stored.value(),
        this.subject().wire[row.kind],
        this.controls.value(),
      );
    }),
    (path) => {
      for (const member of ['name', 'control', 'masterCategoryCode'] as const) {
        // A function, so that the requirement follows the subject when that input changes.
        const isNeeded = () => this.subject().needs.includes(member);
        applyWhen(path[member], isNeeded, (field) => needed(field));
      }
    },
    {
      submission: {
        action: () => this.save(),
        // Runs instead of the save when a rule fails. The subject turns the values into one
        // message, or none.
        onInvalid: () => {
          const fault = this.subject().fault(this.form().value());
          if (fault) this.alertService.error(fault);
        },
      },
    },
  );
  /** They stay when the list of masters arrives again, as after the last save. */
  protected readonly parents = linkedSignal({
    source: this.stored.value,
    // Ids take the spelling of the list of masters, so a stored "cm2" counts as "CM2" when the
    // list has it that way.
    computation: (stored) => readParents(stored, this.subject().wire, untracked(this.masterIDs)),
  });

  /**
   * Undefined while no control is chosen or its code isn't in the list. The rules then work from
   * an empty control type.
   */
  private readonly control = computed(() =>
    this.controls
      .value()
      .find(({ ControlTypeCode }) => ControlTypeCode === this.form.control().value()),
  );
  /**
   * The kind of a stored row wins over its control. A new definition follows the control, and
   * counts as a master until a field control is chosen.
   */
  protected readonly kind = computed((): DefinitionKind => {
    const isField = this.control()?.ControlUseFor === 'UserField';
    return this.row()?.kind ?? (isField ? 'fields' : 'masters');
  });
  protected readonly rules = computed(() => rulesFor(this.control()?.ControlType ?? ''));
  protected readonly takesText = computed(() => takesText(this.control()?.ControlType ?? ''));
  protected readonly uses = uses;
  protected readonly word = computed(() => ({ type: this.say(this.subject().word) }));

  /** The controls on offer. A stored master can't become a field, nor a field a master. */
  protected readonly offeredControls = computed(() => {
    // Undefined for a new definition, which passes both tests below and so gets the controls of
    // masters and fields. Controls for any other use are left out.
    const kind = this.row()?.kind;
    return this.controls
      .value()
      .filter(
        ({ ControlUseFor }) =>
          (ControlUseFor === 'UserMaster' && kind !== 'fields') ||
          (ControlUseFor === 'UserField' && kind !== 'masters'),
      )
      .map(({ ControlTypeCode, ControlType }) => ({ id: ControlTypeCode, text: ControlType }));
  });
  protected readonly offeredCategories = computed(() =>
    this.categories
      .value()
      .map(({ CategoryCode, CategoryName }) => ({ id: CategoryCode, text: CategoryName })),
  );
  protected readonly offeredTypes = computed(() =>
    this.types
      .value()
      .map(({ masterTypeCode, masterTypeName }) => ({ id: masterTypeCode, text: masterTypeName })),
  );

  /**
   * Used twice: to fill the form, and again just before a save to get the record as it is by then.
   */
  private loadStored() {
    const row = this.row();
    if (!row) return of({});
    return this.subject()
      .details(row.kind, this.domainID, row.id)
      .pipe(
        map((reply) => {
          // The reply may be the record itself or a list with the record first.
          const details = (Array.isArray(reply) ? reply[0] : reply) as WireRecord | null;
          const { id } = this.subject().wire[row.kind];
          // An empty list, a null reply and a record without an id all count as not there. In a
          // save this error comes before the request, so nothing is sent.
          if (!details || !textOf(details[id])) throw new NotThere(`No definition ${row.id}`);
          return details;
        }),
      );
  }

  private recordOver(stored: WireRecord): WireRecord {
    const { wire } = this.subject();
    const kind = this.kind();
    const [controls, masters] = [this.controls.value(), this.masterIDs()];
    // Both records are read in the same way as the form was. A control stored by name in one and
    // by code in the other then doesn't look like a change.
    const read = (record: WireRecord) => readDefinition(record, wire[kind], controls);
    // The form is compared with the record as it was opened as well as the latest one. A new
    // definition has neither, so its form is used as it is.
    const [opened, form] = [this.stored.value(), this.form().value()];
    return writeDefinition(
      {
        form: this.row() ? overLatest(form, read(opened), read(stored)) : form,
        parents: overLatest(
          this.parents(),
          readParents(opened, wire, masters),
          readParents(stored, wire, masters),
        ),
        stored,
        domainID: this.domainID,
        masters,
        controls,
      },
      wire,
      kind,
    );
  }

  private async save(): Promise<void> {
    const subject = this.subject();
    // Deferred, so that fetching starts with the subscription. The fresh record is the base of the
    // one sent, which lets members that the form doesn't have keep their latest values.
    const request = defer(async () => {
      const stored = (await ask(this.loadStored())) ?? {};
      return firstValueFrom(subject.save(this.kind(), this.recordOver(stored)));
    });
    await saveRecord(this.host, request, subject.saving[this.kind()], {
      ...subject,
      say: this.say,
    });
  }
}
