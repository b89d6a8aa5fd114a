import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PageLink } from '#ui/page-link';
import { openForumPage } from './forum-page';

/** The pages of the forum. Each has a link to the next, whose address has no business model. */
const looks = {
  topics: {
    heading: 'FORUM',
    text: 'NO_FORUM_TOPICS',
    link: 'FORUM_COURSES',
    next: '/forum/forumcourses',
  },
  courses: {
    heading: 'FORUM_COURSES',
    text: 'NO_FORUM_COURSES',
    link: 'FORUM_COURSE',
    next: '/forum/coursedetails',
  },
  course: {
    heading: 'FORUM_COURSE',
    text: 'NO_FORUM_COURSE',
    link: 'FORUM_COURSE_POSTS',
    next: '/forum/coursepost',
  },
  posts: {
    heading: 'FORUM_COURSE_POSTS',
    text: 'NO_FORUM_POSTS',
    link: 'NEWPOST',
    next: '/forum/newpost',
  },
} as const;

/** A page of the forum, which is still empty, with a link to the next. */
@Component({
  selector: 'app-forum-frame',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ look().heading | translate }}</h1>
        <p>{{ look().text | translate }}</p>
      </div>
    </div>
    <a class="ant-btn ant-btn-primary" [appLink]="look().next">{{ look().link | translate }}</a>
  `,
  imports: [PageLink, TranslatePipe],
})
export class ForumFrame {
  protected readonly page = openForumPage();

  readonly shown = input.required<keyof typeof looks>();
  protected readonly look = computed(() => looks[this.shown()]);
}
