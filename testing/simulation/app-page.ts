/* The app's page in a simulated browser: what its parts do for a learner, without their looks. */
import { inject } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { readVisitor } from '#core/visitor';
import { PageRun } from '#data/courses/launch/page-run';
import { ProgressOutbox } from '#data/courses/outbox/progress-outbox';

const outbox = inject(ProgressOutbox);
const pageRun = inject(PageRun);
const session = inject(AppSessionObject);

/** Every page of the app sends what waits. */
function look(): void {
  outbox.watch();
  void outbox.send();
}

/** The course runs in a frame of the page; resolves with what ends it. */
async function play(id: number): Promise<() => void> {
  const course = { id, name: 'Course', topicId: 1 };
  const run = await pageRun.begin(course, 'http://here', readVisitor(session), () => undefined);
  return run.end;
}

export type AppPage = typeof app;
const app = { look, play };
Object.assign(window, { app });
