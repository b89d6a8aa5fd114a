/*
 * Lists ranked learners in the order in which the host passes them, without sorting, and marks the
 * learner's own row.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { RankRow } from '#protocol/home/home-boxes';
import { numberOf } from '#protocol/number-of';
import { AmountPipe } from '../amount-pipe';

/** Ranked learners with their points. */
@Component({
  selector: 'app-rank-list',
  template: `
    <ol class="rows ranks">
      @for (row of rows(); track $index) {
        <li [attr.aria-current]="isOwn(row) || null">
          <b>{{ row.RankNo }}</b>
          <strong
            ><bdi>{{ row.full_name }}</bdi></strong
          >
          <span
            ><bdi>{{ row.Master_Name }}</bdi></span
          >
          <span>{{ 'POINTS' | translate: { count: row.Total_Point | amount } }}</span>
        </li>
      }
    </ol>
  `,
  styleUrl: './rank-list.css',
  imports: [AmountPipe, TranslatePipe],
})
export class RankList {
  readonly rows = input.required<readonly RankRow[]>();
  /** The id of the learner whose own row is marked. */
  readonly own = input<number>();

  /**
   * Ids are turned into numbers first, since `===` would never match "7" with 7. Without `own` no
   * row is marked; the template turns false into null, which removes the attribute altogether.
   */
  protected isOwn({ Id }: RankRow): boolean {
    return numberOf(Id) === this.own();
  }
}
