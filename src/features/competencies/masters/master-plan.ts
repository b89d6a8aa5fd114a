import type { Observable } from 'rxjs';
import type { Loaded, LogPlace } from '#core/load';
import type { Replies, ReplyMeaning } from '#core/reply-table';
import type { GridColumn, Order } from '#ui/admin-grid/grid-rows';
import type { Choice } from '#ui/choice-field/choice-field';

export interface MasterField<Row> {
  readonly name: keyof Row & string;
  readonly label: string;
  /** The message if the field is empty; without it the field is optional. */
  readonly missing?: string;
  readonly type?: 'color' | 'lines';
  /** The choices, which make the field a drop-down. */
  readonly choices?: Loaded<readonly Choice[]>;
}

/** The differences between the lists for competencies. */
export interface MasterPlan<Row extends object> {
  readonly title: string;
  readonly about: string;
  readonly emptyTitle: string;
  /** The text key for the link to a new entry, and for the title of its form. */
  readonly add: string;
  readonly key: keyof Row & string;
  readonly rows: Loaded<readonly Row[]>;
  readonly columns: readonly GridColumn<Row>[];
  readonly nameOf: (row: Row) => string;
  readonly sortedBy: Order;
  readonly fields: readonly MasterField<Row>[];
  /** Loads the stored entry, if the list doesn't have all its fields. */
  readonly stored?: (row: Row) => Observable<Row | undefined>;
  /** Adds an entry with the form's values. */
  readonly insert: (values: Partial<Row>) => Observable<string>;
  readonly change: (values: Partial<Row>) => Observable<string>;
  /**
   * Deletes the entries with these codes, which are joined by ",". `unsaved` are the values of a
   * form that wasn't saved.
   */
  readonly remove: (codes: string, unsaved: Partial<Row>) => Observable<string>;
  readonly addReplies: Replies;
  readonly modifyReplies: Replies;
  readonly removeReplies: Replies;
  /** The message for a deletion when nothing is ticked. */
  readonly noneTicked: string;
  /** Whether ticks stay when a new entry is saved. */
  readonly keepsTicks?: boolean;
}

/** The names under which failures of saves and deletions are logged. */
export const submission: LogPlace = ['competancy', 'addcompetancy', 'submit'];

const done: ReplyMeaning = { type: 'success', keep: true };
/** The message for a failure, also if no answer comes. */
export const failed: ReplyMeaning = { type: 'error', text: 'Something went wrong!!', keep: true };

export const plainReplies: Replies = { '*successfully*': done, '*': failed };

/** The meaning of replies to a save. After a name that is in use, the form stays open. */
export const namingReplies: Replies = {
  '*successfully*': done,
  '*already exists*': { type: 'error', keep: true },
  '*': failed,
};

/** The meaning of replies to the deletion of a type, which is refused if it is in use. */
export const typeRemovalReplies: Replies = {
  '*successfully*': done,
  '*mapping*': { type: 'error', text: 'Mappped with Other Master', keep: true },
  '*': failed,
};
