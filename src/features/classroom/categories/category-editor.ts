import { Component, inject, input } from '@angular/core';
import type { Replies } from '#core/reply-table';
import { typedText } from '#core/typed-text';
import { type CategoryRow, newCategory } from '#protocol/classroom/masters';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
import { CategoryForm, categoryForm } from './category-form';
import { MasterCategoryService } from './master-category.service';

/** What the service says of categories, here and in their list. */
export const categoryReplies: Replies = {
  field: 'response',
  words: {
    '': { type: 'error', keep: true },
    '*': { type: 'success', keep: true, stays: 3000 },
  },
};

/** Adds a category, or changes one, in its list's place. */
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

  /** Nothing for a new one. */
  readonly row = input<CategoryRow>();

  protected readonly form = categoryForm(
    () => {
      const { abbrivation = '', description = '', name = '' } = this.row() ?? {};
      return { name, abbrivation, description };
    },
    () => this.save(),
  );

  private save(): Promise<void> {
    const { name, ...texts } = this.form().value();
    // The server gets the row back with all that it had sent.
    const record = {
      ...newCategory,
      ...this.row(),
      domainID: this.list.page().visitor.domainID,
      name: typedText(name, this.row()?.name),
      ...texts,
    };
    return this.list.save(
      'AddModifyMasterCategoryList',
      this.service.AddModifyMasterCategory(record),
      categoryReplies,
    );
  }
}
