import { Component } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { ForumFrame } from './forum-frame';

/** What the forum talks about. */
@Component({
  selector: 'app-forumtopic',
  template: `
    <app-forum-frame
      heading="FORUM"
      text="NO_FORUM_TOPICS"
      link="FORUM_COURSES"
      next="/forum/forumcourses"
    />
  `,
  imports: [ForumFrame],
})
export class ForumTopicComponent extends BaseComponent {}

/** The courses that people talk about. */
@Component({
  selector: 'app-forumcourses',
  template: `
    <app-forum-frame
      heading="FORUM_COURSES"
      text="NO_FORUM_COURSES"
      link="FORUM_COURSE"
      next="/forum/coursedetails"
    />
  `,
  imports: [ForumFrame],
})
export class ForumCoursesComponent extends BaseComponent {}

/** One of these courses. */
@Component({
  selector: 'app-coursedetails',
  template: `
    <app-forum-frame
      heading="FORUM_COURSE"
      text="NO_FORUM_COURSE"
      link="FORUM_COURSE_POSTS"
      next="/forum/coursepost"
    />
  `,
  imports: [ForumFrame],
})
export class ForumCourseDetailsComponent extends BaseComponent {}

/** What people say about a course. */
@Component({
  selector: 'app-coursepost',
  template: `
    <app-forum-frame
      heading="FORUM_COURSE_POSTS"
      text="NO_FORUM_POSTS"
      link="NEWPOST"
      next="/forum/newpost"
    />
  `,
  imports: [ForumFrame],
})
export class CoursePostComponent extends BaseComponent {}
