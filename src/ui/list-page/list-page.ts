import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  contentChild,
  DestroyRef,
  inject,
  Injector,
  input,
  output,
  signal,
  type TemplateRef,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, from, type ObservableInput } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { kept } from '#core/kept';
import { Leaving } from '#core/leaving';
import { NavigationService } from '#core/navigation.service';
import type { Operation, PageVisit } from '#core/open-page';
import { readReply, type Replies, type ReplyMeaning } from '#core/reply-table';
import { injectSay } from '#core/say';
import type { Segment } from '#core/target-address';
import { whenBack } from '#core/when-back';
import { whenEnded } from '#core/when-ended';
import { enAppSession } from '#protocol/session-keys';
import { AdminGrid, type RowCommand } from '../admin-grid/admin-grid';
import {
  cellText,
  firstLook,
  type GridColumn,
  hasText,
  lastingRows,
  type Order,
  pageSizes,
} from '../admin-grid/grid-rows';
import { FormHost, type RequestOver } from '../edit-form/form-host';
import { areGone } from '../lists/gone-rows';
import { injectLatestRow, rowToSave } from '../lists/latest-row';
import { changeTicks } from '../lists/ticks';
import { FailedLine } from '../load-failed/failed-line';
import { type MessageLine, MessageLines } from '../message-lines/message-lines';
import { PageLink } from '../page-link';
import { injectListExport } from '../sheets/list-export';
import { leadsIn } from '../way-in';
import { leadsOut, rememberPlace } from '../way-out';
import { keptTicks } from './kept-ticks';
import type { ListAction, ListActions, RowsAction } from './list-actions';
import { firstNames } from './names-in';

/**
 * A page with one list: its title, what leads to a new entry, and what is done to its rows. A
 * template `#form` inside edits a row, or nothing for a new one, in the list's place.
 */
@Component({
  selector: 'app-list-page',
  templateUrl: './list-page.html',
  imports: [AdminGrid, FailedLine, MessageLines, NgTemplateOutlet, PageLink, TranslatePipe],
  providers: [{ provide: FormHost, useExisting: ListPage }],
  host: { '[attr.title]': 'null' }, // no tooltip
})
export class ListPage<Row extends object> implements FormHost {
  private readonly alertService = inject(AlertService);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly export = injectListExport();
  private readonly injector = inject(Injector);
  private readonly latestRow = injectLatestRow();
  private readonly leaving = inject(Leaving);
  private readonly life = inject(DestroyRef);
  private readonly navigation = inject(NavigationService);
  private readonly say = injectSay();
  private readonly dayOrder = inject(AppSessionObject).text(enAppSession.DateFormatID);

  readonly page = input.required<PageVisit>();
  readonly title = input.required<string>();
  readonly about = input('');
  readonly rows = input.required({ transform: lastingRows<Row> });
  /** The field that identifies a row; without it nothing can be ticked, nor found again. */
  readonly rowKey = input<keyof Row & string>();
  readonly columns = input.required<readonly GridColumn<Row>[]>();
  readonly sortedBy = input<Order>();
  readonly sizes = input(pageSizes);
  readonly emptyTitle = input('NORECORDFOUND');
  readonly emptyText = input('');
  readonly actions = input<ListActions<Row>>();
  /** Buttons on each row that the page handles itself. */
  readonly commands = input<readonly RowCommand<Row>[]>([]);
  /** The field that orders the workbook; the row's key unless given. */
  readonly exportedBy = input<keyof Row & string>();
  /** The text of the button that adds an entry; without it there is no button. */
  readonly add = input('');
  /** The page where a new entry is made, as words for `navigate`, if not in the form inside. */
  readonly addPage = input<readonly Segment[]>();
  /** Whether rows with a key can be ticked. */
  readonly hasTicks = input(true);
  /** Whether the form inside loads its record itself, so that rows open however old the list is. */
  readonly formLoads = input(false, { transform: booleanAttribute });
  /** A row that the user opens, or nothing for a new entry, if there is no form inside. */
  readonly opened = output<Row | undefined>();
  /** The user has come back from the form without saving. */
  readonly left = output();

