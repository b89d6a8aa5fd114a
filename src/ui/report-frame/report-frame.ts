/*
 * Turns what somebody chose in a report's filters into one request, whose reply becomes rows in a
 * grid, a mailed report or an opened file. The plan in `report` decides which blocks and buttons
 * there are and how their values merge. Loaded filters become `parts`, and each form is found by
 * its position among them. `act` checks the forms, has `requestFor` merge their values and passes
 * the reply on by what the action gives. It doesn't ask `mayAct` itself, so that has to be settled
 * before.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
  viewChild,
  viewChildren,
  ViewEncapsulation,
} from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { load } from '#core/load';
import { openDownload, openExternal } from '#core/open-external';
import type { PageVisit } from '#core/open-page';
import { noteUnused } from '#data/reports/report-fields';
import { type ReportRow, ReportFilterUtil } from '#data/reports/report-filter-util';
import { ReportService } from '#data/reports/report.service';
import { dayText } from '#protocol/dates';
import { listOf } from '#protocol/list-of';
import type { ReportRequest, ReportSearchObject, ReportUser } from '#protocol/reports/paths';
import { enAppSession } from '#protocol/session-keys';
import { DayField } from '../day-field/day-field';
import { EmptyState } from '../empty-state/empty-state';
import { FormBuilderComponent } from '../form-builder/form-builder.component';
import { FormRow } from '../form-row/form-row';
import { CalmFault } from '../form-row/while-typing';
import { Waiting } from '../load-failed/waiting';
import { CustomizeGridReportComponent } from '../report-grid/customize-grid-report.component';
import type { ReportGridOptions } from '../report-grid/report-columns';
import { UserReportComponent } from '../user-report/user-report.component';
import type { ReportAction, ReportBlock, ReportPlan } from './report-plan';

/** What a request says of its users. */
const ofUsers = [
  'DomainID',
  'MasterDataIDs',
  'ReportName',
  'ReportType',
  'SearchBy',
  'SearchValue',
];
/** How many users are read at once, which takes a twentieth of a second. */
const usersAtOnce = 1000;

/** The same day of the next year; the end of February becomes the first of March. */
function yearAfter(day: string): string {
  // `Date` counts months from zero, hence the `month - 1` below: "2024-02-29" asks for 29 February
  // 2025, which rolls over to "2025-03-01".
  const [year = 0, month = 0, date = 0] = day.split('-').map(Number);
  // An empty day comes back empty instead of being reckoned as year 0.
  return day && dayText(new Date(year + 1, month - 1, date));
}

/**
 * A report's page: filters for users, for what they learn and for their records, and buttons that
 * show the rows, mail them or open their file. What stands inside follows the users' filters.
 */
@Component({
  selector: 'app-report-frame',
  templateUrl: './report-frame.html',
  styleUrl: './report-frame.css',
  encapsulation: ViewEncapsulation.None,
  imports: [
    CalmFault,
    CustomizeGridReportComponent,
    DayField,
    EmptyState,
    FormBuilderComponent,
    FormField,
    FormRow,
    NgTemplateOutlet,
    TranslatePipe,
    UserReportComponent,
    Waiting,
  ],
})
export class ReportFrame extends BaseComponent {
  private readonly device = inject(Device);
  private readonly reportService = inject(ReportService);

  readonly page = input.required<PageVisit>();
  readonly report = input.required<ReportPlan>();

