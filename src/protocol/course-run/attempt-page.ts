import type { ScormInitializeReply } from '#protocol/course-run/scorm';
import type { Waiting } from '#protocol/course-run/waiting-progress';

export interface CourseLearner {
  readonly id: string | number;
  readonly name: string;
  readonly domainID: string;
  readonly userCode: string;
}

/** What a page lends to the attempt that runs in it. */
export interface AttemptPage {
  /** Milliseconds between the posts that save progress by themselves. */
  readonly autosave: number;
  /**
   * Whether this is a phone's course window: the app copies what it stores, and sends that once it has closed.
   * A phone locks itself when nobody uses it.
   */
  readonly isOnPhone?: boolean;
  /**
   * Posts an entry in its turn; at once if the page closes (`isLast`). False if newer progress has replaced
   * it, so that nothing was sent.
   */
  post(waiting: Waiting, isLast?: boolean): Promise<boolean>;
  /** Asks the server what it holds of the attempt. */
  ask(): Promise<ScormInitializeReply | undefined>;
  /** Called when the server has refused eleven posts in a row; single tries follow. */
  refused(error: unknown): void;
  /** Called when the device can't store progress, which is then posted at each change. */
  unsafe(): void;
  /**
   * Called when the learner has gone on elsewhere. The course doesn't know of that, so its next step
   * would undo it: it has to begin anew, at his latest page.
   */
  restart(): void;
  /** Called when the course says that it is done. */
  finished(): void;
}
