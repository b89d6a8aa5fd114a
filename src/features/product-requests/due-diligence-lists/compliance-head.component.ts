/*
 * Lists the due-diligence requests and shows the details of a chosen one in a dialog on the same
 * page. A row opened in the list goes into the shown signal, which makes the dialog appear;
 * closing it sets the signal back to undefined. List and dialog both get a step count of 5 in
 * place of their default of 7, so the two must be changed together to agree.
 */
import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { DueDiligenceRequests } from '../due-diligence/due-diligence-requests';
import type { DueDiligenceRow } from '../due-diligence/due-diligence-row';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { PageLink } from '#ui/page-link';
import { DiligenceList } from './diligence-list';
import { RequestDetails } from './request-details';

/** The list of all due-diligence requests, for heads of compliance. */
@Component({
  selector: 'app-disclaimer-disclaimer',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'DILIGENCE_REQUESTS' | translate }}</h1>
        <p>{{ 'DILIGENCE_EXAMPLES' | translate }}</p>
      </div>
      <a class="ant-btn ant-btn-primary" [appLink]="newdd">
        {{ 'NEW_DILIGENCE_REQUEST' | translate }}
      </a>
    </div>
    <app-diligence-list [page]="page" [rows]="rows" [stepCount]="5" (opened)="shown.set($event)" />
    @if (shown(); as row) {
      <app-dialog-frame
        title="REQUEST_NAMED"
        [params]="{ DeligenceNo: row.DeligenceNo }"
        (closed)="shown.set(undefined)"
      >
        <app-request-details [row]="row" [stepCount]="5" />
      </app-dialog-frame>
    }
  `,
  imports: [DialogFrame, DiligenceList, PageLink, RequestDetails, TranslatePipe],
})
export class ComplianceHeadComponent extends BaseComponent {
  protected readonly page = openPage('complianceheadModule', {
    component: 'ComplianceHeadComponent',
  });
  /**
   * Taken once on creation, with no filter by stage or owner.
   */
  protected readonly rows = inject(DueDiligenceRequests).rows();
  protected readonly newdd = this._base._navigation.addressOf(['compliancehead', 'newdd']);
  protected readonly shown = signal<DueDiligenceRow | undefined>(undefined);

  constructor() {
    super();
    // The spelling is part of the address /manageduediligence/ComplianceHanager, which the spec
    // opens to reach this page, so correcting it here alone would break the trail's link.
    const name = 'ComplianceHanager';
    const icon = 'breadCrumb_compliancehead';
    const address = `/manageduediligence/${name}`;
    const { _breadCrumbService: trail } = this._base;
    trail.add(name, address, name, 'manageduediligence', icon, true, true);
  }
}
