import { Injectable, signal } from '@angular/core';

/** Tells the list what the pages above it have done. It lives as long as the list. */
@Injectable()
export class TicketChanges {
  /** Whether the list is behind. */
  readonly isBehind = signal(false);
}
