/*
 * Edits one training in a signal form and saves it over the record that is stored by then. `read`
 * turns a row into form values, `recordOver` merges those of the user with the stored ones, and
 * `save` hands the result to the host of the list, which sends it. A training has one type, so the
 * competencies are narrowed to that type when they are read, checked and sent. All of this needs
 * the catalogue, which tells which code belongs to which type.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { form, FormField, required, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import type { Loaded } from '#core/load';
import type { Replies, ReplyMeaning } from '#core/reply-table';
import { typedText } from '#core/typed-text';
import { LnaService } from '#data/competencies/lna.service';
import { newNeededTraining, type TrainingRow } from '#protocol/competencies/needs-analysis';
import { isOff } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import type { Competencies, CompetencyEntry } from '#protocol/reports/filter-lists';
import { type Choice, ChoiceField } from '#ui/choice-field/choice-field';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
import { overLatest } from '#ui/edit-form/over-latest';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { TickList } from '#ui/tick-list/tick-list';

/** The message after a success, which disappears after a while. */
const done = { type: 'success', keep: true, stays: 3000 } as const;

const failed: ReplyMeaning = { type: 'error', text: 'Something went wrong!!', keep: true };

/**
 * The keys have to match the server's responses letter for letter, or `*` makes an error of a
 * success. An entry without a text shows the response itself.
 */
const replies: Replies = {
  field: 'response',
  words: {
    'Training added successfully!!': { ...done, text: 'Training added successfully.' },
    'Training modified successfully!!': done,
    'Training Name Already Exists!!': { type: 'error', keep: true },
    '*': failed,
  },
};

/** The form of a training, in its list's place. */
@Component({
  selector: 'app-training-editor',
  templateUrl: './training-editor.html',
  imports: [
    ChoiceField,
    DialogFrame,
    EditForm,
    FormField,
    FormRow,
    LoadFailed,
    TickList,
    TranslatePipe,
  ],
})
export class TrainingEditor {
  private readonly list = inject(FormHost);
  private readonly service = inject(LnaService);

  /** The training; undefined for a new one. */
  readonly row = input<TrainingRow>();
  /**
   * Handed over as a load and not as a bare value, so the form and its lists follow a catalogue
   * that arrives after the editor has opened.
   */
  readonly catalogue = input.required<Loaded<Competencies>>();
  readonly categories = input.required<Loaded<readonly Choice[]>>();

  /** The competency whose levels show in the dialog. */
  protected readonly explained = signal<CompetencyEntry | undefined>(undefined);

  /**
   * `read` depends on the row and on the catalogue, so a change of either fills the whole form
   * anew. That is how the competencies get in when the catalogue comes late.
   */
  protected readonly form = form(
    linkedSignal(() => this.read(this.row())),
    (field) => {
      required(field.type, { message: 'COMPETENCY_TYPE_MISSING' });
      needed(field.name);
      // Stays silent without a type, since `required` reports that already. Otherwise a tick has
      // to belong to the chosen type: with only C-12 of T-1 ticked, choosing T-2 leaves an empty
      // set, and the check fails.
      validate(field.competencies, ({ value, valueOf }) =>
        this.ofType(valueOf(field.type), value()).size || !valueOf(field.type)
          ? undefined
          : { kind: 'required', message: 'TRAINING_COMPETENCIES_MISSING' },
      );
    },
    { submission: { action: () => this.save() } },
  );

  protected readonly types = computed(() =>
    this.catalogue()
      .value()
      .competencyType.map(({ competencyTypeCode, competencyTypeName }) => ({
        id: competencyTypeCode,
        text: competencyTypeName,
      })),
  );
  protected readonly offered = computed(() =>
    this.competenciesOf(this.form.type().value()).map(({ competencyCode, competencyName }) => ({
      id: competencyCode,
      text: competencyName,
    })),
  );

  /**
   * A code that the catalogue lacks sets undefined, which is also the state before anything is
   * explained.
   */
  protected proficiencyModalOpen(code: string): void {
    const { competency } = this.catalogue().value();
    this.explained.set(competency.find(({ competencyCode }) => competencyCode === code));
  }

  private competenciesOf(type: string): readonly CompetencyEntry[] {
    const { competency } = this.catalogue().value();
    return competency.filter(({ competencyTypeCode }) => competencyTypeCode === type);
  }

  /**
   * Those of the competencies that belong to a type, since a training has only one type. Ticks of
   * others stay in the form for whoever goes back to their type.
   */
  private ofType(type: string, codes: ReadonlySet<string>): ReadonlySet<string> {
    // Starts from the catalogue, so the result has its order, and is empty as long as it hasn't
    // come.
    const known = this.competenciesOf(type).map(({ competencyCode }) => competencyCode);
    return new Set(known.filter((code) => codes.has(code)));
  }

  /**
   * Gives the entered, opened and stored versions one shape, so that they can be compared field by
   * field. Without a row it gives the values of a new training, with both flags on. Until the
   * catalogue is there a training seems to have no competencies, so nothing may be saved before.
   */
  private read(row: TrainingRow | undefined) {
    const type = row?.competencyTypeCode ?? '';
    const own = new Set(row?.competency?.map(({ competencyCode }) => competencyCode));
    return {
      type,
      categoryID: numberOf(row?.categoryID),
      name: row?.trainingName ?? '',
      description: row?.description ?? '',
      isActive: !isOff(row?.IsActive),
      isForNeeds: !isOff(row?.applicableForLNA),
      competencies: this.ofType(type, own),
    };
  }

  private recordOver(latest: TrainingRow | undefined) {
    // What the form opened with is needed beside the other two, to tell a change by the user from
    // one by somebody else.
    const [entered, opened, stored] = [
      this.form().value(),
      this.read(this.row()),
      this.read(latest),
    ];
    // Ticks of several people go together only while they are of one type.
    const parts = entered.type === stored.type ? [] : (['type', 'competencies'] as const);
    const { categoryID, competencies, description, isActive, isForNeeds, name, type } = overLatest(
      entered,
      opened,
      stored,
      parts,
    );
    // The merged set can hold ticks of other types. With C-12 of T-1 and C-22 of T-2 in it and the
    // type T-2, only "C-22" is sent.
    const own = this.ofType(type, competencies);
    // The template comes first: it supplies the fields that the form lacks and fixes the order of
    // the keys, while the values below replace its own. A category of 0 goes out as null.
    return {
      ...newNeededTraining,
      trainingID: numberOf(latest?.trainingID),
      domainID: this.list.page().visitor.domainID,
      name: typedText(name, latest?.trainingName),
      description,
      categoryID: categoryID || null,
      competencyIDs: [...competencies].filter((code) => own.has(code)).join(),
      competencyTypeCode: type,
      isActive,
      applicableForLNA: isForNeeds,
    };
  }

  private save(): Promise<void> {
    // The record is built only when the host calls this, over the latest row it passes. Without
    // one, the ID becomes 0, which marks a new training.
    const request = (latest?: TrainingRow) => this.service.postTraining(this.recordOver(latest));
    return this.list.save('submit', request, replies, { ...failed, stays: 3000 });
  }
}
