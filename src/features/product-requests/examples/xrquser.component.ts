import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { monthFirst } from '#protocol/dates';
import { type GridColumn, rowsAtHand } from '#ui/admin-grid/grid-rows';
import { PageLink } from '#ui/page-link';
import { XrqRoleSwitchComponent } from '../role/xrq-role-switch.component';
import { StageList } from '../stage-list/stage-list';
import { WorkflowLinks } from '../workflow-links';
import type { SampleRequest } from './sample-requests';
import { XrqRequestDataService } from './xrq-request-data.service';

/** What a list of requests with their stages looks like; an example. */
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
      [boxes]="boxes"
      [stageOf]="stageOf"
      [tabs]="tabs"
      [(tab)]="tab"
    />
    <app-workflow-links />
  `,
  imports: [PageLink, StageList, TranslatePipe, WorkflowLinks, XrqRoleSwitchComponent],
})
export class XrquserComponent extends BaseComponent {
  private readonly samples = inject(XrqRequestDataService);
  /** The page stands in two places, and opens requests below itself. */
  private readonly own = inject(ActivatedRoute).snapshot.url.map(({ path }) => path);

  protected readonly page = openPage('xrquser');
  protected readonly rows = rowsAtHand(signal(this.samples.getRequestData('XRQ', '')));
  protected readonly boxes = this.samples.getFilters('XRQ', '');
  protected readonly tabs = [
    { key: 'Manager', text: 'MANAGER_TAB' },
    { key: 'Own', text: 'OWN_REQUESTS_TAB' },
  ];
  protected readonly tab = signal('Manager');
  protected readonly newRequest = this._base._navigation.addressOf(['newreqpage']);
  protected readonly columns: readonly GridColumn<SampleRequest>[] = [
    {
      field: 'DeligenceNo',
      title: 'REQUEST_NUMBER',
      opens: ({ stage }) => [...this.own, 'xrqreviewpage', String(stage)],
    },
    { field: 'productname', title: 'ENQUIRY_PRODUCT' },
    { field: 'thirdPartyName', title: 'THIRD_PARTY', isSpare: true },
    { field: 'InitiatorName', title: 'ENQUIRY_BY', isSpare: true },
    { field: 'date', title: 'ENQUIRY_SINCE', value: ({ date }) => monthFirst(date) },
    { field: 'completeDateTime', title: 'LAST_STEP', isSpare: true, value: lastStep },
    { field: 'status', title: 'STATUS' },
  ];
  protected readonly stageOf = ({ stage }: SampleRequest) => stage;
}

/** When the request last went on. */
function lastStep({ completeDateTime }: SampleRequest): Date | undefined {
  const last = completeDateTime.findLast(({ date }) => date !== '-');
  return last && monthFirst(last.date);
}
