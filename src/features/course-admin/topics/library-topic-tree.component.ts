/*
 * Binds the shared topic maintenance to the service for library documents. Topics are loaded and
 * saved through one service method, while activating, deactivating and deleting share another and
 * differ by flag. After an action the list is loaded again with a delay, so its result shows up in
 * the tree only then.
 */
import { Component, inject } from '@angular/core';
import { map, tap } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import type { LibraryAction } from '#protocol/course-admin/documents';
import { TopicMaintenance } from '#ui/topic-maintenance/topic-maintenance';
import type { TopicWork } from '#ui/topic-maintenance/topics';
import { LibraryDocumentService } from '../documents/library-document.service';
import { topicPictureRule, topicReplies, topicRequest, topicsIn } from './admin-topics';

/** The page with the topics of library documents. */
@Component({
  selector: 'app-addmodifylibrarytopic',
  template: `
    <app-topic-maintenance title="LIBRARY_TOPICS" [page]="page" [topics]="topics" [work]="work" />
  `,
  imports: [TopicMaintenance],
})
export class LibraryTopicTreeComponent extends BaseComponent {
  private readonly documentService = inject(LibraryDocumentService);

  protected readonly page = openPage('librarytopics');
  private readonly domainID = this.page.visitor.domainID;
  /**
   * This request carries only the domain, so nothing is saved by it; `save` below adds the topic's
   * fields.
   */
  protected readonly topics = this.page.load(
    'getTopicListData',
    () => this.documentService.getTopicList({ domainID: this.domainID }).pipe(map(topicsIn)),
    [],
  );
  /**
   * The reload waits 2000 ms, as long as a success message of an action stays. The '*' passed here
   * replaces the default of `topicReplies`, which spreads the given words last; an empty reply
   * still counts as an error.
   */
  protected readonly work: TopicWork = {
    save: (change) => this.documentService.getTopicList(topicRequest(this.domainID, change)),
    act: (ids, flag) =>
      this.documentService
        .acitveDeactiveTopic({
          domainID: this.domainID,
          action: flag as LibraryAction,
          topicIDs: ids.join(),
        })
        .pipe(tap(() => this.page.after(2000, () => this.topics.reload()))),
    actions: [
      { flag: 'ACTIVE', text: 'ACTIVATE' },
      { flag: 'DEACTIVE', text: 'DEACTIVATE' },
      { flag: 'DELETE', right: 'delete', question: 'DELETE_TOPICS' },
    ],
    saveReplies: topicReplies({ '*': { type: 'success', stays: 3000 } }),
    actReplies: topicReplies({ '*': { type: 'success', stays: 2000 } }),
    picture: topicPictureRule('LIBRARYADMIN', { width: 350, height: 142 }, 'VALIDATEFILESIZE'),
    whenNone: 'Please Select Topic ',
    keepsRefused: true,
    closesWithAct: true,
  };
}
