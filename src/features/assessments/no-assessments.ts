import { Component, input, output } from '@angular/core';
import { EmptyState } from '#ui/empty-state/empty-state';

/** Says whether an empty list has no assessments at all, or only none that fit the filters. */
@Component({
  selector: 'app-no-assessments',
  template: `
    @if (isNarrowed()) {
      <app-empty-state
        class="norecord"
        title="NO_ASSESSMENTS_FIT"
        text="NO_ASSESSMENTS_FIT_TEXT"
        button="CLEAR_FILTERS"
        (act)="shown.emit()"
      />
    } @else {
      <app-empty-state
        class="norecord"
        title="NO_ASSESSMENTS_HERE"
        text="NO_ASSESSMENTS_HERE_TEXT"
      />
    }
  `,
  imports: [EmptyState],
})
export class NoAssessments {
  readonly isNarrowed = input.required<boolean>();
  /** Asks for all of them. */
  readonly shown = output();
}
