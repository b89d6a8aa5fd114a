import { inject, Service } from '@angular/core';
import { firstValueFrom, timeout } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { readVisitor } from '#core/visitor';
import { patience } from '#protocol/course-run/posting';
import type { ScormInitializeReply } from '#protocol/course-run/scorm';
import { courseOf, type Waiting } from '#protocol/course-run/waiting-progress';
import { ElearnSharedDataService } from '../elearn-shared-data.service';

const none: readonly ScormInitializeReply[] = [];

/** Asks what the server holds of a learner's attempt at a course. */
@Service()
export class LastWords {
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly errors = inject(GlobalErrorHandler);
  private readonly session = inject(AppSessionObject);

  /** Resolves when the copy of the last window may be sent. */
  heard: Promise<void> = Promise.resolve();

  /**
   * Opens the learner's attempt at a course that runs in a window of its own. Resolves with what
   * the server holds; after three failed tries with nothing, and the course runs all the same.
   */
  async getCommunicationID(courseID: number): Promise<ScormInitializeReply | undefined> {
    for (let pendingTry = 1; ; pendingTry++) {
      try {
        return await this.ask(courseID);
      } catch (error) {
        if (pendingTry < 3) continue;
        this.errors.logError(error, 'Elearn', 'coursedetails', 'getCommunicationID');
        return undefined;
      }
    }
  }

  /** What the server holds of the attempt that a record belongs to. */
  latest(waiting: Waiting): Promise<ScormInitializeReply | undefined> {
    return this.ask(Number(courseOf(waiting)), patience);
  }

  private async ask(courseId: number, limit = 20_000): Promise<ScormInitializeReply | undefined> {
    const { domainID, id: studentId } = readVisitor(this.session);
    const attempt = this.elearn.getCommunicationId({ studentId, domainID, courseId });
    const all = (await firstValueFrom(attempt.pipe(timeout(limit)))) as typeof none | null;
    return (all ?? none)[0]; // none if the learner doesn't have the course any more
  }

  /**
   * Called when a phone's course window has closed. It has posted its last words by itself, which may be
   * newer than the app's copy: that waits until they have arrived.
   */
  listen(): void {
    this.heard = new Promise((resolve) => setTimeout(resolve, 1500));
  }
}