  protected readonly addAddress = computed(() => {
    const words = this.addPage();
    return words && this.navigation.addressOf(words);
  });
  protected readonly look = kept('list', firstLook);
  protected readonly ticked = keptTicks();
  protected readonly lines = signal<readonly MessageLine[]>([]);
  protected readonly formTemplate = contentChild<TemplateRef<unknown>>('form');
  /** The row in the form; undefined while the list shows. */
  protected readonly form = signal<{ readonly row?: Row } | undefined>(undefined);
  /** The form's own reasons to ask before it closes, without those of the page around the list. */
  private reasons = this.leaving.fromNow();
  /** Brings the user to where he was before the form opened. */
  private comeBack = (): void => undefined;
  /** Whether the rows may be out of date, and have to be loaded anew once the form closes. */
  private isUnsure = false;
  /** The latest press on a row. Those before it may still be waiting, and open nothing any more. */
  private lastPress?: object;

  private readonly permitted = computed(() =>
    (this.actions()?.offered ?? []).filter(({ right = 'edit' }) => this.page().can(right)),
  );
  protected readonly offered = computed(() => this.permitted().filter(({ icon }) => !icon));
  protected readonly allCommands = computed(() => [
    ...this.commands(),
    ...this.permitted().flatMap((action): RowCommand<Row>[] => {
      const { flag, text: title = flag, icon, right } = action;
      return icon ? [{ title, icon, right, act: (row) => this.ask(action, [row]) }] : [];
    }),
  ]);
  protected readonly chosen = computed(() => {
    const key = this.rowKey();
    const rows = this.rows().value();
    return key ? rows.filter((row) => this.ticked().has(String(row[key]))) : [];
  });

  /** Whether anything is done to rows, or takes its data from them: then they must be up to date. */
  private readonly lendsRows = computed(() => {
    const isOpened =
      Boolean(this.formTemplate() ?? this.commands().length) ||
      this.columns().some(({ opens }) => opens === true);
    return (isOpened && !this.formLoads()) || this.permitted().length > 0;
  });
  protected readonly canActOnNone = computed(() => {
    const { takesNone, whenNone } = this.actions() ?? {};
    return Boolean(takesNone ?? whenNone);
  });

  constructor() {
    leadsIn(this.form);
    leadsOut(this.form, () => void this.giveUp());
    whenBack(() => this.renew());
  }

  /**
   * Called when the user comes back to this window: loads the rows anew, since a form would
   * overwrite what others have changed meanwhile. While a form is open, that waits until it closes.
   */
  private renew(): void {
    if (!this.lendsRows()) return;
    if (this.form()) this.isUnsure = true;
    else if (this.rows().status() === 'ready') this.rows().renew?.();
  }

  /**
   * Opens a row as it is now, or the form for a new one. If a save is under way, it waits for that.
   */
  async open(row?: Row): Promise<void> {
    const press = (this.lastPress = {});
    const { busy } = this.page();
    if (busy()) {
      const isHere = await whenEnded(busy, this.injector);
      if (!isHere || press !== this.lastPress) return;
    }
    const mayBeOld = row && !this.formLoads();
    const now = mayBeOld ? await this.latestRow(row, this.page(), this.rows(), this.rowKey()) : row;
    if (now || !row) this.show(now);
  }

  private show(row?: Row): void {
    if (this.formTemplate()) {
      this.alertService.clear();
      this.comeBack = rememberPlace();
      this.reasons = this.leaving.fromNow();
      this.form.set({ row });
      window.scrollTo({ top: 0 });
    } else this.opened.emit(row);
  }

  leave(): void {
    if (!this.form() || this.life.destroyed) return; // he has left before the answer came
    this.close();
    this.left.emit();
  }

  private close(): void {
    if (!this.form() || this.life.destroyed) return;
    this.form.set(undefined);
    if (this.isUnsure) this.rows().reload();
    this.isUnsure = false;
    afterNextRender(this.comeBack, { injector: this.injector });
  }

  async giveUp(): Promise<void> {
    if (!(await this.leaving.mayLeave(this.reasons())) || !this.form()) return;
    this.alertService.clear();
    this.leave();
  }

  async save(
    name: Operation,
    request: ObservableInput<unknown> | RequestOver,
    replies: Replies,
    failure?: ReplyMeaning,
    isNew = !this.form()?.row,
  ): Promise<void> {
    const opened = this.form();
    const save = async () => {
      const isOver = typeof request === 'function';
      const latest = isOver ? await this.latest() : undefined;
      if (isOver && opened?.row && !latest) {
        this.alertService.error('ROW_GONE');
        return;
      }
      const sent = isOver ? request(latest) : request;
      const reply = await firstValueFrom(from(sent)).catch((error: unknown) => {
        if (this.form()) this.isUnsure = true;
        else this.rows().reload();
        throw error;
      });
      if (!this.page().tell(reply, replies)) return;
      this.close();
      this.rows().reload();
    };
    await this.page().run(name, save, { failure, adding: isNew && opened });
  }

