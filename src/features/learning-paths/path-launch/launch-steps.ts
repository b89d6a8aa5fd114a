/*
 * Renders one list of steps and nests itself below each opened inner path. It keeps no open or
 * closed state: clicks go to the shared tree, and what shows follows from each step's `inner`.
 * Wishes from steps at any depth travel up through the lists.
 */
import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LoadFailed } from '#ui/load-failed/load-failed';
import type { Offer } from './launch-pages';
import { deepest, isPath, type LaunchStep } from './launch-rules';
import { LpModuleComponent, type StepWish } from './lp-module.component';
import type { PathTree } from './path-tree';

/** The list of a path's steps. Below an inner path its own steps show. */
@Component({
  selector: 'app-launch-steps',
  template: `
    <ol class="path-steps">
      @for (step of steps(); track step.key) {
        <li>
          <lp-module-comp
            [stepDetails]="step"
            [index]="$index"
            [level]="level()"
            [offers]="offers()"
            [isNext]="step.key === next()"
            (emitEvent)="wished.emit($event)"
          >
            @if (canOpen(step)) {
              <button
                type="button"
                class="ant-btn"
                [attr.aria-expanded]="Boolean(step.inner)"
                attr.aria-label="{{ (step.inner ? 'HIDE_STEPS' : 'SHOW_STEPS') | translate }}: {{
                  step.ModuleName
                }}"
                [class.ant-btn-primary]="step.key === next()"
                (click)="tree().toggle(step)"
              >
                {{ (step.inner ? 'HIDE_STEPS' : 'SHOW_STEPS') | translate }}
              </button>
            }
          </lp-module-comp>
          @if (step.inner; as inner) {
            @if (inner.status === 'loading') {
              <span class="bones" aria-busy="true"><span class="bone"></span></span>
            } @else if (inner.status === 'failed') {
              <app-load-failed text="" (retry)="tree().retry(step)" />
            } @else {
              <app-launch-steps
                [tree]="tree()"
                [steps]="inner.steps"
                [level]="level() + 1"
                [next]="next()"
                [offers]="offers()"
                (wished)="wished.emit($event)"
              />
            }
          }
        </li>
      } @empty {
        <li class="path-step">{{ 'NO_STEPS_HERE' | translate }}</li>
      }
    </ol>
  `,
  imports: [LoadFailed, LpModuleComponent, TranslatePipe],
})
export class LaunchSteps {
  readonly tree = input.required<PathTree>();
  /**
   * Rows are tracked by `key`, so a step that arrives as a new object with the same key keeps its
   * elements and nested list.
   */
  readonly steps = input.required<readonly LaunchStep[]>();
  readonly level = input(0);
  /** The key of the next step for the learner. */
  readonly next = input<string>();
  readonly offers = input<readonly Offer[]>([]);
  /**
   * Angular outputs don't bubble, so each list must emit again what its nested list reports.
   */
  readonly wished = output<StepWish>();

  /**
   * Templates can't reach globals. Without the conversion, a missing `inner` would remove
   * `aria-expanded` instead of setting it to "false".
   */
  protected readonly Boolean = Boolean;

  /**
   * Whether an inner path can be opened. Later ones can, too, though nothing in them can be
   * started.
   */
  protected canOpen(step: LaunchStep): boolean {
    // With `deepest` at 2, paths at levels 0 and 1 get the button, those at level 2 don't.
    // `readLaunchSteps` attaches `inner` under the same limit, so a deeper button would open
    // nothing.
    return isPath(step) && this.level() < deepest;
  }
}
