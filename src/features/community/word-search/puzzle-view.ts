/*
 * Connects a puzzle with what the player sees around its board. Picked cells and requests for
 * hints go to the Puzzle, which holds the state of the game, and its answers become a passing
 * message or the one at the end. Only the message, the end dialog's state and the home address are
 * kept here.
 */
import { Component, inject, input, output, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NavigationService } from '#core/navigation.service';
import { openPage } from '#core/open-page';
import { UserSession } from '#core/user-session';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { EmptyState } from '#ui/empty-state/empty-state';
import { PageLink } from '#ui/page-link';
import { Mark } from '#ui/progress/progress';
import type { Position } from './direction';
import { LetterBoard } from './letter-board';
import type { Puzzle } from './puzzle';

interface Message {
  readonly text: string;
  readonly values: Readonly<Record<string, unknown>>;
}

/** A puzzle with its letters, words and hints. Buttons of the page stand inside. */
@Component({
  selector: 'app-puzzle-view',
  templateUrl: './puzzle-view.html',
  styleUrl: './puzzle-view.css',
  imports: [DialogFrame, EmptyState, LetterBoard, Mark, PageLink, TranslatePipe],
  host: { '[attr.title]': 'null' }, // the title is shown within, not as a tooltip
})
export class PuzzleView {
  private readonly navigation = inject(NavigationService);
  private readonly page = openPage('words');

  readonly title = input.required<string>();
  readonly text = input.required<string>();
  readonly puzzle = input.required<Puzzle>();
  /** What the words are about. */
  readonly category = input('');
  readonly canReveal = input(false);
  /** Called when the player wants to see his score. */
  readonly scored = output();

  private readonly board = viewChild.required(LetterBoard);
  protected readonly home = signal('');
  protected readonly message = signal<Message | undefined>(undefined);
  /** Whether the message at the end of the game shows. */
  protected readonly showComplete = signal(false);

  /**
   * The first part of the path is dropped before the address is built. Until the promise resolves,
   * `home` is an empty string.
   */
  constructor() {
    void inject(UserSession)
      .homePath()
      .then(([, ...words]) => {
        this.home.set(this.navigation.addressOf(words));
      });
  }

  protected select(position: Position): void {
    const puzzle = this.puzzle();
    // Must be read before `select`, which may find the last word. Only the step from incomplete to
    // complete opens the final message, so picking cells in a finished puzzle doesn't bring it
    // back.
    const wasComplete = puzzle.isComplete();
    const letters = puzzle.select(position);
    // An empty string means that a line was begun, a word was found or no letters were read. An
    // older message is then removed.
    if (letters) this.simpleSnackBar({ text: 'WORDS_NOT_TO_FIND', values: { letters } });
    else this.message.set(undefined);
    if (!wasComplete && puzzle.isComplete()) this.showComplete.set(true);
  }

  protected hint(): void {
    const hint = this.puzzle().hint();
    // There is no hint once every pending word has had one.
    if (!hint) return;
    const { position, word } = hint;
    this.board().lead(position);
    // Positions count from 0, but players count from 1: x 2 and y 0 become column 3, row 1.
    const values = { word, row: position.y + 1, column: position.x + 1 };
    this.simpleSnackBar({ text: 'WORDS_HINT_TEXT', values });
  }

  private simpleSnackBar(message: Message): void {
    this.message.set(message);
    this.page.after(5000, () => {
      // Compares objects, not texts: the callback of an earlier message must not remove a newer
      // one, even if both say the same.
      if (this.message() === message) this.message.set(undefined);
    });
  }
}
