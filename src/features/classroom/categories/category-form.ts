/*
 * Builds the signal form for a category and renders its fields. `categoryForm` joins the starting
 * values, the rules and the action on submitting into one field tree, and the component binds its
 * inputs to the tree it is given. The component holds no values of its own, so whoever creates the
 * tree decides about starting values and saving.
 */
import { Component, input, linkedSignal } from '@angular/core';
import { type FieldTree, form, FormField } from '@angular/forms/signals';
import type { CategoryRecord } from '#protocol/classroom/masters';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { RichText } from '#ui/rich-text/rich-text';

/**
 * Just what can be edited here. The other members of the record have to be added when it is saved.
 */
export type CategoryDraft = Pick<CategoryRecord, 'name' | 'abbrivation' | 'description'>;

/** The rules for the form of a category. `save` is called when it is submitted. */
export function categoryForm(
  start: () => CategoryDraft,
  save: () => Promise<void>,
): FieldTree<CategoryDraft> {
  // The linked signal is a writable copy: typing changes it and not the source row, and it starts
  // afresh when a signal read by `start` changes.
  return form(
    linkedSignal(start),
    (field) => {
      // The abbreviation and the description have no rule and may stay empty.
      needed(field.name);
    },
    { submission: { action: save } },
  );
}

/** The fields of a category. */
@Component({
  selector: 'app-category-form',
  template: `
    <app-form-row label="CATEGORY_NAME" for="category-name" [field]="form().name">
      <input class="ant-input" id="category-name" autocomplete="off" [formField]="form().name" />
    </app-form-row>
    <app-form-row label="ABBREVIATION" for="category-short" [field]="form().abbrivation">
      <input
        class="ant-input"
        id="category-short"
        autocomplete="off"
        [formField]="form().abbrivation"
      />
    </app-form-row>
    <app-form-row
      class="whole"
      label="DESCRIPTION"
      for="category-description"
      [field]="form().description"
    >
      <app-rich-text id="category-description" [formField]="form().description" />
    </app-form-row>
  `,
  imports: [FormField, FormRow, RichText],
  host: { class: 'fields' },
})
export class CategoryForm {
  readonly form = input.required<FieldTree<CategoryDraft>>();
}
