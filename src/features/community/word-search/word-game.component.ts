/*
 * Plays one puzzle made from the stored plan, or from the built-in one if that is unusable. The
 * puzzle is generated once, when the component is created, and handed to the view, which changes
 * its state. When the view asks for the score, the puzzle's outcome is rated and shown below the
 * link.
 */
import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { PageLink } from '#ui/page-link';
import { Puzzle } from './puzzle';
import { keptPlan } from './puzzle-plan';
import { PuzzleView } from './puzzle-view';
import { rate, type Score } from './score';
import { WordSearchGenerator } from './word-search-generator';

/** How much a hint lowers the score: by a quarter of a word. */
const hintPenalty = 25;

/** The second word game, with the learner's own words. Hints lower its score. */
@Component({
  selector: 'app-word-game',
  template: `
    <app-puzzle-view
      title="WORD_GAME"
      text="WORD_GAME_TEXT"
      [puzzle]="puzzle"
      (scored)="whatsmyScore()"
    >
      <a class="ant-btn" [appLink]="search">{{ 'WORD_SEARCH' | translate }}</a>
      <div class="score" role="status">
        @if (result(); as result) {
          <strong>{{ 'WORDS_SCORE' | translate: result }}</strong>
          <p>{{ result.scoreText | translate }}</p>
        }
      </div>
    </app-puzzle-view>
  `,
  styles: `
    @layer page {
      .score:has(strong) {
        margin-bottom: var(--s3);
        padding: var(--s2);
        border-radius: var(--radius-l);
        background: var(--ground);
      }
      p {
        white-space: pre-line;
      }
    }
  `,
  imports: [PageLink, PuzzleView, TranslatePipe],
  providers: [WordSearchGenerator],
})
export class WordGameComponent extends BaseComponent {
  protected readonly search = this._base._navigation.addressOf(['words']);
  /**
   * Has to be set here or in the constructor, because `generate` calls `inject`, which fails
   * outside an injection context.
   */
  protected readonly puzzle = this.generate();
  protected readonly result = signal<Score | undefined>(undefined);

  protected whatsmyScore(): void {
    // A snapshot, which stays as it is until the score is asked for again. With 3 of 5 words found
    // and 4 hints it is (300 - 100) / 5 = 40; up to three hints would cost nothing and leave 60.
    this.result.set(rate(this.puzzle.outcome(), hintPenalty));
  }

  private generate(): Puzzle {
    const { height, width, words } = keptPlan();
    return new Puzzle(inject(WordSearchGenerator).generate(width, height, words));
  }
}
