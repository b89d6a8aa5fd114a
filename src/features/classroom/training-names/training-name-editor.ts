/*
 * Edits one training name in a form that the list page hosts. `readName` turns a row into a draft,
 * which fills the form; submitting calls `save`, which gives the host a function for the request
 * and a table of what the server's replies mean. The request looks at the ticked topic first, and
 * then posts a record made from the typed values and the latest row.
 */
import { Component, inject, input } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { Loaded } from '#core/load';
import type { PageLog, ReplyMeaning } from '#core/reply-table';
import { typedText } from '#core/typed-text';
import { newTrainingName, type TrainingNameRow } from '#protocol/classroom/masters';
import { numberOf } from '#protocol/number-of';
import type { Choice } from '#ui/choice-field/choice-field';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
import { overLatest } from '#ui/edit-form/over-latest';
import type { PickRow } from '#ui/pick-tree/pick-rows';
import { findTicked } from '#ui/pick-tree/topic-rows';
import { AddModifyTrainingService } from '../add-modify-training.service';
import { TrainingNameForm, trainingNameForm } from './training-name-form';

/** The log entry for the list, written each time that it loads. */
export const opened: PageLog = {
  module: 'classroomtrainingmodule',
  section: 'classroomtrainingmodule',
  action: 'updatecoursestatusdetails',
  message: 'Create Admin View Clicked',
};

const saved = (text: string): ReplyMeaning => ({ type: 'success', text, keep: true, log: opened });

/**
 * Without a row the draft is empty. Topic ids become strings, as the tree has them: topic 7 gives
 * a set with '7', while 0 gives an empty set, which the form refuses.
 */
const readName = ({ categoryID, topicID, trainingName = '' }: Partial<TrainingNameRow> = {}) => ({
  name: trainingName,
  categoryID: numberOf(categoryID),
  topics: new Set(numberOf(topicID) ? [String(topicID)] : []),
});

/** The form of a training's name, in its list's place. */
@Component({
  selector: 'app-training-name-editor',
  template: `
    <app-edit-form [title]="row() ? 'CHANGE_TRAINING_NAME' : 'NEW_TRAINING_NAME'" [form]="form">
      <app-training-name-form [form]="form" [categories]="categories()" [topics]="topics()" />
    </app-edit-form>
  `,
  imports: [EditForm, TrainingNameForm],
})
export class TrainingNameEditor {
  private readonly list = inject(FormHost);
  private readonly service = inject(AddModifyTrainingService);

  /** The training name; undefined for a new one. */
  readonly row = input<TrainingNameRow>();
  readonly categories = input.required<Loaded<readonly Choice[]>>();
  readonly topics = input.required<Loaded<readonly PickRow[]>>();

  /**
   * Both are functions because the inputs have no values yet when this field is set up. The first
   * is read again when `row` changes.
   */
  protected readonly form = trainingNameForm(
    () => readName(this.row()),
    () => this.save(),
  );

  /**
   * Brings together three drafts: what is typed, what the form opened with and what the server has
   * now. For a new name `latest` is undefined, which `readName` turns into an empty draft.
   */
  private recordOver(latest: TrainingNameRow | undefined) {
    const opened = readName(this.row());
    const { categoryID, name, topics } = overLatest(this.form().value(), opened, readName(latest));
    const isSameCategory = numberOf(latest?.categoryID) === categoryID;
    // `newTrainingName` comes first, as it supplies the remaining fields and the order of the
    // keys. The form lets no empty set through, so there is a last topic to take. Category 0 is
    // sent as null. The category's name is kept only while the category is the latest row's own;
    // otherwise it is sent empty.
    return {
      ...newTrainingName,
      trainingID: numberOf(latest?.trainingID),
      topicID: Number([...topics].at(-1)),
      domainID: this.list.page().visitor.domainID,
      name: typedText(name, latest?.trainingName),
      categoryID: categoryID || null,
      categoryName: isSameCategory ? (latest?.categoryName ?? '') : '',
    };
  }

  private async request(latest?: TrainingNameRow) {
    const { domainID } = this.list.page().visitor;
    const topics = this.service.getSetTopicList('GET', { domainID });
    const before = readName(this.row()).topics;
    // Must be awaited before the post: if it fails, nothing is saved.
    await findTicked(this.form.topics().value(), before, topics, this.topics());
    return firstValueFrom(this.service.getSetTrainingList('POST', this.recordOver(latest)));
  }

  private save(): Promise<void> {
    return this.list.save(
      ['classroomtraining', 'trainingname.component', 'addTrainingName()'],
      (latest?: TrainingNameRow) => this.request(latest),
      {
        field: 'response',
        words: {
          'Training added successfully!!': saved('Training Name Added Successfully!!'),
          'Training modified successfully!!': saved('Training Name Modified Successfully!!'),
          'Training Name Already Exists!!': { type: 'error', keep: true },
          '*': { type: 'error', text: 'Something went wrong!!', keep: true },
        },
      },
    );
  }
}
