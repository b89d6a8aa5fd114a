/*
 * Shows how a thing was rated, from rows that either come back from the server or are handed in by
 * the host. `getRating` notes the thing and posts through `postRating`, while `showRating` skips
 * the request; both end in `show`, which fills the signals that average, total and shares derive
 * from.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { NzRateModule } from 'ng-zorro-antd/rate';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { EventLog } from '#core/event-log';
import { RatingService } from '#data/courses/rating.service';
import type { RatingRow } from '#protocol/courses/paths';
import { listOf } from '#protocol/list-of';
import { numberOf } from '#protocol/number-of';
import { checkTaken } from '#protocol/says-no';
import { enAppSession } from '#protocol/session-keys';
import { AmountPipe } from '../amount-pipe';

/** What learners think of a thing: average, how many gave how many stars, and one's own. */
@Component({
  selector: 'app-new-rating-component',
  templateUrl: './new-rating.component.html',
  imports: [AmountPipe, FormsModule, NzRateModule, TranslatePipe],
})
export class NewRatingComponent extends BaseComponent {
  private readonly eventLog = inject(EventLog);
  private readonly ratingService = inject(RatingService);

  /** Whether one's own stars show. */
  readonly review = input(true);
  /** Lists the host's rows instead of the fetched ones. */
  readonly ratingFlag = input(false);
  readonly allRatings = input<readonly RatingRow[]>([]);

  protected readonly ratingShow = signal(false);
  protected readonly ratingData = signal<readonly RatingRow[]>([]);
  protected readonly myRating = signal(0);
  /**
   * Read from the first row alone, as `ratingRows` puts the same average on all of its rows; 0
   * while there are none.
   */
  protected readonly avgRating = computed(() => this.ratingData()[0]?.AVGRating ?? 0);
  protected readonly totalCount = computed(() =>
    this.ratingData().reduce((sum, { Counts }) => sum + numberOf(Counts), 0),
  );
  /**
   * Adds each row's share in percent: 3 of 10 ratings give 30. A total of 0 gives 0 rather than
   * NaN.
   */
  protected readonly rows = computed(() =>
    (this.ratingFlag() ? this.allRatings() : this.ratingData()).map((row) => ({
      ...row,
      share: this.totalCount() ? (numberOf(row.Counts) / this.totalCount()) * 100 : 0,
    })),
  );
  /**
   * The thing rated last, which `postRating` reads; `getRating` therefore sets it before posting.
   */
  private rated = { moduleType: '', objectID: '' as string | number };

  /**
   * Gives the stars, or only asks for the others' when the learner has rated before. Answers
   * whether the server has replied.
   */
  async getRating(
    moduleType: string,
    objectID: string | number,
    myRating: number,
    alreadyRated: unknown,
  ): Promise<boolean> {
    this.rated = { moduleType, objectID };
    this.myRating.set(myRating);
    return this.postRating(Number(alreadyRated) ? 0 : myRating);
  }

  /**
   * Sends the stars, where 0 gives none and only fetches the counts. Failures are logged and
   * answered with false, not thrown, so callers have to look at the result.
   */
  async postRating(optionID: number): Promise<boolean> {
    // Hides the old counts until the reply is there. After a failure they stay hidden until
    // somebody shows rows again, as `GiveRating` does.
    this.ratingShow.set(false);
    const domainID = this._base._appSessionObject.text(enAppSession.domainID);
    const { moduleType, objectID } = this.rated;
    try {
      const reply = this.ratingService.lpRating(domainID, objectID, optionID, moduleType);
      const rows = listOf(await firstValueFrom(reply));
      // Only given stars need to be accepted. This stands before `show`, so that a refusal that
      // throws leaves the earlier rows in place.
      if (optionID > 0) checkTaken(rows);
      this.show(rows);
    } catch (error) {
      this._base._globalErrorHandler.logError(error, 'Rating', 'GetRarting', 'giveRating');
      return false;
    }
    // Also when the learner has left by then.
    if (optionID > 0) setTimeout(() => this.log(), 1000);
    return true;
  }

  /** Shows counts that the host knows already, without a request. */
  showRating(myRating: number, rows: readonly RatingRow[], show: boolean): void {
    // With `show` false nothing changes, not even one's own stars.
    if (!show) return;
    this.myRating.set(myRating);
    this.show(rows);
  }

  private show(rows: readonly RatingRow[]): void {
    // Rows for 0 stars are dropped here, so they count neither in the total nor in the shares.
    this.ratingData.set(rows.filter(({ Rating }) => Number(Rating) !== 0));
    // One remaining row is enough, even if its count is 0.
    this.ratingShow.set(this.ratingData().length > 0);
  }

  private log(): void {
    this.eventLog.write({
      module: 'RATING',
      section: 'RATING',
      action: 'POSTRATING',
      message: 'POSTRATING',
      result: 'SUCCESSFULLYRATED',
    });
  }
}
