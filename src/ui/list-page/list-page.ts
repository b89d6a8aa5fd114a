import { Component, computed, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { firstValueFrom, type Observable } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import type { PageVisit } from '#core/open-page';
import { isExpected, type ReplyTable } from '#core/reply-table';
import { injectSay } from '#core/say';
import { enAppSession } from '#protocol/session-keys';
import { AdminGrid } from '../admin-grid/admin-grid';
import {
  cellText,
  type GridColumn,
  type LoadedRows,
  hasText,
  type Order,
  sortRows,
} from '../admin-grid/grid-rows';
import { saveFile, writeWorkbook } from '../sheets/sheets';

/** What can be done to the ticked rows; the server knows each action by its flag. */
export interface ListActions<Flag extends string = string> {
  /** The operation's name in the logs. */
  readonly name: string;
  readonly offered: readonly ListAction<Flag>[];
  /** Shown when nothing is ticked; without it nothing is offered then. */
  readonly whenNone?: string;
  /** Why it isn't sent for so many rows. */
  readonly refusal?: (count: number) => string | undefined;
  send(keys: readonly string[], flag: Flag, reason: string): Observable<unknown>;
  /** What the reply means, for so many rows. What it doesn't know leaves the ticks alone. */
  replies(count: number): ReplyTable;
  /** Whether the rows are the same afterwards. */
  readonly leavesRows?: boolean;
}

export interface ListAction<Flag extends string = string> {
  readonly flag: Flag;
  /** "edit" unless given. */
  readonly right?: 'edit' | 'delete';
  /** Asked before anything happens; it may tell the ticked rows' `names`. */
  readonly question?: string;
  /** The label of a reason that goes with the request. */
  readonly reason?: string;
}

/** A page with one list: its title, what leads to a new entry, and what is done to ticked rows. */
@Component({
  selector: 'app-list-page',
  templateUrl: './list-page.html',
  imports: [AdminGrid, NzButtonModule, NzIconModule, TranslatePipe],
  host: { '[attr.title]': 'null' }, // no tooltip
})
export class ListPage<Row extends object> {
  private readonly alertService = inject(AlertService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly say = injectSay();
  private readonly dayOrder = inject(AppSessionObject).text(enAppSession.DateFormatID);

  readonly page = input.required<PageVisit>();
  readonly title = input.required<string>();
  readonly about = input('');
  readonly rows = input.required<LoadedRows<Row>>();
  readonly rowKey = input.required<keyof Row & string>();
  readonly columns = input.required<readonly GridColumn<Row>[]>();
  readonly sortedBy = input<Order>();
  readonly emptyTitle = input('NORECORDFOUND');
  readonly emptyText = input('');
  readonly actions = input<ListActions>();
  /** The field that orders the workbook. */
  readonly exportedBy = input.required<keyof Row & string>();
  /** What leads to a new entry; nothing unless given. */
  readonly add = input('');
  readonly added = output();
  readonly opened = output<Row>();

  protected readonly ticked = signal<ReadonlySet<string>>(new Set());

  protected readonly offered = computed(() =>
    (this.actions()?.offered ?? []).filter(({ right = 'edit' }) => this.page().can(right)),
  );

  private readonly chosen = computed(() =>
    this.rows()
      .value()
      .filter((row) => this.ticked().has(String(row[this.rowKey()]))),
  );
  private readonly names = computed(() => {
    const [first] = this.columns();
    return this.chosen()
      .map((row) => (first ? cellText(row, first, this.dayOrder) : ''))
      .join(', ');
  });

  protected async ask(action: ListAction): Promise<void> {
    const { whenNone, refusal } = this.actions() ?? {};
    const count = this.ticked().size;
    const reason = count ? refusal?.(count) : whenNone;
    if (reason) this.alertService.error(reason, true);
    else if (!action.question) await this.act(action);
    else {
      await this.dialogs.confirm(action.question, {
        params: { names: this.names() },
        button: action.flag,
        isDanger: action.right === 'delete',
        reason: action.reason,
        act: (text) => this.act(action, text),
      });
    }
  }

  /** Whether the server has answered. */
  private act({ flag, question }: ListAction, reason = ''): Promise<boolean | undefined> {
    const actions = this.actions();
    const keys = [...this.ticked()];
    const send = async () => {
      if (!actions) return false;
      const reply = await firstValueFrom(actions.send(keys, flag, reason));
      const replies = actions.replies(keys.length);
      if (isExpected(reply, replies)) this.ticked.set(new Set());
      if (!actions.leavesRows) this.rows().reload();
      this.page().tell(reply, replies);
      return true;
    };
    return this.page().run(actions?.name ?? '', send, { quiet: Boolean(question) });
  }

  /** The ticked rows, or all. */
  protected writeRows(): Promise<void> {
    return this.page().run('export', async () => {
      const chosen = this.ticked().size ? this.chosen() : this.rows().value();
      const columns = this.columns().filter(hasText);
      const title = this.say(this.title());
      const data = [
        columns.map(({ name, title = '' }) => ({
          value: name ?? this.say(title),
          fontWeight: 'bold' as const,
        })),
        ...sortRows(chosen, this.columns(), { field: this.exportedBy() }).map((row) =>
          columns.map((column) => ({ value: cellText(row, column, this.dayOrder) })),
        ),
      ];
      saveFile(`${title}.xlsx`, await writeWorkbook([{ sheet: title, data }]));
      this.ticked.set(new Set());
    });
  }
}
