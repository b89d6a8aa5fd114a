import { DestroyRef, inject } from '@angular/core';
import { Leaving } from '#core/leaving';
import type { OrderedSaves } from './ordered-saves';

/** So long a page stays by itself until everything is saved. */
const patience = 5000;

/**
 * Leaving the page waits for its saves, and asks when that takes long or some have failed. `sendRest`
 * sends what isn't on its way yet, and says whether there is something that can't be saved.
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
