import { DestroyRef, inject } from '@angular/core';
import { Router } from '@angular/router';

/**
 * Returns a function that tells whether the visitor has left this page or is about to. He would
 * think that the next one has failed if he read there that he was refused here.
 */
export function injectHasLeft(): () => boolean {
  const end = inject(DestroyRef);
  const router = inject(Router);
  return () => end.destroyed || router.currentNavigation() !== null;
}
