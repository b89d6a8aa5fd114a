import type { Signal } from '@angular/core';
import type { ObservableInput } from 'rxjs';
import type { Operation, PageVisit } from '#core/open-page';
import type { Replies, ReplyMeaning } from '#core/reply-table';

interface Saving {
  request(latest?: object): ObservableInput<unknown>;
}

/**
 * Makes the request for an entry that colleagues may have changed since its form was opened: it gets
 * the list's row as it is now, or undefined for a new one.
 */
export type RequestOver = Saving['request'];

/** What a form gets from the list that has opened it in its own place. */
export abstract class FormHost {
  abstract readonly page: Signal<PageVisit>;
  /** Leads back to the list. */
  abstract leave(): void;
  /** Takes the ticks off the list's rows. */
  abstract untick(): void;
  /** Leads back to the list without saving. Asks first if the form has unsaved input. */
  abstract giveUp(): Promise<void>;
  /**
   * Saves what the form holds, and tells what the reply means. A success leads back to the list,
   * which is loaded anew. Without a reply the user reads `failure`, or a general message. `isNew`
   * tells of a stored entry that is saved as another one.
   */
  abstract save(
    name: Operation,
    request: ObservableInput<unknown> | RequestOver,
    replies: Replies,
    failure?: ReplyMeaning,
    isNew?: boolean,
  ): Promise<void>;
}
