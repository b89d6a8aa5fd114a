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
  inject(DestroyRef).onDestroy(
    inject(Leaving).askWith(async () => {
      if (sendRest()) return 'LEAVE_UNSAVED';
      const tired = new Promise<false>((resolve) => setTimeout(() => resolve(false), patience));
      return (await Promise.race([saves.settled(), tired])) ? '' : 'LEAVE_UNSAVED';
    }),
  );
  warnBeforeClosing(() => sendRest() || saves.unsaved().length > 0);
}

/** Asks before somebody loses what he has entered. */
export function askBeforeLoss(hasUnsaved: () => boolean): void {
  const reason = () => (hasUnsaved() ? 'LEAVE_UNSAVED' : '');
  inject(DestroyRef).onDestroy(inject(Leaving).askWith(reason));
  warnBeforeClosing(hasUnsaved);
}

/** The browser asks in its own words. */
function warnBeforeClosing(hasUnsaved: () => boolean): void {
  const stop = new AbortController();
  const warn = (event: BeforeUnloadEvent) => {
    if (hasUnsaved()) event.preventDefault();
  };
  window.addEventListener('beforeunload', warn, { signal: stop.signal });
  inject(DestroyRef).onDestroy(() => stop.abort());
}
