import { Component, inject, input } from '@angular/core';
import type { Replies } from '#core/reply-table';
import { typedText } from '#core/typed-text';
import { type CategoryRow, newCategory } from '#protocol/classroom/masters';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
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
    () => {
      const { abbrivation = '', description = '', name = '' } = this.row() ?? {};
      return { name, abbrivation, description };
    },
    () => this.save(),
  );

  private save(): Promise<void> {
    const { name, ...texts } = this.form().value();
    // The stored row goes back with all its fields.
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