  /** Phones begin with the first blocks, up to the button that shows the rows. */
  protected readonly isWide = innerWidth >= 768;
  protected readonly users = viewChild(UserReportComponent);
  private readonly forms = viewChildren(FormBuilderComponent);
  /**
   * While this is undefined, `requestFor` spreads it to no members at all.
   */
  protected readonly userDeatils = signal<ReportSearchObject | undefined>(undefined);
  protected readonly filters = load(
    () => this.report().logged?.filters ?? ['report', 'ReportFrame', 'asyncApi'],
    () => {
      const report = this.report();
      return report.load(this.reportService, this.page().visitor.domainID, report);
    },
    undefined,
  );
  /** The blocks beside the users'; their forms stand in the same order. */
  protected readonly parts = computed(() => {
    const found = this.filters.value();
    return (['learning', 'records'] as const).flatMap((name) => {
      const block = this.report()[name];
      // A block is left out when the plan doesn't have it or no fields came for it, so positions
      // here count only the blocks that remain.
      const fields = found && noteUnused(found[name], this.own());
      return block && fields ? [{ name, block, fields }] : [];
    });
  });
  /** The page's own button; it isn't needed beside those of the blocks. */
  protected readonly action = computed(() => {
    const { action, learning } = this.report();
    // Until the filters are ready, the blocks count as present. The page's own button therefore
    // takes the place of the learning block's only once it is known that there are no blocks.
    const hasOthers = !this.filters.isReady() || this.parts().length > 0;
    return learning?.actions && hasOthers ? undefined : action;
  });
  /** What each request says itself, or of its users. */
  private readonly own = computed(() => {
    const { action, isUserLast, learning, records } = this.report();
    const actions = [action, ...(learning?.actions ?? []), ...(records?.actions ?? [])];
    // Only the names of the members matter here, so 0 serves as the domain. This holds as long as
    // `keys` gives the same names for every domain.
    const fixed = actions.flatMap((one) => Object.keys(one?.keys?.(0) ?? {}));
    // Where the users' members win, a filter of the same name could not change the request, so
    // those names count as the request's own too.
    return new Set([...fixed, ...(isUserLast ? ofUsers : [])]);
  });
  /**
   * Undefined before the first rows have come, and again while the next ones are under way.
   */
  protected readonly rows = signal<ReportGridOptions | undefined>(undefined);

  private readonly from = signal(dayText(new Date()));
  /**
   * Can be changed by hand, but each new start sets it anew: from "2025-03-10" it becomes
   * "2026-03-10".
   */
  private readonly to = linkedSignal(() => yearAfter(this.from()));
  protected readonly period = { from: form(this.from), to: form(this.to) };
  protected readonly isPeriodAllowed = computed(() => {
    const from = this.from();
    // The limit is reckoned from the chosen start and not from the chosen end, which may have been
    // moved.
    return ReportFilterUtil.checkTwoDateBetween(from, this.to(), yearAfter(from));
  });

  constructor() {
    super();
    // Another period begins with the records' filters as they were at first.
    effect(() => {
      // Only the start day is tracked. Looking up the form reads `forms` and `parts` as well, and
      // without `untracked` a change in those would also start the form anew.
      if (this.from()) untracked(() => void this.form('records')?.start());
    });
  }

  private form(name: 'learning' | 'records'): FormBuilderComponent | undefined {
    // Without such a block the index is -1, which gives undefined; callers have to expect that.
    return this.forms()[this.parts().findIndex((part) => part.name === name)];
  }

  /**
   * A mail without a hint of its own gets the key "REPORT_GIVES_mail".
   */
  protected hintOf({ gives, hint }: ReportAction): string {
    return hint ?? `REPORT_GIVES_${gives}`;
  }

  protected mayAct({ gives, keys }: ReportAction, block?: ReportBlock): boolean {
    // Its type may be one of the filters.
    if (!keys && !this.filters.isReady()) return false;
    // The period holds back mails only; rows and files of the same block stay available.
    const isRefused = gives === 'mail' && block?.hasPeriod && !this.isPeriodAllowed();
    return !isRefused && !this.page().busy() && Boolean(this.users()?.isReady());
  }

  protected async act(action: ReportAction, block?: ReportBlock): Promise<void> {
    // Stops at the first form that fails its check. A missing users' form fails too, so nothing is
    // asked for without it.
    if (![this.users(), ...this.forms()].every((one) => one?.check())) return;
    const { api, logged } = this.report();
    const reply = this.reportService.ElearnReports(this.requestFor(action, block), api);
    if (action.gives === 'mail')
      await this.reportService.queueReport(this.page(), reply, logged?.request);
    else if (action.gives === 'file')
      await this.openFile(reply as Observable<{ Response: string }>);
    else await this.showRows(reply);
  }

