import { inject, Service, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { pageAddress } from '#core/page-address';
import type { Visitor } from '#core/visitor';
import { AttemptKeeper } from '#protocol/attempt-keeper';
import type { CourseRecord } from '#protocol/courses';
import { courseFrame } from '#protocol/launch-data';
import { ElearnSharedDataService } from '../elearn-shared-data.service';
import { CourseWindowError } from './course-window';

const autosave = 300_000;

/** A package that finds its run-time in this page: it runs in a frame, or in a window opened here. */
@Service()
export class PageRun {
  private readonly elearn = inject(ElearnSharedDataService);
  private readonly errors = inject(GlobalErrorHandler);
  private keeper?: AttemptKeeper;

  /** What the page's frame shows; undefined while no course runs there. */
  readonly frame = signal<string | undefined>(undefined);

  /** Opens the learner's attempt; resolves with the address that may load now. */
  async begin(course: CourseRecord, address: string, visitor: Visitor): Promise<string> {
    const { domainID, fullName: name, id, userCode } = visitor;
    await this.end();
    const keeper = new AttemptKeeper(
      { id, name, userCode, domainID: String(domainID) },
      course.id,
      {
        autosave,
        post: (record) => firstValueFrom(this.elearn.sendUserKeyValues(record)),
        refused: (error) => {
          const attempt = String(keeper.attempt.communicationID);
          const what = `Error saving SCORM data for user ${userCode} & courseid ${course.id} & cmiId ${attempt}`;
          this.log(error, `sendUserKeyValues - ${what}`);
        },
        finished: () => localStorage.setItem('shouldClose', 'yes'),
      },
    );
    const stored = await this.openAttempt(course, visitor);
    keeper.open(stored);
    this.keeper = keeper;
    window.API = keeper.api;
    const frame = courseFrame(course.type ?? '', address);
    if (frame.folder) window.resolvePath = frame.folder;
    return frame.address;
  }

  /** After the frame or window has gone: what the course set last is there only then. */
  async end(): Promise<void> {
    const { keeper } = this;
    if (!keeper) return;
    this.keeper = undefined;
    this.frame.set(undefined);
    await keeper.close(false);
    if (window.API === keeper.api) delete window.API;
  }

  private async openAttempt({ id }: CourseRecord, { domainID, id: studentId }: Visitor) {
    try {
      const request = this.elearn.getCommunicationId({ studentId, domainID, courseId: id });
      const [stored] = await firstValueFrom(request);
      if (stored) return stored;
    } catch (error) {
      this.log(error, 'initializeUser');
    }
    throw new CourseWindowError(
      'Error launching course. Please check internet connection and try again.',
    );
  }

  private log(error: unknown, operation: string): void {
    this.errors.logError(error, 'Elearn', 'coursedetails', operation, pageAddress());
  }
}
