import { inject, Service } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { EventLog } from '#core/event-log';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { isThere } from '#core/is-there';
import type { PageLog } from '#core/reply-table';
import { readVisitor } from '#core/visitor';
import { durationText } from '#protocol/course-run/launch-data';
import type { CourseStatusUpdate } from '#protocol/course-run/scorm';
import { keep } from '#protocol/course-run/waiting-progress';
import type { CourseRecord } from '#protocol/courses/paths';
import { secondText } from '#protocol/dates';
import { LearningPathService } from '../../learning-paths/learning-path.service';
import { pathsAround } from '../../learning-paths/paths-around';
import { ProgressPosts } from '../outbox/progress-posts';
import type { LaunchDifferences } from './launch-edition';
import type { LaunchPlan } from './launch-plan';

interface Opening {
  /** The address of the single file that opens. */
  readonly file?: string;
  /** Resolves when the course has ended. */
  readonly played: Promise<void>;
  /** What has to succeed before it may open. */
  readonly ready?: Promise<unknown>;
  /** Resolves when the course shows, where that can be told. It may never resolve. */
  readonly shown?: Promise<void>;
}

/**
 * Reports a launched course: to the event log, to its learning paths, and its status to the server.
 */
@Service()
export class LaunchReports {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly errors = inject(GlobalErrorHandler);
  private readonly eventLog = inject(EventLog);
  private readonly posts = inject(ProgressPosts);
  private readonly paths = inject(LearningPathService);

  /**
   * Reports a course's status a second after it has opened, if it does. If the server refuses that,
   * it waits and is sent later.
   */
  async reportLater(
    course: CourseRecord,
    kind: LaunchPlan['reports'],
    words: LaunchDifferences,
    openedAt: Date,
    opening: Opening,
  ): Promise<boolean> {
    const { domainID, userCode } = readVisitor(this.appSessionObject); // others may sign in meanwhile
    if (!kind || !(await hasOpened(opening))) return false;
    const status: CourseStatusUpdate = {
      DomainID: domainID,
      CourseID: course.id,
      Course_Status: words[kind],
      LastAccessedDate: secondText(openedAt),
      TotalAccessTime: durationText(Number(course.Course_Time)),
    };
    const owner = { domainID: String(domainID), userCode };
    const text = JSON.stringify(status);
    const { waiting } = keep({ kind: 'status', owner, of: course.id, text, context: {} });
    if (waiting.text !== text) return false; // it is completed, as the server will hear
    try {
      await this.posts.post(waiting);
      return true;
    } catch (error) {
      const operation = kind === 'done' ? 'setCompletion' : 'setIncompleteStatus';
      this.errors.logError(error, 'Elearn', 'launchmedia', operation);
      return false;
    }
  }

  tellPaths(
    course: CourseRecord,
    { pathWord, tellsAllPaths }: LaunchDifferences,
    fromPath: string,
    operation = 'launchCourse',
  ): void {
    const { domainID } = readVisitor(this.appSessionObject);
    for (const path of pathsAround(tellsAllPaths ? course : { LearningPathIDs: fromPath })) {
      this.paths.updateStatus(domainID, path, 'LastAccessedDate', pathWord, course.id).subscribe({
        error: (error: unknown) => {
          const [module, component] = ['CourseDetailsModule', 'CourseDetailsComponent'] as const;
          this.errors.logError(error, module, component, operation);
        },
      });
    }
  }

  log({ name }: CourseRecord, words: PageLog = launched): void {
    this.eventLog.write({ ...words, about: name });
  }
}

async function hasOpened({ file, played, ready, shown }: Opening): Promise<boolean> {
  const opened = played.then(
    () => true,
    () => false, // whoever waits for `ended` hears of the failure
  );
  await Promise.resolve(ready).catch(() => undefined);
  if (shown && !(await Promise.race([shown.then(() => true), opened.then(() => false)]))) {
    return false;
  }
  // The file may be missing only for now: while its window is open, the learner can reload it.
  for (let pause = 5000; file && !(await isThere(file)); pause *= 2) {
    const hasEnded = opened.then(() => true);
    if (await Promise.race([hasEnded, after(pause, false)])) return false;
  }
  return Promise.race([opened, after(1000, true)]);
}

function after<Value>(pause: number, value: Value): Promise<Value> {
  return new Promise((resolve) => setTimeout(() => resolve(value), pause));
}

const launched: PageLog = {
  module: 'ELEARN',
  section: 'LAUNCHSCORM',
  action: 'LAUNCHSCORMCLICKED',
  message: 'USERCLICKEDONLAUNCHSCORM',
};
export const launchedOffline: PageLog = {
  module: 'ELEARN',
  section: 'LAUNCHOFFLINESCORM',
  action: 'LAUNCHOFFLINESCORMCLICKED',
  message: 'USERCLICKEDONOFFLINELAUNCHSCORM',
};
