import { DestroyRef, effect, inject, type Signal } from '@angular/core';
import { Router } from '@angular/router';
import { EncryptedStorage } from '#core/encrypted-storage';
import { wayBack } from '#core/navigation.service';
import { followTop } from '#core/on-top';

/**
 * Leaves a page of topics' filters for the lists that open over it. They go with the page, or they
 * would hide courses from somebody who comes another way.
 */
export function handOnFilters(
  key: 'assessment_save_filter_obj' | 'elearn_save_filter_obj',
  saved: Signal<string>,
): void {
  const isOnTop = followTop();
  const router = inject(Router);
  const storage = inject(EncryptedStorage);
  effect(() => {
    if (isOnTop()) storage.set(key, saved());
  });
  inject(DestroyRef).onDestroy(() => {
    // On the way back from a course to its list, the page opens anew below that.
    const isBack = router.currentNavigation()?.extras.info === wayBack;
    if (isOnTop() || !isBack) storage.remove(key);
  });
}
