import { Component } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { ForumFrame } from './forum-frame';

/** The topics of the forum. */
@Component({
  selector: 'app-forumtopic',
  template: '<app-forum-frame shown="topics" />',
  imports: [ForumFrame],
})
export class ForumTopicComponent extends BaseComponent {}

/** The courses in the forum. */
@Component({
  selector: 'app-forumcourses',
  template: '<app-forum-frame shown="courses" />',
  imports: [ForumFrame],
})
export class ForumCoursesComponent extends BaseComponent {}

/** The page of a course in the forum. */
@Component({
  selector: 'app-coursedetails',
  template: '<app-forum-frame shown="course" />',
  imports: [ForumFrame],
})
export class ForumCourseDetailsComponent extends BaseComponent {}

/** The posts on a course. */
@Component({
  selector: 'app-coursepost',
  template: '<app-forum-frame shown="posts" />',
  imports: [ForumFrame],
})
export class CoursePostComponent extends BaseComponent {}
