/*
 * Shows the topics in the shared maintenance view and connects that view to the FAQ service.
 * Loading the list and saving a topic both use the service's getTopicList: with a domain ID alone
 * it asks for the list, with the fields of a topic it saves. Actions on ticked topics go through
 * deletefaq, whichever action it is. The replies to both are judged by their `response` field.
 */
import { Component, inject } from '@angular/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import type { FileRule } from '#core/file-rule';
import { openPage } from '#core/open-page';
import type { Replies, ReplyMeaning } from '#core/reply-table';
import type { FaqTopicAction } from '#protocol/content/faq';
import type { ListAction } from '#ui/list-page/list-actions';
import { TopicMaintenance } from '#ui/topic-maintenance/topic-maintenance';
import type { TopicWork } from '#ui/topic-maintenance/topics';
import { FaqAdminService } from '../faq-admin.service';
import { topicsIn } from '../faq-topic-rows';

const pictures: FileRule = {
  moduleName: 'FAQADMIN',
  types: ['image/jpeg', 'image/jpg', 'image/png', 'image/gif', 'image/bmp'],
  otherType: 'VALIDATIONIMAGETYPESELECT',
  bytes: { most: 3_000_000, message: 'VALIDATEFILESIZE' },
};

/**
 * Deleting is the one action here that names a right and a question; the flag is what `act` sends
 * to the server.
 */
const actions: readonly ListAction<FaqTopicAction>[] = [
  { flag: 'activate', text: 'ACTIVATE' },
  { flag: 'deactivate', text: 'DEACTIVATE' },
  { flag: 'delete', text: 'DELETE', right: 'delete', question: 'DELETE_TOPICS' },
];

/** The meaning of replies. An empty one isn't a success. */
const meanings = (success: Partial<ReplyMeaning> = {}): Replies => ({
  field: 'response',
  words: {
    '': { type: 'error', keep: true },
    '*': { type: 'success', keep: true, ...success },
  },
});

/** The page with the topics of frequently asked questions. */
@Component({
  selector: 'app-admin-addmodifyfaqs',
  template: `
    <app-topic-maintenance title="FAQ_TOPICS" [page]="page" [topics]="topics" [work]="work" />
  `,
  imports: [TopicMaintenance],
})
export class AddModifyFaqsComponent extends BaseComponent {
  private readonly faqService = inject(FaqAdminService);

  protected readonly page = openPage('addmodifyfaqs');
  private readonly domainID = this.page.visitor.domainID;
  protected readonly topics = this.page.load(
    'getFaqListData',
    () => this.faqService.getTopicList({ domainID: this.domainID }).pipe(map(topicsIn)),
    [],
  );
  /**
   * A new topic is sent with topicID 0. A parent from the form is sent as a number; without one, a
   * new topic gets parentID 0, while a change leaves the key out. So a change to topic 3 without a
   * parent sends topicID 3 and no parentID.
   */
  protected readonly work: TopicWork = {
    save: ({ topic, parent, name, description, picture }) =>
      this.faqService.getTopicList({
        domainID: this.domainID,
        topicID: Number(topic?.id ?? 0),
        ...(parent !== undefined ? { parentID: Number(parent) } : topic ? {} : { parentID: 0 }),
        name,
        description,
        image: picture ?? null, // without a new picture the server keeps the stored one
      }),
    // The ids go as one text, so topics 1 and 3 are sent as "1,3".
    act: (ids, action) =>
      this.faqService.deletefaq({ domainID: this.domainID, TopicIDs: ids.join(), action }),
    actions,
    saveReplies: meanings({ stays: 3000 }),
    actReplies: meanings(),
    picture: pictures,
    allowsSeveral: true,
    refusesWhole: true,
  };
}
