/*
 * Shows the example requests in the stage list, lets the user flag them, and opens their details
 * in a dialog. Rows and boxes are taken from the sample service once, when the page is created.
 * Flags and the opened request are signals, so a press of a button changes them and the template
 * follows. The dates of the samples are text with the month first, and are converted separately
 * for the list and for the dialog.
 */
import { Component, inject, signal, type TemplateRef, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import type { DueDiligenceRow } from '../due-diligence/due-diligence-row';
import { dayText, monthFirst } from '#protocol/dates';
import type { RowCommand } from '#ui/admin-grid/admin-grid';
import { type GridColumn, rowsAtHand } from '#ui/admin-grid/grid-rows';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { PageLink } from '#ui/page-link';
import { RequestDetails } from '../due-diligence-lists/request-details';
import { XrqRoleSwitchComponent } from '../role/xrq-role-switch.component';
import { FlagButton } from '../stage-list/flag-button';
import { StageList } from '../stage-list/stage-list';
import { toggled } from '../stage-list/toggled';
import { WorkflowLinks } from '../workflow-links';
import type { SampleRequest } from './sample-requests';
import { XrqRequestDataService } from './xrq-request-data.service';

/** An example of a list of requests with their stages. */
@Component({
  selector: 'app-xrq-xrquser',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'EXAMPLE_REQUESTS' | translate }}</h1>
        <p>{{ 'EXAMPLE_TEXT' | translate }}</p>
      </div>
      <a class="ant-btn" [appLink]="newRequest">{{ 'NEW_REQUEST' | translate }}</a>
    </div>
    <app-xrq-xrqform />
    <app-stage-list
      allShowOthers
      rowKey="DeligenceNo"
      [page]="page"
      [rows]="rows"
      [columns]="columns"
      [commands]="commands"
      [boxes]="boxes"
      [stageOf]="stageOf"
      [tabs]="tabs"
      [(tab)]="tab"
    />
    <app-workflow-links />
    <ng-template #flag let-row>
      <app-flag-button
        [isFlagged]="flag_list().has(row.DeligenceNo)"
        [label]="'FLAG_REQUEST' | translate: row"
        (pressed)="showFlag(row.DeligenceNo)"
      />
    </ng-template>
    @if (viewDilig(); as row) {
      <app-dialog-frame
        title="REQUEST_NAMED"
        [params]="{ DeligenceNo: row.DeligenceNo }"
        (closed)="viewDilig.set(undefined)"
      >
        <app-request-details [row]="row" />
      </app-dialog-frame>
    }
  `,
  imports: [
    DialogFrame,
    FlagButton,
    PageLink,
    RequestDetails,
    StageList,
    TranslatePipe,
    WorkflowLinks,
    XrqRoleSwitchComponent,
  ],
})
export class XrquserComponent extends BaseComponent {
  /**
   * Has to stand above `rows` and `boxes`, which call it while the fields are being set.
   */
  private readonly samples = inject(XrqRequestDataService);
  /**
   * Has to stand above `columns`, which take this signal for the cells of the flag column. It has
   * no template until the view has been made.
   */
  private readonly flag = viewChild<TemplateRef<unknown>>('flag');
  /** The page's own address, since it has two. Requests open below it. */
  private readonly own = inject(ActivatedRoute).snapshot.url.map(({ path }) => path);

  protected readonly page = openPage('xrquser');
  /**
   * 'XRQ' gets all the samples whatever the designation is, hence the empty text.
   */
  protected readonly rows = rowsAtHand(signal(this.samples.getRequestData('XRQ', '')));
  protected readonly boxes = this.samples.getFilters('XRQ', '');
  protected readonly tabs = [
    { key: 'Manager', text: 'MANAGER_TAB' },
    { key: 'Own', text: 'OWN_REQUESTS_TAB' },
  ];
  /**
   * Must be one of the keys in `tabs`.
   */
  protected readonly tab = signal('Manager');
  protected readonly newRequest = this._base._navigation.addressOf(['newreqpage']);
  protected readonly columns: readonly GridColumn<SampleRequest>[] = [
    {
      field: 'DeligenceNo',
      title: 'REQUEST_NUMBER',
      // The stage goes into the address, not the request number: the first sample leads to
      // 'xrqreviewpage' and '1' below this page. The review page takes its heading from such a
      // number.
      opens: ({ stage }) => [...this.own, 'xrqreviewpage', String(stage)],
    },
    { field: 'productname', title: 'ENQUIRY_PRODUCT' },
    { field: 'thirdPartyName', title: 'THIRD_PARTY', isSpare: true },
    { field: 'InitiatorName', title: 'ENQUIRY_BY', isSpare: true },
    { field: 'date', title: 'ENQUIRY_SINCE', value: ({ date }) => monthFirst(date) },
    { field: 'completeDateTime', title: 'LAST_STEP', isSpare: true, value: lastStep },
    { field: 'reqType', title: 'ENQUIRY_FLAG', template: this.flag },
    { field: 'status', title: 'STATUS' },
  ];
  protected readonly commands: readonly RowCommand<SampleRequest>[] = [
    { title: 'VIEW_DETAILS', icon: 'eye', act: (row) => this.DiligenceData(row) },
  ];
  /** Flagged requests. Flags are kept only while the page is open. */
  protected readonly flag_list = signal<ReadonlySet<string>>(new Set());
  /** The request whose details show in the dialog. */
  protected readonly viewDilig = signal<DueDiligenceRow | undefined>(undefined);
  protected readonly stageOf = ({ stage }: SampleRequest) => stage;

  /**
   * The set holds values of `DeligenceNo`, the same key that the template looks up to show a flag.
   */
  protected showFlag(number: string): void {
    this.flag_list.update((all) => toggled(all, number));
  }

  /**
   * Turns a sample into a row as the details need it; setting the signal opens the dialog, and
   * closing that sets it back to undefined. The spread comes first, so the converted dates replace
   * the original ones. Samples have no country and no owner, so these fields get fixed values.
   */
  protected DiligenceData(row: SampleRequest): void {
    this.viewDilig.set({
      ...row,
      date: yearFirstText(row.date),
      completeDateTime: row.completeDateTime.map(({ date, time }) => ({
        date: yearFirstText(date),
        time,
      })),
      country: '',
      isOwn: false,
      isToUser: false,
      isExample: true,
    });
  }
}

/** A date of the examples, which write the month first, with the year first. */
function yearFirstText(text: string): string {
  // Where `monthFirst` finds no day, the text stays as it is, so that a "-" can still show for a
  // step that wasn't reached.
  const day = monthFirst(text);
  return day ? dayText(day) : text;
}

/** When the request reached its last step. */
function lastStep({ completeDateTime }: SampleRequest): Date | undefined {
  // Searches from the end for a step with a date. `steps('1:43 pm')` has one in its first entry
  // alone, which gives 1 May 2019; `steps()` has none, so the result is undefined. The time of the
  // step isn't used.
  const last = completeDateTime.findLast(({ date }) => date !== '-');
  return last && monthFirst(last.date);
}
