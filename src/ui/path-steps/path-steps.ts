import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectSay } from '#core/say';
import { readStatus, type Status } from '#data/courses/status';
import type { PathStep } from '#data/learning-paths/path-steps';

const kinds = { ELEARNING: 'ELEARN', ASSESSMENT: 'ASSESSMENT', TMS: 'TRAINING', '': 'STEP' };

/** The steps of a learning path, each as high as the learner has come. */
@Component({
  selector: 'app-path-steps',
  template: `
    <ol class="steps">
      @for (step of steps(); track step.number) {
        @let state = stateOf(step);
        <li
          [class]="state.progress + ' ' + classOf(step)"
          [attr.aria-current]="step.number === current() ? 'step' : null"
        >
          <a [attr.href]="isOpen(step) ? '#' : null" (click)="isOpen(step) && opened.emit(step)">
            <strong>{{ nameOf(step) }}</strong>
            {{ state.text | translate
            }}{{ step.number === current() ? ', ' + ('YOU_ARE_HERE' | translate) : '' }}
          </a>
        </li>
      }
    </ol>
  `,
  imports: [TranslatePipe],
})
export class PathSteps {
  private readonly say = injectSay();

  readonly steps = input.required<readonly PathStep[]>();
  /** The number of the step that the page shows. */
  readonly current = input(0);
  /** Names by the step's id, as far as they are known. */
  readonly names = input<Readonly<Record<string, string>>>({});
  readonly opened = output<PathStep>();

  /** Later steps wait for their turn, and the page shows the present one. */
  protected isOpen({ isDone, isNext, number }: PathStep): boolean {
    return (isDone || isNext) && number !== this.current();
  }

  protected nameOf({ id, kind, number }: PathStep): string {
    const word = this.say(kinds[kind]);
    return (kind === 'ELEARNING' ? this.names()[id] : '') || `${number}. ${word}`;
  }

  /** Some steps are done when they have only been begun. */
  protected stateOf({ isDone, status }: PathStep): Status {
    if (isDone) return { progress: 'done', text: 'COMPLETED' };
    const state = readStatus(status);
    return state.progress ? state : { progress: 'open', text: 'NOT_STARTED' };
  }

  /** Tenants' stylesheets know the steps by these. */
  protected classOf({ isDone, isNext }: PathStep): string {
    if (isDone) return 'completed_stages';
    return isNext ? 'LPactive_stage' : '';
  }
}
