import { Service } from '@angular/core';
import { type Observable, ReplaySubject } from 'rxjs';

interface SearchMessage {
  readonly type: 'global';
  readonly text: string;
}

/** Hands the header's search text to the search page. */
@Service()
export class GlobalSearchWrapper {
  private channel = new ReplaySubject<SearchMessage>(1);
  /** A text that came before the search page was there. */
  private waiting: SearchMessage | null = null;

  search(text: string): void {
    const message: SearchMessage = { type: 'global', text };
    if (this.channel.observed) this.channel.next(message);
    else this.waiting = message;
  }

  /** From now on only this watcher hears. */
  watchSearchString(): Observable<SearchMessage> {
    this.channel = new ReplaySubject(1);
    if (this.waiting) this.channel.next(this.waiting);
    this.waiting = null;
    return this.channel;
  }

  unSubscribe(): void {
    this.channel.complete();
  }
}
