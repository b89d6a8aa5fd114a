/*
 * Binds the shared topic maintenance to the service for course topics. The rows are loaded and
 * turned into topics by `topicsIn`, and `work` describes how to save and delete them, how replies
 * are judged and which pictures fit. Listing and saving go through the same service method and
 * differ only in the request.
 */
import { Component, inject } from '@angular/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { type PictureSize, settingSize } from '#core/picture-size';
import { AdminCourseSearchService } from '#data/course-admin/admin-course-search.service';
import { TopicMaintenance } from '#ui/topic-maintenance/topic-maintenance';
import type { TopicWork } from '#ui/topic-maintenance/topics';
import { topicPictureRule, topicReplies, topicRequest, topicsIn } from './admin-topics';

/** The page with the topics of courses. */
@Component({
  selector: 'app-admin-elearntopicmodule',
  template: `
    <app-topic-maintenance title="COURSE_TOPICS" [page]="page" [topics]="topics" [work]="work" />
  `,
  imports: [TopicMaintenance],
})
export class AddModifyTopicComponent extends BaseComponent {
  private readonly courseService = inject(AdminCourseSearchService);

  protected readonly page = openPage('coursetopics');
  /**
   * Field order matters: `page` must exist before this line, and the loader and requests below use
   * the id.
   */
  private readonly domainID = this.page.visitor.domainID;
  protected readonly topics = this.page.load(
    'getTopicListData',
    () => this.courseService.getCourseListTopic({ domainID: this.domainID }).pipe(map(topicsIn)),
    [],
  );
  /**
   * The refusal about a parent with courses needs its own entry, since the general '*' would count
   * it as a success. The picture size is read once, when the component is created.
   */
  protected readonly work: TopicWork = {
    save: (change) => this.courseService.getCourseListTopic(topicRequest(this.domainID, change)),
    act: (ids) =>
      this.courseService.deleteCourseListTopic({
        topicIDs: ids.join(),
        domainID: this.domainID,
        Action: 'delete',
      }),
    actions: [{ flag: 'delete', text: 'DELETE', right: 'delete', question: 'DELETE_TOPICS' }],
    saveReplies: topicReplies({ '*parent topic has courses*': { type: 'error' } }),
    actReplies: topicReplies(),
    picture: topicPictureRule('ELEARNADMIN', this.pictureSize(), 'VALIDATEFILESIZEWITHRESOLUTION'),
    allowsSeveral: true,
    closesWithMode: true,
    closesWithTicks: true,
    keepsRefused: true,
  };

  /**
   * A setting counts only as a pair: 400 by 0 gives 350 by 142, not 400 by 142.
   */
  private pictureSize(): PictureSize {
    const { txtTopicImageSize } = this._base._appSessionObject.readSettings('txtTopicImageSize');
    const size = settingSize(txtTopicImageSize);
    return size.width && size.height ? size : { width: 350, height: 142 };
  }
}
