/*
 * Shows a member's past ratings in a dialog, one foldable section for each submission, with the
 * newest one open. The service returns single rows, one for a competency and its level;
 * `submissions` groups them, gives each group a title and sorts the groups by time. The text for
 * an empty history waits until the load is ready, so it doesn't flash up before the reply.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectDayText } from '#core/day-text';
import { load } from '#core/load';
import type { TeamMemberRow } from '#protocol/competencies/ratings';
import { yearFirst } from '#protocol/dates';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { Waiting } from '#ui/load-failed/waiting';
import { UserCompetencyService } from './user-competency.service';

/** A person's submitted ratings, newest first. */
@Component({
  selector: 'app-rating-history',
  template: `
    <app-dialog-frame
      title="RATING_HISTORY_OF"
      [params]="{ name: member().UserName }"
      (closed)="closed.emit()"
    >
      @if (!GetUserHistoryListData.isReady()) {
        <app-waiting titled lines="3" [of]="GetUserHistoryListData" />
      } @else {
        @for (one of submissions(); track $index) {
          <details [open]="$first">
            <summary>{{ one.title }}</summary>
            <ul>
              @for (row of one.rows; track $index) {
                <li>{{ row.Competency_Name }}: {{ row.Proficiency_Name }}</li>
              }
            </ul>
          </details>
        } @empty {
          <p>{{ 'RATING_HISTORY_EMPTY' | translate }}</p>
        }
      }
    </app-dialog-frame>
  `,
  imports: [DialogFrame, TranslatePipe, Waiting],
})
export class RatingHistory {
  private readonly dayText = injectDayText();
  private readonly service = inject(UserCompetencyService);

  readonly domainID = input.required<number>();
  readonly member = input.required<TeamMemberRow>();
  readonly closed = output();

  protected readonly GetUserHistoryListData = load(
    ['lnacp', 'lnacp', 'GetUserHistoryList'],
    () =>
      this.service.GetUserHistoryList({
        Ref_Domain_ID: this.domainID(),
        user_Competency_Master_Mapping_Code: this.member().UCCM_Code,
      }),
    [],
  );
  /** The ratings, grouped by the moment in which they were submitted. */
  protected readonly submissions = computed(() => {
    // The key is a joined text because a Map compares arrays by identity, which would put each row
    // in a group of its own. Two people who rate at the same moment still get separate groups,
    // since the key includes the rater.
    const groups = Map.groupBy(
      this.GetUserHistoryListData.value(),
      ({ Rated_By, Rated_DateTime }) => [Rated_DateTime, Rated_By].join('|'),
    );
    return [...groups.values()]
      .map((rows) => {
        // The rows of a group share both values, so the first one speaks for all.
        const { Rated_By = '', Rated_DateTime = '' } = rows[0] ?? {};
        const day = yearFirst(Rated_DateTime);
        const when = day ? this.dayText(day, { dateStyle: 'long' }) : Rated_DateTime;
        // If no day can be read from the date, its raw text goes into the title and the time is 0,
        // which places the group below those dated after 1970. A missing rater is filtered out, so
        // no comma is left dangling.
        return {
          rows,
          time: day?.getTime() ?? 0,
          title: [when, Rated_By].filter(Boolean).join(', '),
        };
      })
      .toSorted((one, other) => other.time - one.time);
  });
}
