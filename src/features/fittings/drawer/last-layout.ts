import { inject, Service, signal } from '@angular/core';
import { EventBus } from '#core/event-bus';
import { noLayout } from './kept-layout';

/** The drawer that the user has laid out last, also when he comes back from another page. */
@Service()
export class LastLayout {
  readonly layout = signal(noLayout);

  constructor() {
    inject(EventBus).subscribe('signIn', () => this.layout.set(noLayout)); // it was somebody else's
  }
}
