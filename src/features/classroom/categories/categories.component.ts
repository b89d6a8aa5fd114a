/*
 * Shows the categories in a shared list page, which puts the editor in the list's place and offers
 * actions on ticked rows. The opened page supplies the visitor's domain, which limits both the
 * loading of the rows and the actions on them. When the form is left, the rows are loaded again,
 * so that saved changes appear. Replies to actions are read with the same table as those to the
 * form.
 */
import { Component, inject } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import type { CategoryRow, MasterAction } from '#protocol/classroom/masters';
import { isOff, isOn } from '#protocol/is-on';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { plainText } from '#ui/rich-text/plain-text';
import { CategoryEditor, categoryReplies } from './category-editor';
import { MasterCategoryService } from './master-category.service';

/** The list of categories for classroom trainings. */
@Component({
  selector: 'app-tms-addmodifycategory',
  template: `
    <app-list-page
      title="TRAINING_CATEGORIES"
      emptyTitle="NO_CATEGORIES"
      add="NEW_CATEGORY"
      rowKey="categoryID"
      [page]="page"
      [rows]="categories"
      [columns]="columns"
      [sortedBy]="{ field: 'name' }"
      [actions]="actions"
      (left)="categories.reload()"
    >
      <ng-template #form let-row><app-category-editor [row]="row" /></ng-template>
    </app-list-page>
  `,
  imports: [CategoryEditor, ListPage],
})
export class CategoriesComponent extends BaseComponent {
  private readonly say = injectSay();
  private readonly service = inject(MasterCategoryService);

  /**
   * Has to stand before `categories`: fields are initialised in order, and that one calls
   * `this.page.load` at once.
   */
  protected readonly page = openPage('classroomtraining', {
    component: 'TMS-AddModifyCategoryComponent',
  });
  protected readonly categories = this.page.load(
    'getMasterCategoryList',
    () => this.service.getMasterCategory(this.page.visitor.domainID),
    [],
  );
  protected readonly columns: readonly GridColumn<CategoryRow>[] = [
    { field: 'name', title: 'CATEGORY_NAME', opens: true },
    { field: 'abbrivation', title: 'ABBREVIATION' },
    {
      field: 'description',
      title: 'DESCRIPTION',
      isSpare: true,
      // The description is edited as rich text, so a cell shows it without its markup.
      text: ({ description }) => plainText(description),
    },
    {
      field: 'activeFlag',
      title: 'STATUS',
      // A flag that is neither on nor off gets no status word, so that a missing value isn't taken
      // for "inactive".
      text: ({ activeFlag }) =>
        this.say(isOn(activeFlag) ? 'ACTIVE' : isOff(activeFlag) ? 'INACTIVE' : ''),
    },
  ];
  protected readonly actions: ListActions<CategoryRow, MasterAction> = {
    name: 'setActiveDeActiveDeleteTemplate',
    offered: [
      { flag: 'ACTIVE', text: 'ACTIVATE' },
      { flag: 'DEACTIVE' },
      { flag: 'DELETE', right: 'delete', question: 'DELETE_CATEGORIES' },
    ],
    takesNone: true,
    // One request serves all the rows, with their ids joined by commas: rows 1 and 4 are sent as
    // "1,4".
    send: (rows, flag) =>
      this.service.manageMasterCategory(
        this.page.visitor.domainID,
        rows.map(({ categoryID }) => categoryID).join(),
        flag,
      ),
    replies: categoryReplies,
  };
}
