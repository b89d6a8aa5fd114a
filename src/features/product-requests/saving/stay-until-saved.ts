import { DestroyRef, inject } from '@angular/core';
import { Leaving } from '#core/leaving';
import type { OrderedSaves } from './ordered-saves';

/** Milliseconds for which the page waits for its saves before it asks. */
const patience = 5000;

/**
 * Before the page is left, waits for its saves, and asks if that takes long or some have failed.
 * `sendRest` sends what isn't on its way yet, and returns whether something can't be saved.
 */
export function stayUntilSaved(
  saves: OrderedSaves<string>,
  sendRest: () => boolean = () => false,
): void {
  const leaving = inject(Leaving);
  const releases = [
    leaving.askWith(async () => {
      if (sendRest()) return 'LEAVE_UNSAVED';
      const tired = new Promise<false>((resolve) => setTimeout(() => resolve(false), patience));
      return (await Promise.race([saves.settled(), tired])) ? '' : 'LEAVE_UNSAVED';
    }),
    leaving.warnWhile(() => sendRest() || saves.unsaved().length > 0),
  ];
  inject(DestroyRef).onDestroy(() => releases.forEach((release) => release()));
}
