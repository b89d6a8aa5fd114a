import { Component, computed, inject, input, output, type Signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { pageAddress } from '#core/page-address';
import type { CoursePath, CoursePaths } from '#data/learning-paths/course-paths';
import { countsByAnother } from '#data/courses/status';
import {
  checkIfStepAlreadyCompleted,
  isOnlyFeedback,
  type PathStep,
  shareOf,
} from '#data/learning-paths/path-steps';
import { itemKey, KnownItems } from '#data/learning-paths/known-items';
import { LearningLink } from '#data/learning-link';
import { readableDay } from '#protocol/dates';
import { enAppSession } from '#protocol/session-keys';
import { LoadFailed } from '../load-failed/load-failed';
import { PageLink } from '../page-link';
import { PathSteps } from './path-steps';

/** The learning paths that something to learn is a step of, beside it. */
@Component({
  selector: 'app-paths-beside',
  template: `
    @if (paths().list().length || paths().hasFailed()) {
      <aside>
        @for (path of list(); track path.id) {
          @let place = learningLink.path(path);
          <h2>
            <a [appLink]="place.address" (followed)="place.open()">{{ path.name }}</a>
          </h2>
          <p>
            @if (path.here && !path.here.isDone && path.percent < 100) {
              {{ task()(path) }}
            }
            {{ 'PATH_SHARE' | translate: { percent: path.percent } }}
            @if (path.expiryDate) {
              {{ 'PATH_OPEN_UNTIL' | translate: { day: dayOf(path.expiryDate) } }}
            }
          </p>
          <app-path-steps
            [pathID]="path.id"
            [steps]="path.steps"
            [current]="path.here?.number ?? 0"
            [names]="names()"
            (opened)="opened.emit({ step: $event, pathID: path.id })"
          />
        }
        @if (paths().hasFailed()) {
          <app-load-failed title="PATHS_NOT_LOADED" text="" (retry)="paths().reload()" />
        }
      </aside>
    }
  `,
  imports: [LoadFailed, PageLink, PathSteps, TranslatePipe],
  styles: ':host { display: contents }',
})
export class PathsBeside {
  private readonly appSessionObject = inject(AppSessionObject);
  protected readonly learningLink = inject(LearningLink);

  readonly paths = input.required<CoursePaths>();
  /** What a path asks of its step that shows. */
  readonly task = input.required<(path: CoursePath) => string>();
  /** The name of the course, assessment or training that shows. */
  readonly name = input.required<string>();
  /** How the learner stands in what shows: a phone knows it before the server does. */
  readonly status = input<string>();
  protected readonly list = computed(() =>
    this.paths()
      .list()
      .map((path) => withOwnStatus(path, this.paths().awaitsFeedback, this.status())),
  );
  private readonly known = new KnownItems(pageAddress().includes('catalogue/'), {
    courses: this.hasOther('ELEARNING'),
    assessments: this.hasOther('ASSESSMENT'),
  });
  protected readonly names = computed(() => ({
    ...this.known.names(),
    ...Object.fromEntries(
      this.list().flatMap(({ here }) => (here ? [[itemKey(here), this.name()] as const] : [])),
    ),
  }));
  readonly opened = output<{ readonly step: PathStep; readonly pathID: string }>();

  private hasOther(kind: PathStep['kind']): Signal<boolean> {
    return computed(() =>
      this.list().some(({ here, steps }) =>
        steps.some((step) => step.kind === kind && step.number !== here?.number),
      ),
    );
  }

  protected dayOf(date: string): string {
    return readableDay(date, this.appSessionObject.text(enAppSession.DateFormatID));
  }
}

/** The path with its step that shows done, if this status closes it. */
function withOwnStatus(path: CoursePath, awaitsFeedback: boolean, status = ''): CoursePath {
  const { here, percent } = path;
  // Something equivalent may count for the course, but not for its paths, which tell that themselves.
  if (!here || here.isDone || countsByAnother(status)) return path;
  if (!checkIfStepAlreadyCompleted(here.condition, status)) return path;
  // The learner is asked for feedback only now, so he hasn't given it yet.
  const lacksFeedback = awaitsFeedback && isOnlyFeedback(here.condition);
  const done = { ...here, status, isDone: true, lacksFeedback };
  const steps = path.steps.map((step) => (step === here ? done : step));
  return { ...path, here: done, steps, percent: Math.max(percent, shareOf(steps)) };
}
