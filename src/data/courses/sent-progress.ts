import { effect, inject, Service, signal, untracked } from '@angular/core';

/**
 * Grows whenever the server has taken what was learned without a network, in another tab, or in a
 * window whose page has been left since: what it has said of courses before is old then. Requests
 * that read it ask anew.
 */
@Service()
export class SentProgress {
  readonly times = signal(0);

  grow(): void {
    this.times.update((times) => times + 1);
  }
}

/** Acts whenever `SentProgress` has grown while the page or block is open. */
export function whenProgressSent(act: () => void): void {
  const { times } = inject(SentProgress);
  const before = times();
  effect(() => {
    if (times() !== before) untracked(act);
  });
}
