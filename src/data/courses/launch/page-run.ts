import { inject, Service } from '@angular/core';
import { firstValueFrom, timeout } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { GlobalErrorHandler } from '#core/global-error-handler';
import type { Visitor } from '#core/visitor';
import { AttemptKeeper } from '#protocol/course-run/attempt-keeper';
import type { CourseRecord } from '#protocol/courses/paths';
import { emptySession } from '#protocol/course-run/empty-session';
import { courseFrame } from '#protocol/course-run/launch-data';
import { sayPlaying } from '#protocol/course-run/playing';
import { patience, resultPatience } from '#protocol/course-run/posting';
import { tell } from '#protocol/course-run/progress-places';
import { ElearnSharedDataService } from '../elearn-shared-data.service';
import { ProgressPosts } from '../outbox/progress-posts';
import { CourseWindowError } from './course-window';

const autosave = 300_000;

interface Run {
  /** The address that the frame may load now. */
  readonly address: string;
  /** Call it after the frame was removed, since the course sets its last values while it goes. */
  end(): void;
}

/** A package that runs in a frame of this page and finds its run-time in it. */
@Service()
export class PageRun {
  private readonly alerts = inject(AlertService);
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly errors = inject(GlobalErrorHandler);
  private readonly posts = inject(ProgressPosts);
  private newest?: AttemptKeeper;

  /** Opens the learner's attempt; `finished` is called when the course says that it is done. */
  async begin(
    course: CourseRecord,
    address: string,
    visitor: Visitor,
    finished: () => void,
  ): Promise<Run> {
    const { domainID, fullName: name, id, userCode } = visitor;
    const keeper = new AttemptKeeper(
      { id, name, userCode, domainID: String(domainID) },
      course.id,
      {
        autosave,
        post: (waiting, turn) => this.posts.post(waiting, turn),
        hasApp: () => true,
        ask: () => this.askAttempt(course, visitor),
        refused: (error) => {
          const attempt = String(keeper.attempt.communicationID);
          const what = `Error saving SCORM data for user ${userCode} & courseid ${course.id} & cmiId ${attempt}`;
          this.log(error, `sendUserKeyValues - ${what}`);
        },
        unsafe: () => this.alerts.warning('PROGRESS_NOT_KEPT'),
        finished: () => {
          tell('shouldClose', 'yes');
          finished();
        },
      },
    );
    this.newest = keeper;
    await keeper.open(await this.openAttempt(course, visitor));
    const stopPlaying = sayPlaying(course.id);
    // If another course was opened meanwhile, this one must not take its place.
    const isNewest = this.newest === keeper;
    if (isNewest) window.API = keeper.api;
    const frame = courseFrame(course.type ?? '', address);
    if (isNewest && frame.folder) window.resolvePath = frame.folder;
    // Registered after the page's own listener, which takes the frame away first.
    const leave = () => keeper.close(true);
    addEventListener('pagehide', leave);
    const bringBack = isNewest ? emptySession() : undefined;
    return {
      address: frame.address,
      end: () => {
        setTimeout(() => removeEventListener('pagehide', leave), resultPatience);
        keeper.close(false);
        stopPlaying();
        bringBack?.();
        if (window.API === keeper.api) delete window.API;
      },
    };
  }

  private async askAttempt({ id }: CourseRecord, { domainID, id: studentId }: Visitor) {
    const request = this.elearn.getCommunicationId({ studentId, domainID, courseId: id });
    const [stored] = await firstValueFrom(request.pipe(timeout(patience)));
    return stored;
  }

  private async openAttempt(course: CourseRecord, visitor: Visitor) {
    let reason = 'NO_COURSE_ACCESS'; // somebody has taken it back
    try {
      const stored = await this.askAttempt(course, visitor);
      if (stored) return stored;
    } catch (error) {
      this.log(error, 'initializeUser');
      reason = 'Error launching course. Please check internet connection and try again.';
    }
    throw new CourseWindowError(reason);
  }

  private log(error: unknown, operation: string): void {
    this.errors.logError(error, 'Elearn', 'coursedetails', operation);
  }
}
