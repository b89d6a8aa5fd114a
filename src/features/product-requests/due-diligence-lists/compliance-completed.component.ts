import { Component } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { OpenedRequest } from './opened-request';

/** The page of a completed due-diligence request. */
@Component({
  selector: 'app-compliance-completed',
  template: '<app-opened-request />',
  imports: [OpenedRequest],
})
export class ComplianceCompletedComponent extends BaseComponent {
  protected readonly page = openPage('compliancemanagerModule', {
    component: 'ComplianceCompletedComponent',
  });

  constructor() {
    super();
    // The trail keeps the initiator's list if the user comes from there.
    this._base._breadCrumbService.addBelow('COMPLETED_REQUEST');
  }
}
