import { inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { GlobalErrorHandler } from '#core/global-error-handler';
import type { PageVisit } from '#core/open-page';
import type { ReplyTable } from '#core/reply-table';
import { AssessmentListStore } from '#data/assessments/assessment-list-store';
import {
  enrolReplies,
  EnrollCourseService,
  pathEnrolReplies,
} from '#data/courses/enroll-course.service';
import { LearningPathService } from '#data/learning-paths/learning-path.service';
import { WayHere } from '#data/way-here';
import { replyText } from '#protocol/reply-text';
import type { DetailsDifferences } from './course-details-edition';

/** An error: the server has refused an enrolment, and the user has read why. */
export class EnrolmentRefused extends Error {}

/**
 * An error: the server has refused the path that led the learner to a course, which may be open to him
 * without it.
 */
export class PathRefused extends EnrolmentRefused {}

/** Enrols the learner in courses that aren't assigned to him. */
export class Enrolment {
  private readonly alerts = inject(AlertService);
  private readonly assessments = inject(AssessmentListStore);
  private readonly errors = inject(GlobalErrorHandler);
  private readonly paths = inject(LearningPathService);
  private readonly service = inject(EnrollCourseService);
  private readonly wayHere = inject(WayHere);

  /**
   * The course of a path that the learner began to enrol in, until the server has answered for it. If
   * an answer gets lost, he may be in the path, but not in the course.
   */
  readonly unjoined = signal<number | undefined>(undefined);

  constructor(
    private readonly page: PageVisit,
    private readonly edition: DetailsDifferences,
  ) {}

  /** Called when the learner tries again: what he has read of the last refusal may not hold now. */
  forgetRefusal(): void {
    this.alerts.clearOf(this);
  }

  async enrollcourse(courseID: number): Promise<void> {
    this.forgetRefusal();
    const reply = await this.joinCourse(courseID, false);
    if (this.edition.saysEnrolled) void this.page.tellInDialog(reply, enrolReplies);
  }

  private async joinCourse(courseID: number, saysSuccess: boolean): Promise<string> {
    const { domainID } = this.page.visitor;
    const reply = await firstValueFrom(this.service.enrollcourse(domainID, courseID));
    this.unjoined.set(undefined); // he may have a full course by its path all the same
    if (!this.isEnrolled(reply, enrolReplies, saysSuccess)) throw new EnrolmentRefused();
    this.wayHere.showOwn();
    return reply;
  }

  /** Enrols the learner in a path that he has yet to join, "" for none, and then in its course. */
  async enrollLearningPath(pathID: string, courseID: number): Promise<void> {
    this.unjoined.set(courseID);
    if (pathID) await this.joinPath(pathID, courseID);
    await this.joinCourse(courseID, this.edition.saysEnrolled); // a dialog would cover the course
  }

  private async joinPath(pathID: string, courseID: number): Promise<void> {
    const { domainID } = this.page.visitor;
    const reply = await firstValueFrom(this.service.enrollLearningPath(domainID, pathID));
    if (!this.isEnrolled(reply, pathEnrolReplies)) {
      this.unjoined.set(undefined);
      throw new PathRefused();
    }
    this.assessments.forget(); // the path has brought more; the page renews the courses itself
    if (this.edition.tellsJoinedPath) {
      this.paths
        .updateStatus(domainID, pathID, 'LastAccessedDate', 'ELEARNING', courseID)
        .subscribe({
          error: (error: unknown) => {
            const [module, component] = ['CourseDetailsModule', 'CourseDetailsComponent'] as const;
            this.errors.logError(error, module, component, 'enrollLearningPath');
          },
        });
    }
  }

  /** Whether the reply is the word for a success. What any other one means is shown. */
  private isEnrolled(reply: string, replies: ReplyTable, saysSuccess = false): boolean {
    if (!saysSuccess && replyText(reply) === 'MODULEENROLLED') return true;
    const isEnrolled = this.page.tell(reply, replies);
    if (!isEnrolled) this.alerts.tellsOf(this);
    return isEnrolled;
  }
}
