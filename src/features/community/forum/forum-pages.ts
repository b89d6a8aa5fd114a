import { Component } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { ForumFrame } from './forum-frame';

/** What the forum talks about. */
@Component({
  selector: 'app-forumtopic',
  template: '<app-forum-frame shown="topics" />',
  imports: [ForumFrame],
})
export class ForumTopicComponent extends BaseComponent {}

/** The courses that people talk about. */
@Component({
  selector: 'app-forumcourses',
  template: '<app-forum-frame shown="courses" />',
  imports: [ForumFrame],
})
export class ForumCoursesComponent extends BaseComponent {}

/** One of these courses. */
@Component({
  selector: 'app-coursedetails',
  template: '<app-forum-frame shown="course" />',
  imports: [ForumFrame],
})
export class ForumCourseDetailsComponent extends BaseComponent {}

/** What people say about a course. */
@Component({
  selector: 'app-coursepost',
  template: '<app-forum-frame shown="posts" />',
  imports: [ForumFrame],
})
export class CoursePostComponent extends BaseComponent {}
