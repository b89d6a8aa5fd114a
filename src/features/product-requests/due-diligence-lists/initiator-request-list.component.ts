/*
 * Lists due-diligence requests for the people who start them, with tabs for all or only their own
 * and boxes that count them by stage. The tab signal drives the computed rows, and these drive the
 * counts in the boxes. A row leads on in two ways: opening it shows its details in a dialog, while
 * its command button goes through redirectDraft() to another page. That method treats drafts and
 * completed requests differently, in line with the isFor conditions of the two commands.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { DueDiligenceRequests } from '../due-diligence/due-diligence-requests';
import type { DueDiligenceRow } from '../due-diligence/due-diligence-row';
import type { RowCommand } from '#ui/admin-grid/admin-grid';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { PageLink } from '#ui/page-link';
import type { StageBox } from '../stage-list/stage-list';
import { WorkflowLinks } from '../workflow-links';
import { DiligenceList } from './diligence-list';
import { RequestDetails } from './request-details';

/**
 * A request of another stage, such as 3, is counted in none of these boxes, so their counts need
 * not add up to the number of rows.
 */
const filters = [
  { stage: 1, text: 'STAGE_INCOMPLETE', mark: 'open' },
  { stage: 2, text: 'STAGE_IN_PROGRESS', mark: 'begun' },
  { stage: 4, text: 'STAGE_COMPLETE', mark: 'done' },
] as const;

/** The due-diligence requests for people who start them: all, or only their own. */
@Component({
  selector: 'app-disclaimer-disclaimer',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'DILIGENCE_REQUESTS' | translate }}</h1>
        <p>{{ 'DILIGENCE_EXAMPLES' | translate }}</p>
      </div>
      <a class="ant-btn" [appLink]="links.newRequest">{{ 'NEW_REQUEST' | translate }}</a>
      <a class="ant-btn ant-btn-primary" [appLink]="links.newdd">
        {{ 'NEW_DILIGENCE_REQUEST' | translate }}
      </a>
    </div>
    <app-diligence-list
      [page]="page"
      [rows]="rows()"
      [boxes]="boxes()"
      [commands]="commands"
      [tabs]="tabs"
      [(tab)]="tab"
      (opened)="DiligenceData($event)"
    />
    <app-workflow-links />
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
  imports: [DialogFrame, DiligenceList, PageLink, RequestDetails, TranslatePipe, WorkflowLinks],
})
export class InitiatorRequestListComponent extends BaseComponent {
  private readonly requests = inject(DueDiligenceRequests);

  protected readonly page = openPage('InitiatorModule', {
    component: 'InitiatorRequestListComponent',
  });
  protected readonly links = {
    newRequest: this._base._navigation.addressOf(['newreqpage']),
    newdd: this._base._navigation.addressOf(['initiator', 'newdd']),
  };
  /**
   * The key Manager is compared as text in the computed rows; any other key narrows the list to
   * the user's own requests.
   */
  protected readonly tabs = [
    { key: 'Manager', text: 'MANAGER_TAB' },
    { key: 'Own', text: 'OWN_REQUESTS_TAB' },
  ];
  protected readonly tab = signal('Manager');
  /**
   * Read once on creation; switching tabs filters this list again without asking the service.
   */
  private readonly all = this.requests.rows();
  protected readonly rows = computed(() =>
    this.tab() === 'Manager' ? this.all : this.all.filter(({ isOwn }) => isOwn),
  );
  /**
   * Counts follow the tab but not the ticked boxes: if two of ten requests in stage 1 are the
   * user's own, the box shows 10 under the first tab and 2 under the second.
   */
  protected readonly boxes = computed((): readonly StageBox[] =>
    filters.map((box) => ({
      ...box,
      count: this.rows().filter(({ stage }) => stage === box.stage).length,
    })),
  );
  /** The request whose details show in the dialog. */
  protected readonly viewDilig = signal<DueDiligenceRow | undefined>(undefined);
  /**
   * The two conditions exclude each other, so a row gets at most one command, and rows in neither
   * stage 1 nor stage 4 get none.
   */
  protected readonly commands: readonly RowCommand<DueDiligenceRow>[] = [
    {
      title: 'SHOW_REPLIES',
      icon: 'comment',
      isFor: ({ stage }) => stage === 1,
      act: (row) => this.redirectDraft(row),
    },
    {
      title: 'SHOW_COMPLETED',
      icon: 'eye',
      isFor: ({ stage }) => stage === 4,
      act: (row) => this.redirectDraft(row),
    },
  ];

  constructor() {
    super();
    const { _breadCrumbService: trail } = this._base;
    const icon = 'breadCrumb_initiator';
    // The text Manage Request is what users click to return here from the replies or the completed
    // request.
    trail.add('INITIATOR', '/Initiator', 'Manage Request', 'Initiator', icon, true, true);
  }

  /**
   * Sets the row for the dialog only. The service is not told, so the request it holds as opened
   * last stays the same.
   */
  protected DiligenceData(row: DueDiligenceRow): void {
    this.viewDilig.set(row);
  }

  /** Opens a request: for a draft its replies, for a completed one its page. */
  protected redirectDraft(row: DueDiligenceRow): Promise<unknown> {
    return this.page.run('redirectDraft', async () => {
      const { _navigation } = this._base;
      // A draft goes straight to the replies, without being recorded as the opened request.
      if (row.stage === 1) return _navigation.navigate(['initiator', 'xrqreply']);
      // Comes before the navigation, because OpenedRequest reads the opened row a single time, on
      // creation.
      await this.requests.open(row);
      return _navigation.navigate(['compliancemanager', 'compliancecompleted', '3']);
    });
  }
}
