/*
 * Shows a puzzle and lets the player replace it or see a score. The plan signal holds the size and
 * words, and generate() turns it into a puzzle, which the view gets along with its category. A
 * plan from the form goes through replace(), which stores it before it makes the next puzzle.
 */
import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { PageLink } from '#ui/page-link';
import { Puzzle } from './puzzle';
import { type NewPuzzle, PuzzleForm } from './puzzle-form';
import { builtInPlan, forgetPlan, keepPlan, type PuzzlePlan } from './puzzle-plan';
import { PuzzleView } from './puzzle-view';
import { rate, type Score } from './score';
import { WordSearchGenerator } from './word-search-generator';

/** The first word game. The player can also make a puzzle of his own. */
@Component({
  selector: 'app-word-search',
  template: `
    <app-puzzle-view
      title="WORD_SEARCH"
      text="WORD_SEARCH_TEXT"
      [puzzle]="puzzle()"
      [category]="category()"
      [canReveal]="canReveal"
      (scored)="whatsmyScore()"
    >
      <a class="ant-btn" [appLink]="game">{{ 'WORD_GAME_LINK' | translate }}</a>
      <button class="ant-btn" type="button" (click)="createNewWordSearch()">
        {{ 'WORDS_NEW_PUZZLE' | translate }}
      </button>
    </app-puzzle-view>
    @if (setProperties()) {
      <app-puzzle-form
        [plan]="plan()"
        (made)="replace($event)"
        (closed)="setProperties.set(false)"
      />
    }
    @if (showScore(); as result) {
      <app-dialog-frame title="WORDS_MY_SCORE" (closed)="showScore.set(undefined)">
        <strong>{{ 'WORDS_SCORE' | translate: result }}</strong>
        <p>{{ result.scoreText | translate }}</p>
      </app-dialog-frame>
    }
  `,
  imports: [DialogFrame, PageLink, PuzzleForm, PuzzleView, TranslatePipe],
  providers: [WordSearchGenerator],
})
export class WordSearchComponent extends BaseComponent {
  private readonly generator = inject(WordSearchGenerator);

  protected readonly game = this._base._navigation.addressOf(['words', 'wordgame']);
  /** Whether the solution can be shown, which an entry in local storage forbids. */
  protected readonly canReveal = localStorage.getItem('showreveal') !== 'false';
  protected readonly plan = signal<PuzzlePlan>(builtInPlan);
  protected readonly category = signal('');
  /**
   * Must stay below the generator and the plan: fields are set in order, and generate() reads
   * both.
   */
  protected readonly puzzle = signal(this.generate());
  /** Whether the form for a new puzzle is open. */
  protected readonly setProperties = signal(false);
  protected readonly showScore = signal<Score | undefined>(undefined);

  /**
   * Opens the form for a new puzzle. It forgets the player's own words, which the second game uses.
   */
  protected createNewWordSearch(): void {
    forgetPlan();
    // Until replace() has run, this is the built-in plan.
    keepPlan(this.plan());
    this.setProperties.set(true);
  }

  /**
   * The category is split off, since it is only shown beside the puzzle and isn't part of the plan
   * that is kept.
   */
  protected replace({ category, ...plan }: NewPuzzle): void {
    keepPlan(plan);
    // Has to come before generate(), which takes no arguments and reads this signal. Otherwise the
    // new puzzle would have the old size and words.
    this.plan.set(plan);
    this.category.set(category);
    this.puzzle.set(this.generate());
    this.setProperties.set(false);
  }

  protected whatsmyScore(): void {
    // The score is taken at this moment and doesn't follow the puzzle afterwards. Setting it opens
    // the dialog, and closing the dialog sets it back to undefined.
    this.showScore.set(rate(this.puzzle().outcome()));
  }

  private generate(): Puzzle {
    const { height, width, words } = this.plan();
    // Words that find no place are left out of the puzzle rather than raising an error.
    return new Puzzle(this.generator.generate(width, height, words));
  }
}
