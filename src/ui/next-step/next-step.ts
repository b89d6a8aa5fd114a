import {
  afterNextRender,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { whenBack } from '#core/when-back';
import { LearningLink } from '#data/learning-link';
import type { CoursePath, CoursePaths } from '#data/learning-paths/course-paths';
import type { PathStep } from '#data/learning-paths/path-steps';

const wait = 10;
/** What may lie over the page: a dialog, or new badges. */
const overPage = 'dialog[open], .badges_body:not([hidden])';
const edges = ['left', 'right', 'vertical_left', 'vertical_right'];

/**
 * Offers the next step of a learning path, and opens it after some seconds unless the learner stops
 * that. People who work by keyboard get the focus here, and the countdown waits for them.
 */
@Component({
  selector: 'app-next-step',
  template: `
    <section class="next-step" id="course_lp_popup" [style.--past]="1 - left() / wait">
      @if (path().next) {
        @for (edge of edges; track edge) {
          <i
            aria-hidden="true"
            [id]="edge + '_loader'"
            [class]="isCounting() ? edge + '_active_loader' : ''"
          ></i>
        }
      }
      <strong role="alert">{{
        (path().isDone ? 'PATH_DONE' : 'STEP_DONE') | translate: { name: path().name }
      }}</strong>
      @if (path().next) {
        <button class="ant-btn ant-btn-primary" type="button" (click)="go()">
          {{ 'NEXT_STEP' | translate: { seconds: left() } }}
        </button>
      }
      <button class="ant-btn" type="button" (click)="stay()">{{ 'STAY_HERE' | translate }}</button>
    </section>
  `,
  styleUrl: './next-step.css',
  imports: [TranslatePipe],
  host: { '(focusin)': 'hasFocus = true', '(focusout)': 'hasFocus = false' },
})
export class NextStep {
  private readonly learningLink = inject(LearningLink);

  readonly path = input.required<CoursePath>();
  /** All paths of the page, which load anew when the learner is back. */
  readonly paths = input<CoursePaths>();
  readonly follow = output<PathStep>();
  readonly closed = output();

  protected readonly wait = wait;
  /** Lines that close around the section until the next step opens; tenants' stylesheets know them. */
  protected readonly edges = edges;
  protected readonly isCounting = signal(false);
  private readonly begin = setTimeout(() => this.isCounting.set(true), 100);
  protected readonly left = signal(wait);
  protected hasFocus = false;
  /** How many answers are due whether he has done the next step elsewhere. */
  private asked = 0;
  private readonly timer = setInterval(() => {
    // The learner still reads what the course opened elsewhere, what lies over the page, or what
    // stands here.
    const isBusy = document.hidden || this.hasFocus || this.asked > 0;
    if (isBusy || document.querySelector(overPage)) return;
    this.left.update((left) => left - 1);
    if (this.left() <= 0) this.go();
  }, 1000);

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => {
      const isByKey = document.querySelector(':is(a, button, h1):focus-visible');
      if (isByKey) host.querySelector('button')?.focus();
    });
    whenBack(() => void this.renew());
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(this.begin);
      clearInterval(this.timer);
    });
  }

  private async renew(): Promise<void> {
    if (!this.path().next) return;
    this.left.set(wait);
    this.asked++;
    await this.paths()?.renew();
    this.asked--;
  }

  protected go(): void {
    clearInterval(this.timer);
    const { next } = this.path();
    // A path within the path starts on the outer one's page, where a step's form also is.
    const isOnPath = !next?.kind || (next.lacksFeedback && next.feedbackForm > 0);
    if (next && !isOnPath) this.follow.emit(next);
    else if (next) void this.learningLink.path(this.path()).open();
  }

  protected stay(): void {
    clearInterval(this.timer);
    this.closed.emit();
  }
}
