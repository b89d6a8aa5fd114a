/*
 * Shows the categories of assessments as a tree and lets administrators add, change, activate and
 * delete them. The shared topic page does the display and the forms; this component translates
 * between its topics and the server's records. Loading and saving go through the same service
 * method, where the presence of a name makes the difference. Ids are text on the page and become
 * numbers again only when a category is saved.
 */
import { Component, inject } from '@angular/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import type { Replies } from '#core/reply-table';
import { type AssessmentCategoryNode, categoryActions } from '#protocol/assessments/categories';
import { numberOf } from '#protocol/number-of';
import type { ListAction } from '#ui/list-page/list-actions';
import { TopicMaintenance } from '#ui/topic-maintenance/topic-maintenance';
import type { Topic, TopicWork } from '#ui/topic-maintenance/topics';
import { AssessmentComplexityService } from './assessment-complexity.service';

function topicsIn(rows: readonly AssessmentCategoryNode[] | null): Topic[] {
  // A null reply gives an empty list. A parent that numberOf turns into 0 is left out, which puts
  // the category at the top: parent_ID 1 becomes '1', while 0 gives no parent at all.
  return (rows ?? []).map(({ categoryID, description = '', name, parent_ID }) => ({
    id: String(categoryID),
    name,
    description,
    ...(numberOf(parent_ID) && { parent: String(parent_ID) }),
  }));
}

/**
 * The flags are typed as keys of categoryActions, on which the cast in act() relies. Only deleting
 * names a right and asks a question first.
 */
const actions: readonly ListAction<keyof typeof categoryActions>[] = [
  { flag: 'activate', text: 'ACTIVATE' },
  { flag: 'deactivate', text: 'DEACTIVATE' },
  { flag: 'delete', text: 'DELETE', right: 'delete', question: 'DELETE_TOPICS' },
];

/** The meaning of the server's replies. An empty one means that nothing was done. */
const replies: Replies = {
  field: 'response',
  words: {
    '': { type: 'error', keep: true },
    '*': { type: 'success', keep: true },
  },
};

/** The page with the categories of assessments and questions. */
@Component({
  selector: 'app-assessmentcatcomponent',
  template: `
    <app-topic-maintenance
      title="ASSESSMENT_CATEGORIES"
      [page]="page"
      [topics]="categories"
      [work]="work"
    />
  `,
  imports: [TopicMaintenance],
})
export class AssessmentCategoryComponent extends BaseComponent {
  private readonly service = inject(AssessmentComplexityService);

  protected readonly page = openPage('assessmentcategory');
  private readonly domainID = this.page.visitor.domainID;
  /**
   * Sends the domain alone. With a name in the record, the same call would save.
   */
  protected readonly categories = this.page.load(
    'getcategorylist',
    () => this.service.getAssessmentCategory({ domainID: this.domainID }).pipe(map(topicsIn)),
    [],
  );
  protected readonly work: TopicWork = {
    // A topic is given only when one is changed, so a new category goes without an id. The parent
    // is left out for a place at the top, and not sent as 0.
    save: ({ description, name, parent, topic }) =>
      this.service.getAssessmentCategory({
        name,
        description,
        ...(topic && { categoryID: Number(topic.id) }),
        ...(parent !== undefined && { parent_ID: Number(parent) }),
        domainID: this.domainID,
      }),
    // Looks up the server's word for the flag and joins the ids, so '1' and '7' become '1,7'.
    act: (ids, flag) =>
      this.service.deleteCategory({
        domainID: this.domainID,
        Action: categoryActions[flag as keyof typeof categoryActions],
        categoryIDs: ids.join(),
      }),
    actions,
    saveReplies: replies,
    actReplies: replies,
    allowsSeveral: true,
    severalOnly: ['activate', 'deactivate'],
    closesWithMode: true,
    words: {
      add: 'NEW_ASSESSMENT_CATEGORY',
      change: 'CHANGE_ASSESSMENT_CATEGORY',
      atTop: 'CATEGORY_AT_TOP',
      below: 'TOPIC_BELOW',
    },
  };
}
