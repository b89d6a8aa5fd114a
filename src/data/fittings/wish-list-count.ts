import { Service, signal } from '@angular/core';

/** How many entries the user's wish list had when it was last seen. */
@Service()
export class WishListCount {
  private readonly known = signal(0);
  readonly count = this.known.asReadonly();

  set(count: number): void {
    this.known.set(count);
  }
}
