import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  computed,
  contentChild,
  inject,
  input,
  output,
  TemplateRef,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectSay } from '#core/say';
import { LearningLink } from '#data/learning-link';
import { itemKey } from '#data/learning-paths/known-items';
import { type PathStep, stateOf } from '#data/learning-paths/path-steps';
import { PageLink } from '../page-link';

const kinds = {
  ELEARNING: 'ONE_COURSE',
  ASSESSMENT: 'ASSESSMENT',
  TMS: 'TRAINING',
  '': 'LEARNINGPATH',
};

/** The steps of a learning path, each as high as the learner has come. */
@Component({
  selector: 'app-path-steps',
  template: `
    <ol class="steps lp_with_details">
      @for (step of steps(); track step.number) {
        @let state = stateOf(step);
        <li
          [class]="state.progress + ' ' + classOf(step) + ' ' + (classes()[$index] ?? '')"
          [attr.aria-current]="step.number === current() ? 'step' : null"
        >
          <a [appLink]="addresses()[$index] ?? ''" (followed)="opened.emit(step)">
            @if (pictures()[$index]; as picture) {
              <img alt="" [src]="picture" />
            }
            <strong>{{ nameOf(step) }}</strong>
            {{ state.text | translate
            }}{{ step.number === current() ? ', ' + ('YOU_ARE_HERE' | translate) : '' }}
          </a>
          @if (more(); as template) {
            <ng-container
              [ngTemplateOutlet]="template"
              [ngTemplateOutletContext]="{ $implicit: step }"
            />
          }
        </li>
      }
    </ol>
  `,
  imports: [NgTemplateOutlet, PageLink, TranslatePipe],
})
export class PathSteps {
  private readonly learningLink = inject(LearningLink);
  private readonly say = injectSay();

  readonly pathID = input.required<string>();
  readonly steps = input.required<readonly PathStep[]>();
  /** The number of the step that the page shows. */
  readonly current = input(0);
  /** Names by the course's id, or "assessment" and its id, as far as they are known. */
  readonly names = input<Readonly<Record<string, string>>>({});
  /** Further classes of each step, in their order. */
  readonly classes = input<readonly string[]>([]);
  /** Pictures of their status, in place of the usual marks. */
  readonly pictures = input<readonly (string | undefined)[]>([]);
  protected readonly stateOf = stateOf;
  /** The template for what stands below a step. */
  protected readonly more = contentChild(TemplateRef);
  readonly opened = output<PathStep>();

  /**
   * The steps' addresses. Those whose turn hasn't come have none, nor has the one that the page
   * shows.
   */
  protected readonly addresses = computed(() =>
    this.steps().map((step) => {
      const isOffered = step.isOpen && step.number !== this.current();
      return isOffered ? this.learningLink.step(step, this.pathID())?.address : undefined;
    }),
  );

  protected nameOf(step: PathStep): string {
    const { kind, number } = step;
    return (kind !== 'TMS' && this.names()[itemKey(step)]) || `${number}. ${this.say(kinds[kind])}`;
  }

  /** The classes by which tenants' stylesheets know the steps. */
  protected classOf({ isDone, isNext }: PathStep): string {
    if (isDone) return 'completed_stages';
    return isNext ? 'LPactive_stage' : '';
  }
}
