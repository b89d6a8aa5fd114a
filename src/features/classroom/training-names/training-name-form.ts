/*
 * Holds the draft, the rules and the fields of a training name, while saving is left to the
 * caller. `trainingNameForm` builds a field tree around the draft, and the component receives that
 * same tree as an input. Typing therefore changes the caller's form directly, with nothing to copy
 * back.
 */
import { Component, input, linkedSignal } from '@angular/core';
import { type FieldTree, form, FormField, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import type { Loaded } from '#core/load';
import { type Choice, ChoiceField } from '#ui/choice-field/choice-field';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import type { PickRow } from '#ui/pick-tree/pick-rows';
import { PickTree } from '#ui/pick-tree/pick-tree';

/**
 * A change of topic has to come as a new set: signals compare by identity, so a set that is
 * altered in place would go unnoticed.
 */
export interface TrainingNameDraft {
  readonly name: string;
  /** The id of the category; 0 for none. */
  readonly categoryID: number;
  /** The ticked topic. */
  readonly topics: ReadonlySet<string>;
}

/** The rules for the form of a training name. `save` is called when it is submitted. */
export function trainingNameForm(
  start: () => TrainingNameDraft,
  save: () => Promise<void>,
): FieldTree<TrainingNameDraft> {
  // Needs an injection context, such as a field initialiser. `linkedSignal` calls `start` again
  // when a signal read in it changes, and the new draft then replaces what was typed.
  return form(
    linkedSignal(start),
    (field) => {
      needed(field.name);
      // Tests the size, because an empty set is still truthy. The category has no rule: 0 is a
      // valid answer.
      validate(field.topics, ({ value }) =>
        value().size ? undefined : { kind: 'required', message: 'TRAINING_TOPIC_MISSING' },
      );
    },
    { submission: { action: save } },
  );
}

/** The fields of a training name. */
@Component({
  selector: 'app-training-name-form',
  template: `
    <app-form-row label="TRAINING_NAME" for="training-name" [field]="form().name">
      <input class="ant-input" id="training-name" autocomplete="off" [formField]="form().name" />
    </app-form-row>
    <app-form-row label="CATEGORY" for="training-category" [field]="form().categoryID">
      <app-choice-field
        id="training-category"
        none="--Select Category--"
        [list]="categories()"
        [formField]="form().categoryID"
      />
    </app-form-row>
    <app-form-row
      needed
      class="whole"
      label="TRAINING_TOPIC"
      for="training-topic"
      [field]="form().topics"
    >
      <app-pick-tree
        single
        whole
        id="training-topic"
        tabindex="-1"
        [label]="'TRAINING_TOPIC' | translate"
        [of]="topics()"
        [rows]="topics().value()"
        [formField]="form().topics"
      />
    </app-form-row>
  `,
  imports: [ChoiceField, FormField, FormRow, PickTree, TranslatePipe],
  host: { class: 'fields' },
})
export class TrainingNameForm {
  readonly form = input.required<FieldTree<TrainingNameDraft>>();
  readonly categories = input.required<Loaded<readonly Choice[]>>();
  readonly topics = input.required<Loaded<readonly PickRow[]>>();
}
