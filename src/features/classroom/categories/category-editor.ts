import { Component, inject, input } from '@angular/core';
import type { Replies } from '#core/reply-table';
import { typedText } from '#core/typed-text';
import { type CategoryRow, newCategory } from '#protocol/classroom/masters';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
import { overLatest } from '#ui/edit-form/over-latest';
import { CategoryForm, categoryForm } from './category-form';
import { MasterCategoryService } from './master-category.service';

/** The meaning of the service's replies for categories, in the form and in the list. */
export const categoryReplies: Replies = {
  field: 'response',
  words: {
    '': { type: 'error', keep: true },
    '*': { type: 'success', keep: true, stays: 3000 },
  },
};

const readCategory = ({
  abbrivation = '',
  description = '',
  name = '',
}: Partial<CategoryRow> = {}) => ({
  name,
  abbrivation,
  description,
});

/** The form of a category, in its list's place. */
@Component({
  selector: 'app-category-editor',
  template: `
    <app-edit-form [title]="row() ? 'CHANGE_CATEGORY' : 'NEW_CATEGORY'" [form]="form">
      <app-category-form [form]="form" />
    </app-edit-form>
  `,
  imports: [CategoryForm, EditForm],
})
export class CategoryEditor {
  private readonly list = inject(FormHost);
  private readonly service = inject(MasterCategoryService);

  /** The category; undefined for a new one. */
  readonly row = input<CategoryRow>();

  protected readonly form = categoryForm(
    () => readCategory(this.row()),
    () => this.save(),
  );

  /** The stored row with all its fields, and what was entered here. */
  private recordOver(latest?: CategoryRow) {
    const opened = readCategory(this.row());
    const { name, ...texts } = overLatest(this.form().value(), opened, readCategory(latest));
    return {
      ...newCategory,
      ...latest,
      domainID: this.list.page().visitor.domainID,
      name: typedText(name, latest?.name),
      ...texts,
    };
  }

  private save(): Promise<void> {
    const request = (latest?: CategoryRow) =>
      this.service.AddModifyMasterCategory(this.recordOver(latest));
    return this.list.save('AddModifyMasterCategoryList', request, categoryReplies);
  }
}
