import { Component, input } from '@angular/core';
import type { Note } from '#protocol/product-requests/strategy-tree';

/** What people have written, with who and when. */
@Component({
  selector: 'app-note-list',
  template: `
    <ul class="rows plain">
      @for (note of notes(); track $index) {
        <li>
          <strong>{{ note.Comments }}</strong>
          {{ note.CommentedBy }} <time>{{ note.CommentedOn }}</time>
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
  readonly notes = input.required<readonly Note[]>();
}
