import type { ObservableInput } from 'rxjs';
import type { Operation } from '#core/open-page';
import type { Replies, ReplyMeaning } from '#core/reply-table';
import type { MessageLine } from '../message-lines/message-lines';

/** What can be done to rows: to the ticked ones, or to one by its own command. */
export interface ListActions<Row, Flag extends string = string> {
  /** The operation's name in the logs. */
  readonly name: Operation;
  readonly offered: readonly ListAction<Flag>[];
  /** Whether rows go in the order of their ticks; else as the list has them. */
  readonly inTickOrder?: boolean;
  /** What a question calls a row; the text of its first column unless given. */
  nameOf?(row: Row): string;
  /** Shown when nothing is ticked; without it nothing is offered then. */
  readonly whenNone?: string;
  /** Why it isn't sent for these rows. */
  refusal?(rows: readonly Row[], flag: Flag): string | undefined;
  send(rows: readonly Row[], flag: Flag, reason: string): ObservableInput<unknown>;
  /** What the reply means, for so many rows. After a refusal they stay ticked. */
  replies?(count: number): Replies;
  /** Whether refusals and replies stand in the dialog, in place of the top of the page. */
  readonly inDialog?: boolean;
  /** What the user reads without a reply; a general message unless given. */
  readonly failure?: ReplyMeaning;
  /** Or what became of each row. */
  lines?(reply: unknown, rows: readonly Row[]): readonly MessageLine[];
  /** Whether it is sent without any row too. */
  readonly takesNone?: boolean;
  /** Whether the ticks stay for the next action. */
  readonly keepsTicks?: boolean | ((reply: unknown) => boolean);
  /** Whether the rows are the same afterwards. */
  readonly leavesRows?: boolean;
}

export interface ListAction<Flag extends string = string> {
  /** What the server gets. */
  readonly flag: Flag;
  /** The button's text key; the flag unless given. */
  readonly text?: string;
  /** Stands with this icon on each row instead. */
  readonly icon?: string;
  /** "edit" unless given. */
  readonly right?: 'edit' | 'delete';
  /** Whether it opens the first of the ticked rows, and asks nothing of the server. */
  readonly opens?: boolean;
  /**
   * Asked before anything happens; it may tell the rows' `names` and their `count`. What deletes
   * always asks.
   */
  readonly question?: string;
  /** The label of a reason that goes with the request. */
  readonly reason?: string;
}
