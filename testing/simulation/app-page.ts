/* The app's page in a simulated browser: what its parts do for a learner, without their looks. */
import { DestroyRef, inject, signal } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { readVisitor } from '#core/visitor';
import { PageRun } from '#data/courses/launch/page-run';
import { ProgressOutbox } from '#data/courses/outbox/progress-outbox';
import { CoursePaths } from '#data/learning-paths/course-paths';
import { type StepEnd, StepNews } from '#data/learning-paths/step-news';
import { type QuizLaunch, QuizRun } from '#data/assessments/quiz-run';
import { openView } from './surroundings';

let view: ReturnType<typeof openView> | undefined;

const outbox = inject(ProgressOutbox);
const pageRun = inject(PageRun);
const session = inject(AppSessionObject);
const stepNews = inject(StepNews);

/** Sends waiting progress, as every page of the app does when it opens. */
function look(): void {
  view?.destroy();
  view = undefined;
  outbox.watch();
  void outbox.send();
}

/** Starts a course in a frame of the page. Resolves with the function that ends it. */
async function play(id: number): Promise<() => void> {
  const course = { id, name: 'Course', topicId: 1 };
  const visitor = readVisitor(session);
  let isLeft = false;
  const begin = () => pageRun.begin(course, 'http://here', visitor, () => void restart());
  const restart = async () => {
    if (!run.isOutdated()) return;
    run.end();
    void outbox.sendLatest();
    const next = await begin().catch(() => undefined); // the app tells him why
    if (!next) return;
    run = next;
    if (isLeft) run.end();
  };
  let run = await begin();
  return () => {
    isLeft = true;
    run.end();
  };
}

/** Lets a path count a step again that has ended. */
function pathOf(kind: StepEnd['kind'], id: number) {
  const visitor = readVisitor(session);
  const end: StepEnd = {
    kind,
    id,
    recounts: [{ pathID: 3, moduleName: kind, moduleID: id }],
  };
  return {
    owe: () => stepNews.owe(end, visitor, inject(DestroyRef)),
    tell: () => outbox.tellPaths(end, visitor).catch(() => undefined),
  };
}

/**
 * Follows a course that is a step of two paths: one as the page that shows it, the other once the
 * learner is back.
 */
async function followStep(id: number, isOver: Promise<void>): Promise<void> {
  const path = pathOf('ELEARNING', id);
  view ??= openView();
  const wanted = signal({ own: id, ids: ['3'], all: ['3', '4'], from: '3' });
  const isOwn = () => true;
  const kind = { isOwn, isPortal: false, word: 'Elearning', place: ['', ''] } as const;
  const paths = new CoursePaths(wanted, readVisitor(session), kind);
  paths.owe();
  await isOver;
  paths.tellOthers();
  await Promise.race([outbox.sendLatest(), new Promise((next) => setTimeout(next, 5000))]);
  await path.tell();
  if (!outbox.isWaiting(id)) return;
  await outbox.whenSaved(id);
  await path.tell();
}

/** Begins or continues an assessment on the page of its path. */
function takeAssessment(id: number, launch: Partial<QuizLaunch> = {}): QuizRun {
  const path = pathOf('ASSESSMENT', id);
  view = openView();
  const run = new QuizRun(() => void path.tell());
  const loaded = run.load({ assessmentID: String(id), domainID: 5, type: 'blended', ...launch });
  void loaded.then(() => {
    if (run.phase() === 'running') path.owe();
  });
  return run;
}

export type AppPage = typeof app;
const app = { followStep, look, play, takeAssessment };
Object.assign(window, { app });
