import { DestroyRef, inject, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { type ListFilters, noFilters } from '#data/topic-lists/list-filters';

/**
 * The filters of a page of topics. They are passed to the pages below, and back to the first one.
 */
export function openTopicFilters() {
  const router = inject(Router);
  const handedOver = () =>
    (router.currentNavigation()?.extras.info as { topics?: ListFilters } | undefined)?.topics;
  const fromOther = handedOver();
  const chosen = signal(fromOther ?? noFilters);
  // The first page stays alive behind those below it.
  const turns = router.events.subscribe((event) => {
    if (event instanceof NavigationEnd) chosen.update((own) => handedOver() ?? own);
  });
  inject(DestroyRef).onDestroy(() => turns.unsubscribe());
  return { chosen, isFirst: !fromOther, extras: () => ({ info: { topics: chosen() } }) };
}
