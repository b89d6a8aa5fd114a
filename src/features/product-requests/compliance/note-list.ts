/*
 * Lists notes in the order given, each with its author and its time written out in words.
 */
import { Component, input } from '@angular/core';
import { injectDayText } from '#core/day-text';
import { dayFirst } from '#protocol/dates';
import type { Note } from '#protocol/product-requests/strategy-tree';

/** People's notes, with their authors and times. */
@Component({
  selector: 'app-note-list',
  template: `
    <ul class="rows plain">
      @for (note of notes(); track $index) {
        <li>
          <strong>{{ note.Comments }}</strong>
          <bdi>{{ note.CommentedBy }}</bdi> <time>{{ moment(note) }}</time>
        </li>
      }
    </ul>
  `,
  styles: `
    @layer page {
      strong {
        font-weight: 400;
        white-space: pre-line;
      }
      time {
        margin-inline-start: var(--s1);
      }
    }
  `,
})
export class NoteList {
  private readonly dayText = injectDayText();

  readonly notes = input.required<readonly Note[]>();

  protected moment({ CommentedOn = '' }: Note): string {
    const time = dayFirst(CommentedOn);
    // A time that can't be read is shown as it was stored, and a missing one as an empty text.
    if (!time) return CommentedOn;
    // Without a colon the text holds only a date, and this is false, which spreads to nothing. The
    // note then shows no clock time, instead of a midnight that nobody entered.
    const clock = CommentedOn.includes(':') && ({ hour: 'numeric', minute: '2-digit' } as const);
    return this.dayText(time, { day: 'numeric', month: 'long', year: 'numeric', ...clock });
  }
}
