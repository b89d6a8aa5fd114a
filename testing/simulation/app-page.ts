/* The app's page in a simulated browser: what its parts do for a learner, without their looks. */
import { inject } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { readVisitor } from '#core/visitor';
import { PageRun } from '#data/courses/launch/page-run';
import { ProgressOutbox } from '#data/courses/outbox/progress-outbox';
import { QuizRun } from '#data/assessments/quiz-run';
import { openView } from './surroundings';

let view: ReturnType<typeof openView> | undefined;

const outbox = inject(ProgressOutbox);
const pageRun = inject(PageRun);
const session = inject(AppSessionObject);

/** Every page of the app sends what waits. */
function look(): void {
  view?.destroy();
  view = undefined;
  outbox.watch();
  void outbox.send();
}

/** The course runs in a frame of the page; resolves with what ends it. */
async function play(id: number): Promise<() => void> {
  const course = { id, name: 'Course', topicId: 1 };
  const run = await pageRun.begin(course, 'http://here', readVisitor(session), () => undefined);
  return () => run.end();
}

/** The page of an assessment: the learner goes on with it, or begins it. */
function takeAssessment(assessmentID: string, isBegun = false): QuizRun {
  view = openView();
  const run = new QuizRun(() => undefined);
  void run.load({ assessmentID, domainID: 5, type: 'blended', isBegun });
  return run;
}

export type AppPage = typeof app;
const app = { look, play, takeAssessment };
Object.assign(window, { app });
