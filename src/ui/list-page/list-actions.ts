import type { ObservableInput } from 'rxjs';
import type { Operation } from '#core/open-page';
import type { Replies, ReplyMeaning } from '#core/reply-table';
import type { MessageLine } from '../message-lines/message-lines';

/** What a list offers for its rows: buttons for the ticked ones, or icons on each. */
export interface ListActions<Row, Flag extends string = string> {
  readonly offered: readonly RowsAction<Row, Flag>[];
  /** The operation's name in the logs; the action's flag unless given. */
  readonly name?: Operation;
  /** Whether rows go in the order of their ticks; else as the list has them. */
  readonly inTickOrder?: boolean;
  /** What a question and screen readers call a row; the text of its first column unless given. */
  nameOf?(row: Row): string | undefined;
  /** Shown when nothing is ticked; without it nothing is offered then. */
  readonly whenNone?: string;
  /** Why an action can't be done to these rows, as a text for the user; undefined if it can. */
  refusal?(rows: readonly Row[], flag: Flag): string | undefined;
  /** The request behind all actions without an `act` of their own. */
  send?(rows: readonly Row[], flag: Flag): ObservableInput<unknown>;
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
  /**
   * Asked before anything happens; it may tell the rows' `names` and their `count`. What deletes
   * always asks.
   */
  readonly question?: string;
}

export interface RowsAction<Row, Flag extends string = string> extends ListAction<Flag> {
  /** What the page does by itself, in place of the question and `send`. */
  act?(rows: readonly Row[]): unknown;
}
