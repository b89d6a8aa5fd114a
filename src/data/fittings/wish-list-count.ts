import { inject, Service, signal } from '@angular/core';
import { EventBus } from '#core/event-bus';

/** How many entries the user's wish list had when it was last seen. */
@Service()
export class WishListCount {
  private readonly known = signal(0);
  readonly count = this.known.asReadonly();

  constructor() {
    inject(EventBus).subscribe('signIn', () => this.known.set(0)); // it was somebody else's
  }

  set(count: number): void {
    this.known.set(count);
  }
}
