/*
 * Supplies the general view for maintaining topics with the topics of courses and with the
 * requests that save and delete them. Rows from the server become topics with ids as strings, and
 * save turns those ids back into numbers. Loading and saving go through the same service method,
 * and the fields passed make the difference. The reply tables then tell refusals from successes.
 */
import { Component, inject } from '@angular/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import type { FileRule } from '#core/file-rule';
import { openPage } from '#core/open-page';
import { type PictureSize, settingSize } from '#core/picture-size';
import type { Replies } from '#core/reply-table';
import { AdminCourseSearchService } from '#data/course-admin/admin-course-search.service';
import type { AdminTopicNode } from '#protocol/course-admin/courses';
import { numberOf } from '#protocol/number-of';
import { TopicMaintenance } from '#ui/topic-maintenance/topic-maintenance';
import type { Topic, TopicWork } from '#ui/topic-maintenance/topics';

/** Topics of courses as the page keeps them; those at the top say "0" of their parent. */
function topicsIn(rows: readonly AdminTopicNode[]): Topic[] {
  // Spreading 0 adds no key, so a topic at the top has no parent at all, while a parentID of 5
  // gives parent '5'.
  return rows.map(({ description = '', image = '', name, parentID, topicID }) => ({
    id: String(topicID),
    name,
    description,
    image,
    ...(numberOf(parentID) && { parent: String(parentID) }),
  }));
}

/**
 * The pixels must match exactly, whereas the bytes have an upper limit of 3,000,000. Both checks
 * give the same message.
 */
function pictureRule(exactly: PictureSize): FileRule {
  return {
    moduleName: 'ELEARNADMIN',
    types: ['image/jpeg', 'image/jpg', 'image/png', 'image/gif', 'image/bmp'],
    otherType: 'VALIDATIONIMAGETYPESELECT',
    bytes: { most: 3_000_000, message: 'VALIDATEFILESIZEWITHRESOLUTION' },
    pixels: { exactly, message: 'VALIDATEFILESIZEWITHRESOLUTION' },
  };
}

const refused = { type: 'error' } as const;
const done = { type: 'success' } as const;

/** A reply that says nothing is no success. */
const meanings = (...refusals: readonly string[]): Replies => ({
  field: 'response',
  words: {
    '': refused,
    ...Object.fromEntries(refusals.map((word) => [word, refused])),
    '*': done,
  },
});

/** The topics that courses are filed under. */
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
   * Read from page, so it must stay below it, and above topics, whose loader uses it.
   */
  private readonly domainID = this.page.visitor.domainID;
  protected readonly topics = this.page.load(
    'getTopicListData',
    () => this.courseService.getCourseListTopic({ domainID: this.domainID }).pipe(map(topicsIn)),
    [],
  );
  protected readonly work: TopicWork = {
    // parentID is sent if a parent was chosen, or for a new topic even without one. For an
    // existing topic with no parent given it is left out, so the request says nothing about moving
    // it. Without a new picture the present one is sent again, and '' if there is none.
    save: ({ description, name, parent, picture, topic }) =>
      this.courseService.getCourseListTopic({
        topicID: numberOf(topic?.id),
        ...((parent ?? !topic) && { parentID: numberOf(parent) }),
        domainID: this.domainID,
        name,
        image: picture ?? topic?.image ?? '',
        description,
        response: '',
      }),
    // All ticked topics go in one request, with their ids joined by commas.
    act: (ids) =>
      this.courseService.deleteCourseListTopic({
        topicIDs: ids.join(),
        domainID: this.domainID,
        Action: 'delete',
      }),
    actions: [{ flag: 'delete', text: 'DELETE', right: 'delete', question: 'DELETE_TOPICS' }],
    saveReplies: meanings('*already exists*', '*parent topic has courses*'),
    actReplies: meanings('*linked with course*'),
    picture: pictureRule(this.pictureSize()),
    allowsSeveral: true,
    keepsRefused: true,
  };

  /**
   * Falls back as a whole: if the setting has a width of 400 but no height, the result is 350 by
   * 142 and not a mixture of both.
   */
  private pictureSize(): PictureSize {
    const { txtTopicImageSize } = this._base._appSessionObject.readSettings('txtTopicImageSize');
    const size = settingSize(txtTopicImageSize);
    return size.width && size.height ? size : { width: 350, height: 142 };
  }
}
