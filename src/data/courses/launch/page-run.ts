import { inject, Service } from '@angular/core';
import { firstValueFrom, timeout } from 'rxjs';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { hopelessIn } from '#core/refusal';
import { ModalService } from '#core/modal.service';
import type { Visitor } from '#core/visitor';
import { AttemptKeeper } from '#protocol/course-run/attempt-keeper';
import type { CourseRecord } from '#protocol/courses/paths';
import { emptySession } from '#protocol/course-run/empty-session';
import { courseFrame } from '#protocol/course-run/launch-data';
import { sayPlaying } from '#protocol/course-run/playing';
import { patience } from '#protocol/course-run/posting';
import { isKnownToServer } from '#protocol/course-run/scorm-attempt';
import { tell } from '#protocol/course-run/progress-places';
import { ElearnSharedDataService } from '../elearn-shared-data.service';
import { ProgressPosts } from '../outbox/progress-posts';
import { CourseWindowError } from './course-window';

const autosave = 300_000;

interface Run {
  /** The address that the frame may load now. */
  readonly address: string;
  /** Whether it has to begin anew once it has ended. */
  readonly isOutdated: () => boolean;
  /** Call it after the frame was removed, since the course sets its last values while it goes. */
  end(): void;
}

/** A package that runs in a frame of this page and finds its run-time in it. */
@Service()
export class PageRun {
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly errors = inject(GlobalErrorHandler);
  private readonly modal = inject(ModalService);
  private readonly posts = inject(ProgressPosts);
  private newest?: AttemptKeeper;

  /** Opens the learner's attempt; `finished` is called when the course has to end. */
  async begin(
    course: CourseRecord,
    address: string,
    visitor: Visitor,
    finished: () => void,
  ): Promise<Run> {
    const { domainID, fullName: name, id, userCode } = visitor;
    let isWarned = false;
    let isOutdated = false;
    const keeper = new AttemptKeeper(
      { id, name, userCode, domainID: String(domainID) },
      course.id,
      {
        autosave,
        post: (waiting, isLast) => this.posts.post(waiting, isLast),
        ask: () => this.askAttempt(course, visitor),
        refused: (error) => {
          const attempt = String(keeper.attempt.communicationID);
          const what = `Error saving SCORM data for user ${userCode} & courseid ${course.id} & cmiId ${attempt}`;
          this.log(error, `sendUserKeyValues - ${what}`);
        },
        unsafe: () => {
          if (!isWarned) void this.modal.error('PROGRESS_NOT_KEPT');
          isWarned = true;
        },
        restart: () => {
          isOutdated = true;
          finished();
        },
        finished: () => {
          tell('shouldClose', 'yes');
          finished();
        },
      },
    );
    this.newest = keeper;
    await keeper.open(await this.openAttempt(course, visitor));
    // The course waits, since many take the keyboard as they open.
    if (!isKnownToServer(keeper.attempt)) await this.modal.error('NOTHING_KEPT');
    const stopPlaying = sayPlaying(course.id);
    // If another course was opened meanwhile, this one must not take its place.
    const isNewest = this.newest === keeper;
    if (isNewest) window.API = keeper.api;
    const frame = courseFrame(course.type ?? '', address);
    if (isNewest && frame.folder) {
      window.resolvePath = frame.folder;
      window.getLeaderBoardData = () => ({}); // engines may ask for it; only course windows load it
    }
    // Registered after the page's own listener, which takes the frame away first.
    const leave = () => keeper.close(true);
    addEventListener('pagehide', leave);
    const bringBack = isNewest ? emptySession() : undefined;
    return {
      address: frame.address,
      isOutdated: () => isOutdated,
      end: () => {
        removeEventListener('pagehide', leave);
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
      reason =
        hopelessIn(error) ??
        'Error launching course. Please check internet connection and try again.';
    }
    throw new CourseWindowError(reason);
  }

  private log(error: unknown, operation: string): void {
    this.errors.logError(error, 'Elearn', 'coursedetails', operation);
  }
}
