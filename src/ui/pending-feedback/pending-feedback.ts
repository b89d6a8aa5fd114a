/*
 * Sorts the waiting items into own feedback, ratings and staff feedback, and shows each group
 * under a tab of its own. All three groups stay in the page and are merely hidden, so a
 * half-filled form survives a change of tab. Two lists record progress: `given` lowers the numbers
 * on the tabs, `settled` lowers `left`, which the surrounding dialog reads to decide whether it
 * may close. Both compare items by identity, so an item that is read anew counts as open again.
 */
import {
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { EventLog } from '#core/event-log';
import type { PendingFeedbackItem, PendingRatingItem } from '#protocol/surveys/feedback';
import { type TabLook, Tabs } from '../tabs/tabs';
import { FeedbackItems } from './feedback-items';
import { isMandatory, isOwnFeedback } from './feedback-kinds';
import { RatingItem } from './rating-item';

type Tab = 'feedback' | 'ratings' | 'staff';
type Item = PendingFeedbackItem | PendingRatingItem;

/**
 * What both log entries about the list have in common; the action is added at each call.
 */
const listEntry = { module: 'FEEDBACKLIST', section: 'FEEDBACK', message: 'FEEDBACKLISTGET' };

/** Everything that waits for somebody's opinion, to be answered in place. */
@Component({
  selector: 'app-pending-feedback',
  template: `
    @if (tabs().length > 1) {
      <app-tabs [shown]="tab()" [tabs]="tabs()" (chosen)="tab.set($event.key)" />
    }
    <app-feedback-items
      [hidden]="tab() !== 'feedback'"
      [items]="own()"
      (answered)="settle($event, true)"
      (failed)="settle($event)"
      (sent)="note($event)"
    />
    <app-feedback-items
      [hidden]="tab() !== 'staff'"
      [items]="staff()"
      (answered)="settle($event, true)"
      (failed)="settle($event)"
      (sent)="note($event)"
    />
    <ul class="rows plain" [hidden]="tab() !== 'ratings'">
      @for (rating of ratings(); track rating) {
        <li>
          <app-rating-item
            [item]="rating"
            (failed)="settle(rating)"
            (rated)="note(rating); settle(rating)"
          />
        </li>
      }
    </ul>
    <p class="left" role="status">
      @if (left(); as count) {
        {{ (count === 1 ? 'ONE_MUST_BE_GIVEN' : 'SOME_MUST_BE_GIVEN') | translate: { count } }}
      }
    </p>
  `,
  styles: '@layer page { .left { margin-top: var(--s3) } }',
  imports: [FeedbackItems, RatingItem, Tabs, TranslatePipe],
})
export class PendingFeedback {
  private readonly eventLog = inject(EventLog);

  readonly feedback = input<readonly PendingFeedbackItem[]>([]);
  readonly ratings = input<readonly PendingRatingItem[]>([]);

  protected readonly own = computed(() => this.feedback().filter(isOwnFeedback));
  /**
   * Takes whatever isn't marked as the user's own, also items without a FeedbackType, so no item
   * falls between the two lists.
   */
  protected readonly staff = computed(() => this.feedback().filter((item) => !isOwnFeedback(item)));
  protected readonly tabs = computed(() => {
    const tabs: readonly (TabLook & { readonly key: Tab; readonly items: readonly Item[] })[] = [
      { key: 'feedback', text: 'OWN_FEEDBACK', items: this.own() },
      { key: 'ratings', text: 'RATINGS_TO_GIVE', items: this.ratings() },
      { key: 'staff', text: 'STAFF_FEEDBACK', items: this.staff() },
    ];
    // Empty groups get no tab. The filter looks at all items, not at the open ones: with 3 items
    // of which 1 was given, the count is 2, and after the last one the tab stays with a count of
    // 0.
    return tabs
      .filter(({ items }) => items.length)
      .map((tab) => ({
        ...tab,
        count: tab.items.filter((item) => !this.given().includes(item)).length,
      }));
  });
  /**
   * Kept apart from `tabs` on purpose: `tabs` changes with each item given, but this key mostly
   * stays the same, and only a changed key resets `tab`. Somebody who chose "staff" therefore
   * stays there after sending a form.
   */
  private readonly firstTab = computed(() => this.tabs()[0]?.key ?? 'feedback');
  /**
   * Can be set by a click, and falls back to the first tab when that becomes another one, as when
   * the items arrive after the component.
   */
  protected readonly tab = linkedSignal<Tab>(this.firstTab);

  /** Items whose feedback was sent. The server's list still has them. */
  private readonly given = signal<readonly Item[]>([]);
  /** Items that are done, or whose form fails: that must not keep the user here. */
  private readonly settled = signal<readonly Item[]>([]);
  /** How many must be given before one may go on. */
  readonly left = computed(
    () =>
      [...this.feedback(), ...this.ratings()].filter(
        (item) => isMandatory(item) && !this.settled().includes(item),
      ).length,
  );

  constructor() {
    this.eventLog.write({ ...listEntry, action: 'FEEDBACKLISTGET' });
    effect(() => {
      // Read only to make the effect depend on it: the entry is written at the start and again for
      // each new list.
      this.feedback();
      // Untracked, so that signals read while logging can't trigger the effect.
      untracked(() => this.eventLog.write({ ...listEntry, action: 'FEEDBACKLISTGETPENDING' }));
    });
  }

  /**
   * Changes the number on the tab only; whether the user may go on depends on `settle`.
   */
  protected note(item: Item): void {
    this.given.update((items) => [...items, item]);
  }

  /**
   * Lets the user go on without this item, whether it was answered or its form failed: with 2
   * mandatory items, one failure brings `left` from 2 to 1. Only a sent feedback form passes
   * `isForm` and is logged as a success; ratings and failures end before that.
   */
  protected settle(item: Item, isForm = false): void {
    // Makes a new array, since a signal tells of a change only when its value is another one. An
    // item that is added twice still counts once, as `left` only asks whether it is included.
    this.settled.update((items) => [...items, item]);
    if (!isForm) return;
    this.eventLog.write({
      module: 'FEEDBACKFORMSUBMIT',
      section: 'FEEDBACK',
      action: 'FEEDBACKFORMSUBMIT',
      message: 'FEEDBACKFORMDATA',
      result: 'FEEDBACKFORMSUBMITSUCCESS',
    });
  }
}
