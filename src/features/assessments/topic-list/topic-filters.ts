import { DestroyRef, inject, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { type ListFilters, noFilters } from '#data/topic-lists/list-filters';

/** What one topic page hands to the next. */
export interface ChosenFilters {
  readonly filters: ListFilters;
  /** Whoever has chosen a status goes back to the topics as a whole, not from level to level. */
  readonly isNarrowed: boolean;
}

const none: ChosenFilters = { filters: noFilters, isNarrowed: false };

/** The filters of a topic page. They go along to the topics below it, and back to the first. */
export function openTopicFilters() {
  const router = inject(Router);
  const handedOver = () =>
    (router.currentNavigation()?.extras.info as { topics?: ChosenFilters } | undefined)?.topics;
  const fromOther = handedOver();
  const chosen = signal(fromOther ?? none);
  // The first page stays alive behind the topics below it.
  const turns = router.events.subscribe((event) => {
    if (event instanceof NavigationEnd) chosen.update((own) => handedOver() ?? own);
  });
  inject(DestroyRef).onDestroy(() => turns.unsubscribe());
  return { chosen, isFirst: !fromOther, extras: () => ({ info: { topics: chosen() } }) };
}
