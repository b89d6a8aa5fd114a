import { DestroyRef, inject, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { type ListFilters, noFilters } from '#data/topic-lists/list-filters';

/** The filters that one page of topics passes to the next. */
export interface ChosenFilters {
  readonly filters: ListFilters;
  /**
   * Whether a status was chosen. The way back then leads to the first page, not to the one above.
   */
  readonly isNarrowed: boolean;
}

const none: ChosenFilters = { filters: noFilters, isNarrowed: false };

/**
 * The filters of a page of topics. They are passed to the pages below, and back to the first one.
 */
export function openTopicFilters() {
  const router = inject(Router);
  const handedOver = () =>
    (router.currentNavigation()?.extras.info as { topics?: ChosenFilters } | undefined)?.topics;
  const fromOther = handedOver();
  const chosen = signal(fromOther ?? none);
  // The first page stays alive behind those below it.
  const turns = router.events.subscribe((event) => {
    if (event instanceof NavigationEnd) chosen.update((own) => handedOver() ?? own);
  });
  inject(DestroyRef).onDestroy(() => turns.unsubscribe());
  return { chosen, isFirst: !fromOther, extras: () => ({ info: { topics: chosen() } }) };
}
