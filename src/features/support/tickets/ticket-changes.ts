import { Injectable, signal } from '@angular/core';

/** Tells the list of tickets about changes on the pages over it. */
@Injectable()
export class TicketChanges {
  /** Whether the list doesn't have the last change yet. */
  readonly isBehind = signal(false);
}
