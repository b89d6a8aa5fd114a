import { Component, inject, input, linkedSignal, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { map, type Observable } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { load } from '#core/load';
import { SentProgress } from '#data/courses/sent-progress';
import { readStatus } from '#data/courses/status';
import type { LearningPlace } from '#data/learning-link';
import { dayFirst, yearFirst } from '#protocol/dates';
import { enAppSession } from '#protocol/session-keys';
import { GrowingList } from '#ui/growing-list/growing-list';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { PageLink } from '#ui/page-link';
import { isEmbedded } from '../index/embedded';
import { statusIcon, type RecentItem } from './recent-items';
import { RecentPlaces } from './recent-places';

/** How many rows a list has at first, and how many are added. */
export const step = 5;

export interface RecentSource {
  readonly title: string;
  /** The name of the request in the log. */
  readonly operation: string;
  readonly load: (count: number) => Observable<readonly RecentItem[]>;
  /**
   * Whether a reply has one row more than requested if there are more. Otherwise a full reply means
   * that there may be.
   */
  readonly tellsMore?: boolean;
  readonly repeats?: boolean;
  /** The text key for an empty list. */
  readonly empty: string;
}

interface Rows {
  readonly rows: readonly (RecentItem & { readonly place: LearningPlace })[];
  readonly hasMore: boolean;
}

/** A short list that grows by five rows. */
@Component({
  selector: 'app-recent-list',
  templateUrl: './recent-list.html',
  styleUrl: './recent-list.css',
  imports: [GrowingList, LoadFailed, NzIconModule, PageLink, TranslatePipe],
})
export class RecentList {
  private readonly domainID = inject(AppSessionObject).text(enAppSession.domainID);
  private readonly places = inject(RecentPlaces);
  private readonly sentProgress = inject(SentProgress);

  readonly source = input.required<RecentSource>();
  /** Whether it is the first list, which has the box's title. */
  readonly isFirst = input(false);
  /** Rows that were loaded before. */
  readonly ahead = input<readonly RecentItem[]>();

  private readonly count = signal(step);
  protected readonly list = load<Rows | undefined>(
    () => ['Widget', 'Course', this.source().operation],
    () => {
      this.sentProgress.times();
      this.places.misses();
      const [count, source] = [this.count(), this.source()];
      return source.load(count).pipe(map((items) => this.rowsOf(items, count)));
    },
    undefined,
    { retries: () => (this.source().repeats ? 2 : 0) },
  );
  /** The present rows, which stay while more load. */
  protected readonly shown = linkedSignal<Rows | undefined, Rows | undefined>({
    source: this.list.value,
    computation: (rows, previous) => {
      const ahead = this.ahead();
      return rows ?? previous?.value ?? (ahead && this.rowsOf(ahead, step));
    },
  });

  private rowsOf(items: readonly RecentItem[], count: number): Rows {
    return {
      rows: items.slice(0, count).map((item) => ({ ...item, place: this.places.of(item) })),
      hasMore: this.source().tellsMore ? items.length > count : items.length >= count,
    };
  }

  protected viewMore(): void {
    this.count.update((count) => count + step);
  }

  protected iconOf({ status }: RecentItem): string {
    return statusIcon(status, this.domainID, isEmbedded());
  }

  /** Whether the last day is over. That day itself still counts. */
  protected isOver({ date }: RecentItem): boolean {
    const last = dayFirst(date) ?? yearFirst(date);
    return last !== undefined && last < new Date(new Date().setHours(0, 0, 0, 0));
  }

  protected textOf({ status }: RecentItem): string {
    return readStatus(status).text;
  }
}
