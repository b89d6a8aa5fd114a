import type { Observable } from 'rxjs';
import type { Loaded, LogPlace } from '#core/load';
import type { Replies, ReplyMeaning } from '#core/reply-table';
import type { GridColumn, Order } from '#ui/admin-grid/grid-rows';
import type { Choice } from '#ui/choice-field/choice-field';

export interface MasterField<Row> {
  readonly name: keyof Row & string;
  readonly label: string;
  /** Said when it is empty; without it the field may be. */
  readonly missing?: string;
  readonly type?: 'color' | 'lines';
  /** Makes it a drop-down. */
  readonly choices?: Loaded<readonly Choice[]>;
}

/** One of the lists that competencies are put together from. */
export interface MasterPlan<Row extends object> {
  readonly title: string;
  readonly about: string;
  readonly emptyTitle: string;
  /** Leads to a new one, and stands above its form. */
  readonly add: string;
  readonly key: keyof Row & string;
  readonly rows: Loaded<readonly Row[]>;
  readonly columns: readonly GridColumn<Row>[];
  readonly nameOf: (row: Row) => string;
  readonly sortedBy: Order;
  readonly fields: readonly MasterField<Row>[];
  /** The row as it is stored, where the list doesn't have all of it. */
  readonly stored?: (row: Row) => Observable<Row | undefined>;
  /** Gets what the form holds. */
  readonly insert: (values: Partial<Row>) => Observable<string>;
  readonly change: (values: Partial<Row>) => Observable<string>;
  /** Gets the codes, joined by ",", and what a form held that nobody has saved. */
  readonly remove: (codes: string, unsaved: Partial<Row>) => Observable<string>;
  readonly addReplies: Replies;
  readonly modifyReplies: Replies;
  readonly removeReplies: Replies;
  /** Said when nothing is ticked to delete. */
  readonly noneTicked: string;
  /** Whether what is ticked stays so when something new is saved. */
  readonly keepsTicks?: boolean;
}

/** Where each save and each deletion belongs in the log. */
export const submission: LogPlace = ['competancy', 'addcompetancy', 'submit'];

const done: ReplyMeaning = { type: 'success', keep: true };
/** Also said when the server doesn't answer. */
export const failed: ReplyMeaning = { type: 'error', text: 'Something went wrong!!', keep: true };

export const plainReplies: Replies = { '*successfully*': done, '*': failed };

/** A name that is taken can be corrected in the form. */
export const namingReplies: Replies = {
  '*successfully*': done,
  '*already exists*': { type: 'error', keep: true },
  '*': failed,
};

/** A type that is in use isn't deleted. */
export const typeRemovalReplies: Replies = {
  '*successfully*': done,
  '*mapping*': { type: 'error', text: 'Mappped with Other Master', keep: true },
  '*': failed,
};
