import { inject, Service } from '@angular/core';
import { firstValueFrom, timeout } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { readVisitor } from '#core/visitor';
import { askIfElsewhere, type Copied, isBehind } from '#protocol/course-run/gone-on';
import type { ScormInitializeReply } from '#protocol/course-run/scorm';
import {
  accept,
  courseOf,
  isSame,
  isWaiting,
  type Waiting,
} from '#protocol/course-run/waiting-progress';
import { ElearnSharedDataService } from '../elearn-shared-data.service';

/** Milliseconds before each look at the server, since a window's last post may still be on its way. */
const pauses = [300, 900, 1500];
const patience = 20_000;

/**
 * Compares what a phone's course window has posted with the app's copy. The window posts its last
 * values while it closes, and the copy may be older: sent after them, it would undo them.
 */
@Service()
export class LastWords {
  private readonly device = inject(Device);
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly errors = inject(GlobalErrorHandler);
  private readonly session = inject(AppSessionObject);

  /** Resolves when the copy of the last window may be sent, or has been dropped. */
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

  private async ask(courseId: number, limit = patience): Promise<ScormInitializeReply | undefined> {
    const { domainID, id: studentId } = readVisitor(this.session);
    const attempt = this.elearn.getCommunicationId({ studentId, domainID, courseId });
    const [stored] = await firstValueFrom(attempt.pipe(timeout(limit)));
    return stored;
  }

  /**
   * Asks what the server holds, if the learner may have continued on another device since. Progress
   * waits until it answers, so even a slow one gets the time to.
   */
  async latest(waiting: Waiting, limit: number): Promise<ScormInitializeReply | undefined> {
    const { domainID, userCode } = readVisitor(this.session);
    if (!isSame(waiting.owner, { domainID: String(domainID), userCode })) return undefined;
    return askIfElsewhere(waiting, () => this.ask(Number(courseOf(waiting)), limit));
  }

  /** When a phone's course window has closed. `records` are all copies of it, the newest last. */
  listen(
    courseID: number,
    copy: Waiting,
    opened: Promise<ScormInitializeReply | undefined>,
    records: readonly Copied[],
  ): void {
    this.heard = this.compare(courseID, copy, opened, records).catch(console.error);
  }

  private async compare(...[courseID, copy, opened, records]: Parameters<LastWords['listen']>) {
    const before = await opened;
    for (const pause of pauses) {
      if (!before || !isWaiting(copy) || !this.device.isOnline()) return;
      await new Promise((next) => setTimeout(next, pause));
      const server = await this.ask(courseID).catch(() => undefined);
      if (!server) return;
      if (isBehind(server, before, records, copy.known)) continue;
      accept(copy);
      return;
    }
  }
}
