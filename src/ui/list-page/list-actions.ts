import type { ObservableInput } from 'rxjs';
import type { Operation } from '#core/open-page';
import type { Replies, ReplyMeaning } from '#core/reply-table';
import type { MessageLine } from '../message-lines/message-lines';

/** What a list offers for its rows: buttons for the ticked ones, or icons on each. */
export interface ListActions<Row, Flag extends string = string> {
  /** The operation's name in the logs. */
  readonly name: Operation;
  readonly offered: readonly ListAction<Flag>[];
  /** Whether rows go in the order of their ticks; else as the list has them. */
  readonly inTickOrder?: boolean;
  /** What a question and screen readers call a row; the text of its first column unless given. */
  nameOf?(row: Row): string | undefined;
  /** Shown when nothing is ticked; without it nothing is offered then. */
  readonly whenNone?: string;
  /** Why an action can't be done to these rows, as a text for the user; undefined if it can. */
  refusal?(rows: readonly Row[], flag: Flag): string | undefined;
  send(rows: readonly Row[], flag: Flag, reason: string): ObservableInput<unknown>;
  /** What the server's words mean. After a refusal the rows stay ticked. */
  readonly replies?: Replies;
  /** What the user reads without a reply; a general message unless given. */
  readonly failure?: ReplyMeaning;
  /** What became of each row; no lines where the page tells by itself what a reply means. */
  lines?(reply: unknown, rows: readonly Row[]): readonly MessageLine[];
  /** Whether an action can be done without any ticked row. */
  readonly takesNone?: boolean;
  /** Whether the ticks stay for the next action. */
  readonly keepsTicks?: boolean;
  /** Whether an action doesn't change the rows, so that the list needn't be loaded anew. */
  readonly leavesRows?: boolean;
}

export interface ListAction<Flag extends string = string> {
  /** What the server gets. */
  readonly flag: Flag;
  /** The button's text key; the flag unless given. */
  readonly text?: string;
  /** Shows the action as this icon on each row, not as a button for the ticked ones. */
  readonly icon?: string;
  /** The right that the user needs; "edit" unless given. */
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
