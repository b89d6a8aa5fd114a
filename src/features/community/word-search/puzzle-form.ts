/*
 * Asks for the size, category and words of a new puzzle, beginning with those of the present one.
 * All values are kept as text while they are edited, and checked by the rules given to `form`.
 * Submitting turns the valid text into numbers and a word list, which leave through `made`;
 * storing them or building a puzzle is left to the parent.
 */
import { Component, input, linkedSignal, output } from '@angular/core';
import { form, FormField, pattern, required } from '@angular/forms/signals';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { type PuzzlePlan, sizePattern } from './puzzle-plan';

export interface NewPuzzle extends PuzzlePlan {
  readonly category: string;
}

/** The form for the size and words of a new puzzle. */
@Component({
  selector: 'app-puzzle-form',
  template: `
    <app-dialog-frame
      title="WORDS_NEW_PUZZLE"
      button="WORDS_START"
      [form]="formGroup"
      (closed)="closed.emit()"
    >
      <div class="sizes">
        <app-form-row for="width" label="WORDS_COLUMNS" [field]="formGroup.width">
          <input
            class="ant-input"
            id="width"
            inputmode="numeric"
            autocomplete="off"
            [formField]="formGroup.width"
          />
        </app-form-row>
        <app-form-row for="height" label="WORDS_ROWS" [field]="formGroup.height">
          <input
            class="ant-input"
            id="height"
            inputmode="numeric"
            autocomplete="off"
            [formField]="formGroup.height"
          />
        </app-form-row>
      </div>
      <app-form-row for="category" label="CATEGORY" [field]="formGroup.category">
        <input
          class="ant-input"
          id="category"
          autocomplete="off"
          [formField]="formGroup.category"
        />
      </app-form-row>
      <app-form-row for="wordsText" label="WORDS_ONE_A_LINE" [field]="formGroup.wordsText">
        <textarea
          class="ant-input"
          id="wordsText"
          rows="8"
          [formField]="formGroup.wordsText"
        ></textarea>
      </app-form-row>
    </app-dialog-frame>
  `,
  styles: `
    @layer page {
      .sizes {
        display: grid;
        grid-template-columns: repeat(2, minmax(0, 1fr));
        gap: var(--s2);
      }
    }
  `,
  imports: [DialogFrame, FormField, FormRow],
})
export class PuzzleForm {
  /** The values of the present puzzle, with which the form begins. */
  readonly plan = input.required<PuzzlePlan>();
  readonly made = output<NewPuzzle>();
  readonly closed = output();

  /**
   * The linked signal can be edited, but starts afresh when `plan` changes, and what was typed is
   * then lost. Sizes become strings because the inputs and patterns work on text.
   */
  protected readonly formGroup = form(
    linkedSignal(() => ({
      width: String(this.plan().width),
      height: String(this.plan().height),
      category: '',
      wordsText: this.plan().words.join('\n'),
    })),
    (field) => {
      // Both checks are needed, since `pattern` accepts an empty field. 0 and 101 are refused,
      // while 007 passes and later becomes 7.
      for (const size of [field.width, field.height]) {
        required(size, { message: 'WORDS_SIZE_WRONG' });
        pattern(size, sizePattern, { message: 'WORDS_SIZE_WRONG' });
      }
      // The star lets the category stay empty.
      pattern(field.category, /^[a-z]*$/i, { message: 'WORDS_CATEGORY_WRONG' });
      needed(field.wordsText, 'WORDS_MISSING');
      // Line breaks are the only separators allowed; a space or digit, as in “c4t”, is an error. A
      // textarea reports its breaks as \n, so \r needn't be matched.
      pattern(field.wordsText, /^[a-z\n]*$/i, { message: 'WORDS_WRONG' });
    },
    { submission: { action: () => this.make() } },
  );

  /**
   * Runs as the submission's action, after the checks have passed.
   */
  private make(): Promise<void> {
    const { category, height, width, wordsText } = this.formGroup().value();
    // Blank lines are dropped, but repeated words and their case are kept: “cat”, a blank line and
    // “Cat” give two words.
    this.made.emit({
      width: Number(width),
      height: Number(height),
      category,
      words: wordsText.split('\n').filter(Boolean),
    });
    // The action has to return a promise; one without a value reports no errors.
    return Promise.resolve();
  }
}
