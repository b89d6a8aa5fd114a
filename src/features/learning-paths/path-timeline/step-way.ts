/*
 * Opens one step of a learning path. It first finds the place to go to, then reports the step as
 * last accessed, notes the way back if the page wants that, and opens the place. On an online
 * phone an e-learning step is looked up in the phone's own course list first, which can end in a
 * message to the learner instead of a page. What varies between the pages with a timeline comes in
 * through the constructor.
 */
import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { Device } from '#core/device/device';
import type { PageVisit } from '#core/open-page';
import { ElearnSharedDataService } from '#data/courses/elearn-shared-data.service';
import { DeviceCourses } from '#data/courses/on-phone/device-courses';
import { LearningLink } from '#data/learning-link';
import { LearningPathService } from '#data/learning-paths/learning-path.service';
import type { PathStep } from '#data/learning-paths/path-steps';
import { WayHere } from '#data/way-here';
import { isOff } from '#protocol/is-on';
import type { TimelinePage } from './timeline-pages';

/** Opens the steps of a timeline, and reports that to the path. */
export class StepWay {
  private readonly alertService = inject(AlertService);
  private readonly device = inject(Device);
  private readonly deviceCourses = inject(DeviceCourses);
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly learningLink = inject(LearningLink);
  private readonly paths = inject(LearningPathService);
  private readonly wayHere = inject(WayHere);

  constructor(
    private readonly page: PageVisit,
    private readonly differences: TimelinePage,
  ) {}

  async open(step: PathStep, pathID: string, mustJoin: boolean): Promise<void> {
    // Without a place the learner has already seen a message, and nothing is reported to the path.
    const place = await this.placeOf(step, pathID, mustJoin);
    if (!place) return;
    if (step.kind) {
      const { domainID } = this.page.visitor;
      // A training is reported by its batch, any other kind by its own id.
      const id = step.kind === 'TMS' ? step.batchID : step.id;
      // Nothing waits for this request, so a slow or failed report doesn't keep the step from
      // opening.
      this.paths.updateStatus(domainID, pathID, 'LastAccessedDate', step.kind, id).subscribe({
        error: (error: unknown) => this.page.report(error, 'loadNextLPItem'),
      });
    }
    if (this.differences.notesWay) this.wayHere.fromPath(pathID, this.differences.back);
    // False only for an assessment on a page that leaves the module: on "withCourses" an
    // assessment gives false and a course true, while on "details" both give true.
    const isInternal = !(this.differences.leavesModule && step.kind === 'ASSESSMENT');
    await place.open(isInternal);
  }

  /** The page of a step. Phones need a course in their own list first. */
  private async placeOf(step: PathStep, pathID: string, mustJoin: boolean) {
    const place = this.learningLink.step(step, pathID);
    // Other kinds of steps, browsers and phones without a network take the plain link, as the list
    // is only asked for courses on an online phone.
    if (step.kind !== 'ELEARNING' || !this.device.isPhone || !this.device.isOnline()) return place;
    const answer = await this.deviceCourses.find(step.id);
    if (answer === 'found') return place;
    if (answer === 'not found' && (await this.isOffered(step.id))) {
      const way = { fromPath: pathID, isAssigned: false };
      return this.learningLink.course(step.id, step.topicID, way);
    }
    const refusal = mustJoin ? 'JOIN_PATH_FIRST' : 'NO_COURSE_ACCESS'; // the path brings its courses
    // Only a failed lookup gets the general message. A course that isn't found and isn't offered
    // gets the refusal.
    this.alertService.error(answer === 'failed' ? 'SOMETHING_WENT_WRONG' : refusal);
    return undefined;
  }

  /** Whether the learner may open a course. The portal also shows those that he doesn't have. */
  private async isOffered(courseID: string): Promise<boolean> {
    // Of the timeline pages only the portal has this way back, so the others refuse without a
    // request.
    if (this.differences.back !== 'masterdetails') return false;
    try {
      const reply = this.elearn.getCourseData(this.page.visitor.domainID, courseID);
      return isOff((await firstValueFrom(reply)).courses[0]?.IsEnrolled);
    } catch (error) {
      // A failed request counts as not offered, so the learner then sees the refusal.
      this.page.report(error, 'launchCourse');
      return false;
    }
  }
}
