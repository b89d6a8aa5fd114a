import { DestroyRef, inject, type Signal, signal } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { TakenOver } from '#core/refusal';

/**
 * Why nobody may read the page's chats any more, for `LoadFailed`: another tab has signed their user
 * out, or somebody else in.
 */
export function injectAbsence(): Signal<unknown> {
  const session = inject(AppSessionObject);
  const absence = signal<unknown>(undefined);
  const follow = () => {
    const reason = session.isSignedIn() ? new TakenOver() : { status: 401 };
    absence.set(session.isOwn() ? undefined : reason);
  };
  addEventListener('storage', follow);
  inject(DestroyRef).onDestroy(() => removeEventListener('storage', follow));
  return absence;
}
