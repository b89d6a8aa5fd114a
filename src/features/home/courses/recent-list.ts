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

/** How many rows a list begins with, and grows by. */
export const step = 5;

export interface RecentSource {
  readonly title: string;
  /** The name of the request in the log. */
  readonly operation: string;
  readonly load: (count: number) => Observable<readonly RecentItem[]>;
  /** Whether a reply holds one row more than asked for when there are more; else a full one means that. */
  readonly tellsMore?: boolean;
  readonly repeats?: boolean;
  /** Says what will stand here. */
  readonly empty: string;
}

interface Rows {
  readonly rows: readonly (RecentItem & { readonly place: LearningPlace })[];
  readonly hasMore: boolean;
}

/** One short list, which grows by five rows. */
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
  /** The box's own title names the first list. */
  readonly isFirst = input(false);
  /** What is known of the list before it has been asked for. */
  readonly ahead = input<readonly RecentItem[]>();

  private readonly count = signal(step);
  protected readonly list = load<Rows | undefined>(
    () => ['Widget', 'Course', this.source().operation],
    () => {
      this.sentProgress.times();
      const [count, source] = [this.count(), this.source()];
      return source.load(count).pipe(map((items) => this.rowsOf(items, count)));
    },
    undefined,
    { retries: () => (this.source().repeats ? 2 : 0) },
  );
  /** The rows stay while more are on their way. */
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

  /** The last day counts as a whole. */
  protected isOver({ date }: RecentItem): boolean {
    const last = dayFirst(date) ?? yearFirst(date);
    return last !== undefined && last < new Date(new Date().setHours(0, 0, 0, 0));
  }

  protected textOf({ status }: RecentItem): string {
    return readStatus(status).text;
  }
}
