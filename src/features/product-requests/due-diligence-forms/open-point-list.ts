/*
 * Gathers open points by level and shows one line for each level, with its title as a button that
 * takes the form there. Nothing is rendered when there are no points. The component keeps no
 * state: it computes the lines from its inputs and moves the `LevelSteps` object that its parent
 * shares with the form.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectSay } from '#core/say';
import type { LevelSteps } from '../level-form/level-steps';
import type { Level } from '../level-form/levels';
import type { OpenPoint } from './open-points';

/** The questions of a form that are still open, with links to their levels. */
@Component({
  selector: 'app-open-point-list',
  template: `
    @if (groups().length) {
      <section class="instead" aria-labelledby="open-points">
        <strong id="open-points">{{ 'STILL_OPEN' | translate }}</strong>
        <p>{{ 'STILL_OPEN_TEXT' | translate }}</p>
        <ul>
          @for (group of groups(); track group.level) {
            <li>
              <button type="button" class="link" (click)="steps().changeLevel(group.level)">
                {{ group.title | translate }}</button>: {{ group.text }}
            </li>
          }
        </ul>
      </section>
    }
  `,
  styles: `
    @layer page {
      section {
        margin-block: var(--s3);
      }
      ul {
        margin-top: var(--s1);
      }
      section .link {
        margin: 0;
      }
    }
  `,
  imports: [TranslatePipe],
})
export class OpenPointList {
  private readonly say = injectSay();

  readonly levels = input.required<readonly Level[]>();
  readonly points = input.required<readonly OpenPoint[]>();
  readonly steps = input.required<LevelSteps>();

  /**
   * Grouping keeps the order in which levels first turn up, so they are sorted by number
   * afterwards: points on levels 6, 2 and 2 give a line for 2 with both texts, then one for 6.
   * Levels count from 1, hence the index `level - 1`.
   */
  protected readonly groups = computed(() =>
    [...Map.groupBy(this.points(), ({ level }) => level)]
      .sort(([one], [other]) => one - other)
      .map(([level, points]) => ({
        level,
        title: this.levels()[level - 1]?.title ?? '',
        text: points.map((point) => this.textOf(point)).join(', '),
      })),
  );

  private textOf({ label, fault }: OpenPoint): string {
    return this.say(label) + (fault ? ` (${this.say(fault)})` : '');
  }
}