  /**
   * Merges in layers where the later one wins: users and other filters in the order the plan sets,
   * then the action's fixed members over both.
   */
  private requestFor({ gives, isUntyped, keys }: ReportAction, block?: ReportBlock): ReportRequest {
    const { isPlain, isUserLast, learning } = this.report();
    const flatten = (name: 'learning' | 'records') => {
      const value = this.form(name)?.value();
      return isPlain
        ? ReportFilterUtil.createObjectForFilter(value)
        : ReportFilterUtil.transactionAndLiObjectData(value);
    };
    // Only rows asked for by the learning block leave out the records' filters; a mail from that
    // same block still carries them, as does an action without a block.
    const isOfLearning = gives === 'rows' && block !== undefined && block === learning;
    const others = { ...flatten('learning'), ...(!isOfLearning && flatten('records')) };
    const users = { ...this.userDeatils() };
    const merged: ReportRequest = isUserLast ? { ...others, ...users } : { ...users, ...others };
    const fixed = keys?.(this.page().visitor.domainID) ?? {};
    if (gives !== 'mail') return { ...merged, ...fixed };
    // A mail doesn't keep the merged `ReportType`. With `ReportType` "A" and `ViewMode` "B" it
    // sends "B" for both; without a view mode, or if untyped, it has a type only if `keys` gives
    // one.
    const { ReportType: _, ...request } = merged;
    const viewMode = isUntyped ? undefined : merged['ViewMode'];
    return { ...request, ...(viewMode !== undefined && { ReportType: viewMode }), ...fixed };
  }

  private async showRows(reply: Observable<unknown>): Promise<void> {
    // Cleared first, so that earlier rows don't stand there as the answer to a new request, even
    // if that one fails.
    this.rows.set(undefined);
    const { rowsOf = recordRows, xlsFileName = 'Report', ...report } = this.report();
    // An empty `hiddenInRows` counts as given and hides nothing; only a missing one falls back to
    // `deleteColumn`.
    const deleteColumn = report.hiddenInRows ?? report.deleteColumn;
    await this.page().run('ElearnReports', async () => {
      const data = await rowsOf(await ask(reply));
      this.rows.set({ data, deleteColumn, xlsFileName });
    });
  }

  private async openFile(reply: Observable<{ Response: string }>): Promise<void> {
    const scheme = this._base._appSessionObject.text(enAppSession.domainProtoCol);
    // A function, so that the reply is first subscribed to inside `run` below.
    const address = async () => {
      const { Response } = await firstValueFrom(reply);
      // Otherwise the bare scheme would be opened as if it were an address.
      if (!Response) throw new Error('The server names no file');
      return scheme + Response;
    };
    await this.page().run('downloadExcel', async () => {
      // `openExternal` gets the finished address, whereas `openDownload` gets the promise and is
      // called before the address is there.
      if (this.device.isPhone) openExternal(this.device, await address());
      else await openDownload(address());
    });
  }
}

/** Made in parts, so that the page answers meanwhile: there may be thirty thousand rows. */
async function recordRows(reply: unknown): Promise<readonly ReportRow[]> {
  const users = listOf(reply as readonly ReportUser[]);
  const parts: ReportRow[][] = [];
  // With 2500 users this makes parts of 1000, 1000 and 500, with a pause before each; up to 1000
  // users go through in one part without a pause.
  for (let at = 0; at < users.length; at += usersAtOnce) {
    if (users.length > usersAtOnce) await new Promise((resolve) => setTimeout(resolve));
    const some = users.slice(at, at + usersAtOnce);
    parts.push(ReportFilterUtil.createArrayObjectGridData(some, 'Individual'));
  }
  // Joins the parts in the order they were read, so the rows keep the order of the reply.
  return parts.flat();
}