  /** The row in the form as the server has it now; undefined for a new one, or if it is gone. */
  private async latest(): Promise<object | undefined> {
    const row = this.form()?.row;
    const key = this.rowKey();
    return row && key ? rowToSave(row, this.rows(), key, this.injector) : row;
  }

  untick(): void {
    this.ticked.set(new Set());
  }

  /** Does an action to rows, after its question if it has one. */
  protected async ask(action: RowsAction<Row>, rows: readonly Row[]): Promise<void> {
    const actions = this.actions();
    if (!actions) return;
    this.alertService.clear(); // what the last action has said goes, like its lines
    this.lines.set([]);
    const refusal = rows.length ? actions.refusal?.(rows, action.flag) : actions.whenNone;
    const question = action.question ?? (action.right === 'delete' && rows.length && 'DELETE_ROWS');
    if (refusal) this.page().tell('', { '*': { type: 'error', text: refusal, keep: true } });
    else if (action.act) action.act(this.inOrder(rows));
    else if (question) await this.confirm(question, action, rows);
    else this.lines.set((await this.act(action, rows)) ?? []);
  }

  private async confirm(question: string, action: ListAction, rows: readonly Row[]): Promise<void> {
    const params = { names: this.names(rows), count: rows.length };
    let lines: readonly MessageLine[] = [];
    await this.dialogs.confirm(question, {
      params,
      // Some ticks may stand on other pages of the list.
      about: this.say(question, params).includes(params.names) ? '' : params.names,
      button: action.text ?? action.flag,
      isDanger: action.right === 'delete',
      act: async () => {
        const told = await this.act(action, rows);
        lines = told ?? [];
        return Boolean(told);
      },
    });
    this.lines.set(lines); // only now, since they take the focus
  }

  /** Resolves with a line about each row if the action tells that, and with nothing if it failed. */
  private async act(
    { flag, right }: ListAction,
    found: readonly Row[],
  ): Promise<readonly MessageLine[] | undefined> {
    const actions = this.actions();
    if (!actions) return undefined;
    const rows = this.inOrder(found);
    const send = async () => {
      const sent = firstValueFrom(from(actions.send?.(rows, flag) ?? []));
      const reply = await sent.finally(() => this.rows().reload()); // it may be done without an answer
      const { replies } = actions;
      const isAccepted = !replies || readReply(reply, replies).meaning.type === 'success';
      const mayBeGone = !isAccepted && right === 'delete';
      const isGone = mayBeGone && (await areGone(rows, this.rows(), this.rowKey(), this.injector));
      if ((isAccepted || isGone) && !actions.keepsTicks) this.untickRows(rows);
      if (isGone) this.page().tell('', { '*': { type: 'success', text: 'ROW_GONE' } });
      else if (replies) this.page().tell(reply, replies);
      return actions.lines?.(reply, rows) ?? [];
    };
    return this.page().run(actions.name ?? flag, send, { failure: actions.failure });
  }

  /** Unticks the rows that something was done to. Those ticked meanwhile stay. */
  untickRows(rows: readonly Row[]): void {
    const key = this.rowKey();
    if (!key) return;
    const done = rows.map((row) => String(row[key]));
    this.ticked.update((ticked) => changeTicks(ticked, done, false));
  }

  /** Rows in the order in which their action wants them. */
  private inOrder(rows: readonly Row[]): readonly Row[] {
    const key = this.rowKey();
    if (!key || !this.actions()?.inTickOrder) return rows;
    const places = new Map([...this.ticked()].map((one, i) => [one, i]));
    const placeOf = (row: Row) => places.get(String(row[key])) ?? 0;
    return rows.toSorted((one, other) => placeOf(one) - placeOf(other));
  }

  /** What a question calls these rows. */
  names(rows: readonly Row[]): string {
    const column = this.columns().find(hasText);
    const nameOf = (row: Row) =>
      this.actions()?.nameOf?.(row) ?? (column ? cellText(row, column, this.dayOrder) : '');
    return firstNames(rows, (row) => `“${nameOf(row)}”`, this.say);
  }

  /** Exports the ticked rows, or all if none is ticked. */
  protected writeRows(): Promise<void> {
    return this.page().run('export', async () => {
      const chosen = this.chosen().length ? this.chosen() : this.rows().value();
      const field = this.exportedBy() ?? this.rowKey();
      await this.export(this.title(), chosen, this.columns(), field);
      this.ticked.set(new Set());
    });
  }
}
