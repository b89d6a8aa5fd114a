/*
 * Shows the details of the request last passed to DueDiligenceRequests.open(), or a notice if
 * there is none. The row also supplies the parameters for the translated heading, such as its
 * number.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NavigationService } from '#core/navigation.service';
import { DueDiligenceRequests } from '../due-diligence/due-diligence-requests';
import { EmptyState } from '#ui/empty-state/empty-state';
import { PageLink } from '#ui/page-link';
import { RequestDetails } from './request-details';

/** Shows the completed request that was opened last. */
@Component({
  selector: 'app-opened-request',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ (row ? 'REQUEST_NAMED' : 'COMPLETED_REQUEST') | translate: row }}</h1>
      </div>
      <a class="ant-btn" [appLink]="list">{{ 'COMPLETED_REQUESTS' | translate }}</a>
    </div>
    @if (row) {
      <app-request-details [row]="row" />
    } @else {
      <app-empty-state title="NO_REQUEST_OPENED" text="NO_REQUEST_OPENED_TEXT" />
    }
  `,
  imports: [EmptyState, PageLink, RequestDetails, TranslatePipe],
})
export class OpenedRequest {
  /**
   * Read once, so a caller must open the request before navigating here; one opened later would
   * not appear until the component is created anew.
   */
  protected readonly row = inject(DueDiligenceRequests).opened();
  protected readonly list = inject(NavigationService).addressOf(['compliancemanager']);
}
