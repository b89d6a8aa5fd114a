import { Component, input, output } from '@angular/core';
import { EmptyState } from '#ui/empty-state/empty-state';

/** Says whether an empty list has no courses at all, or only none that fit the filters. */
@Component({
  selector: 'app-no-courses',
  template: `
    @if (isNarrowed()) {
      <app-empty-state
        class="norecord"
        title="NO_COURSES_FIT"
        text="NO_COURSES_FIT_TEXT"
        button="CLEAR_FILTERS"
        (act)="shown.emit()"
      />
    } @else {
      <app-empty-state class="norecord" title="NO_COURSES_HERE" text="NO_COURSES_HERE_TEXT" />
    }
  `,
  imports: [EmptyState],
})
export class NoCourses {
  readonly isNarrowed = input.required<boolean>();
  /** Asks for all courses. */
  readonly shown = output();
}
