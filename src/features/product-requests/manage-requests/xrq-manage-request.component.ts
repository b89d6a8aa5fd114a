/*
 * Loads the enquiries, the statuses and the gateways for the user's role, and derives the boxes
 * and columns from them. Boxes and columns rest on the last rows that arrived, not on the load
 * itself. The requests are built from what the role service says about the caller, and switching
 * the tab sets the role there. Creating an enquiry leads on to its form, while flagging one
 * changes its row in place. Ticks in the advanced filter pass through two sets, one for the choice
 * and one for what is applied.
 */
import { Component, computed, inject, type TemplateRef, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { kept } from '#core/kept';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { renewShown, whenBack } from '#core/when-back';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import { yearFirst } from '#protocol/dates';
import {
  type EnquiryRequest,
  type EnquiryRow,
  XrqEnquiryStatus,
} from '#protocol/product-requests/enquiries';
import { isRefused } from '#protocol/says-no';
import { enAppSession } from '#protocol/session-keys';
import { type GridColumn, lastingRows } from '#ui/admin-grid/grid-rows';
import type { TabLook } from '#ui/tabs/tabs';
import { XrqManageRequestService } from '../role/xrq-manage-request.service';
import { FlagButton } from '../stage-list/flag-button';
import { StageList } from '../stage-list/stage-list';
import { toggled } from '../stage-list/toggled';
import { statusText } from '../status-text';
import { WorkflowLinks } from '../workflow-links';

/** The list of enquiries for the user's role, which is the first page of the request workflow. */
@Component({
  selector: 'app-xrq-managerequest',
  templateUrl: './xrq-manage-request.component.html',
  styleUrl: './xrq-manage-request.component.css',
  imports: [FlagButton, StageList, TranslatePipe, WorkflowLinks],
})
export class XRQManageRequestComponent extends BaseComponent {
  private readonly _manageRequest = inject(XrqManageRequestService);
  private readonly say = injectSay();
  private readonly flag = viewChild<TemplateRef<unknown>>('flag');

  protected readonly page = openPage('XRQManageRequestModule', {
    component: 'XRQManageRequestComponent',
  });
  protected readonly role = computed(() => this._manageRequest.getUserType());
  /** The tabs for the user's roles; none if he has only one. */
  protected readonly tabs: readonly TabLook[] =
    this._manageRequest.granted().length > 1
      ? [
          { key: 'CM', text: 'XRQ_AS_CM' },
          { key: 'PGM', text: 'XRQ_AS_PGM' },
        ]
      : [];

  /**
   * A reply of null, or one without the list, counts as no enquiries.
   */
  private readonly enquiries = this.page.load(
    'getGetProductEnquiryByUser',
    () =>
      this._manageRequest
        .GetProductEnquiryByUser(this.request())
        .pipe(map((reply) => [...(reply?.objProductEnquiryInfoList ?? [])])),
    [] as EnquiryRow[],
  );
  /** The last enquiries that have arrived. They stay if a reload fails. */
  protected readonly known = lastingRows(this.enquiries);
  /**
   * Only the statuses are used from this reply. They decide which boxes there are and in what
   * order, while `boxes` counts the rows itself.
   */
  private readonly counts = this.page.load(
    'getEnqiuryFilters',
    () => {
      const { _appSessionObject } = this._base;
      return this._manageRequest
        .GetProductEnquiryStatusCount(
          this._manageRequest.caller().UserType_Id ?? '',
          _appSessionObject.text(enAppSession.UserAccountID),
          _appSessionObject.text(enAppSession.domainID),
        )
        .pipe(map((reply) => reply?.objUserProductEnquiryStatusCountList ?? []));
    },
    [],
  );
  protected readonly gateways = this.page.load(
    'getAdvancedFilters',
    () => {
      // If the type is empty or missing, the spread below adds no key, so the request lacks it
      // altogether.
      const { UserType_Id } = this._manageRequest.caller();
      const Ref_Domain_ID = this._base._appSessionObject.text(enAppSession.domainID);
      return this._manageRequest
        .getAdvanceFilters({ ...(UserType_Id && { UserType_Id }), Ref_Domain_ID })
        .pipe(map((reply) => reply?.objGatewayInfoList ?? []));
    },
    [],
  );

  /** The boxes with statuses, each with the number of enquiries that it would show. */
  protected readonly boxes = computed(() => {
    // Both sides go through `numberOf`, since a map would treat '3' and 3 as different keys. A
    // status without rows has no group and counts 0. `stageOf` is assigned further down, which
    // works because a computed runs only when it is read.
    const byStatus = Map.groupBy(this.known.value(), this.stageOf);
    return this.counts.value().map(({ EnquiryStatus_Id }) => {
      const stage = numberOf(EnquiryStatus_Id);
      return { stage, text: statusText(stage), count: byStatus.get(stage)?.length ?? 0 };
    });
  });
  protected readonly ticked = kept<ReadonlySet<number>>('stages', new Set());
  /** The stages chosen in the filter. They apply when the user presses its button. */
  protected readonly advanced = kept<ReadonlySet<number>>('gateways', new Set());
  protected readonly applied = kept<ReadonlySet<number>>('filter', new Set());

  /**
   * Passes on the signal `flag` and not its value, because the view doesn't exist yet when this
   * field is set. Initialisers run from top to bottom, so `flag` has to be declared above.
   */
  private readonly allColumns: readonly GridColumn<EnquiryRow>[] = [
    {
      field: 'EnquiryCode',
      title: 'ENQUIRY_NUMBER',
      opens: ({ EnquiryCode, EnquiryStatus_Id }) => this.formOf(EnquiryCode, EnquiryStatus_Id),
    },
    { field: 'EnquiryName', title: 'ENQUIRY_PRODUCT' },
    {
      field: 'IsFlagged',
      title: 'ENQUIRY_FLAG',
      template: this.flag,
      text: (row) => (this.isFlagged(row) ? this.say('ENQUIRY_FLAG') : ''),
    },
    { field: 'CreatedBy', title: 'ENQUIRY_BY', isSpare: true },
    {
      field: 'CreatedOn',
      title: 'ENQUIRY_SINCE',
      isSpare: true,
      value: ({ CreatedOn }) => yearFirst(CreatedOn ?? ''),
    },
    {
      field: 'EnquiryStatus_Id',
      title: 'STATUS',
      text: ({ EnquiryStatus_Id }) => this.say(statusText(EnquiryStatus_Id)),
    },
  ];
  /** The columns with content. Some services send only number, status and flag. */
  protected readonly columns = computed(() => {
    const rows = this.known.value();
    // These three stay even without content. If no enquiry is flagged, for example, each false
    // would count as empty and the flag's column would vanish.
    const isCertain = ['EnquiryCode', 'EnquiryStatus_Id', 'IsFlagged'];
    return this.allColumns.filter(
      ({ field }) => isCertain.includes(field) || rows.some((row) => row[field]),
    );
  });
  protected readonly stageOf = ({ EnquiryStatus_Id }: EnquiryRow) => numberOf(EnquiryStatus_Id);
  protected readonly statusText = statusText;
  protected readonly isFlagged = ({ IsFlagged }: EnquiryRow) => isOn(IsFlagged);

  constructor() {
    super();
    this._base._breadCrumbService.clearAll();
    // An enquiry opens with the status that it has here, which colleagues may have changed.
    whenBack(() => renewShown(this.enquiries));
  }

  /** The request for the enquiries of all statuses. */
  private request(): EnquiryRequest {
    // The two values stand after the spread, so they win over any that `caller` has under these
    // names. Creating an enquiry sends the same request.
    return { ...this._manageRequest.caller(), EnquiryStatus_Id: 0, EnquiryCode: null };
  }

  /**
   * Parts of the form's address, such as 'xrq', 'newproduct', 'E1', '3'. The link in the list and
   * the step after creating both use them, and so lead to the same place.
   */
  private formOf(code: string, status: number): readonly string[] {
    return ['xrq', 'newproduct', code, String(status)];
  }

  /** Changes the role, which then counts for the whole workflow. */
  protected switchtab(tab: string): void {
    // Ticks made for one role would otherwise go on to filter the enquiries of the other.
    this.resetFilters();
    // Any key but 'CM' counts as 'PGM', so a third tab would need a case of its own.
    this._manageRequest.userTypeDataStatus = tab === 'CM' ? 'CM' : 'PGM';
  }

  protected checkAdvancedFilters(status: number): void {
    this.advanced.update((all) => toggled(all, status));
  }

  /**
   * Both signals now hold the same set. A later tick therefore has to put a new set into
   * `advanced`; altering this one would change the applied filter without the button.
   */
  protected filterGridData(): void {
    this.applied.set(this.advanced());
  }

  /**
   * Clears the applied filter as well as the ticks, or the list would stay filtered with nothing
   * ticked.
   */
  protected resetFilters(): void {
    for (const ticks of [this.ticked, this.advanced, this.applied]) ticks.set(new Set());
  }

  protected redirectToNewProductEnquiry(): Promise<void> {
    const create = async () => {
      const creating = firstValueFrom(this._manageRequest.SaveNewProductEnquiry(this.request()));
      // The error is thrown on after the reload has begun, so that `page.run` still learns of the
      // failure.
      const reply = await creating.catch((error: unknown) => {
        this.enquiries.reload(); // an enquiry may have been created though no answer came
        throw error;
      });
      // Falsy for a missing reply, a refusal and a reply without a code alike. In these cases the
      // user stays here and sees an error, as there is no code to open a form with.
      const code = reply && !isRefused(reply) && reply.objEnquiryFormInfo?.EnquiryCode;
      if (!code) {
        this._base._alertService.error('NO_ENQUIRY_CREATED');
        return;
      }
      const { CM_Draft, PGM_Draft } = XrqEnquiryStatus;
      // The status follows from the role and isn't read from the reply: 'CM' opens the form as
      // `CM_Draft`, any other role as `PGM_Draft`.
      const status = this.role() === 'CM' ? CM_Draft : PGM_Draft;
      await this._base._navigation.navigate(this.formOf(code, status));
    };
    return this.page.run('redirectToNewProductEnquiry', create, { adding: this });
  }

  /** Flags an enquiry. Its row changes once the server has stored that. */
  protected setFlaggedStatus(row: EnquiryRow): Promise<void> {
    return this.page.run('setFlaggedStatus', async () => {
      const { EnquiryCode, EnquiryStatus_Id } = row;
      const IsFlagged = !this.isFlagged(row);
      // The code and the status come after the spread, so those of the row win over any from
      // `caller`.
      const saving = this._manageRequest.SaveEnquiryFlag({
        objEnquiryFlagInfo: { EnquiryCode, IsFlagged },
        ...this._manageRequest.caller(),
        EnquiryCode,
        EnquiryStatus_Id,
      });
      const reply = await firstValueFrom(saving);
      // Throwing skips the steps below, so the row keeps its old flag.
      if (!isOn(reply?.Status)) throw new Error('The flag was not stored');
      // Read only after the answer, since the list may have been renewed while the request was
      // under way.
      const rows = this.known.value();
      // Asked before `set`, so that it tells how the last load ended, whatever `set` does to the
      // error.
      const isOld = Boolean(this.enquiries.error());
      // Replaces one row in a new array; the other rows stay the same objects.
      this.enquiries.set(rows.map((one) => (one === row ? { ...row, IsFlagged } : one)));
      if (isOld) this.enquiries.reload(); // others may have added enquiries since
    });
  }
}
