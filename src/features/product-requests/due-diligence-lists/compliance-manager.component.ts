/*
 * Lists the completed requests and leads from a row to the page with its details. The chosen row
 * travels through the shared DueDiligenceRequests service, not through the address.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { DueDiligenceRequests } from '../due-diligence/due-diligence-requests';
import type { DueDiligenceRow } from '../due-diligence/due-diligence-row';
import { DiligenceList } from './diligence-list';

/** The list of completed due-diligence requests, for managers of compliance. */
@Component({
  selector: 'app-compliance-manager',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'COMPLETED_REQUESTS' | translate }}</h1>
        <p>{{ 'DILIGENCE_EXAMPLES' | translate }}</p>
      </div>
    </div>
    <app-diligence-list [page]="page" [rows]="rows" (opened)="open($event)" />
  `,
  imports: [DiligenceList, TranslatePipe],
})
export class ComplianceManagerComponent extends BaseComponent {
  private readonly requests = inject(DueDiligenceRequests);

  protected readonly page = openPage('compliancemanagerModule', {
    component: 'ComplianceManagerComponent',
  });
  /**
   * Stage 4 is the one that the initiator's list labels as complete. The filter runs once, on
   * creation.
   */
  protected readonly rows = this.requests.rows().filter(({ stage }) => stage === 4);

  constructor() {
    super();
    // Empties the trail, so entries from pages visited before do not stay above this list.
    this._base._breadCrumbService.clearAll();
  }

  protected open(row: DueDiligenceRow): Promise<unknown> {
    return this.page.run('open', async () => {
      // Must finish before the navigation, because the next page reads the opened request just
      // once, when it is created.
      await this.requests.open(row);
      return this._base._navigation.navigate(['compliancemanager', 'compliancecompleted']);
    });
  }
}
