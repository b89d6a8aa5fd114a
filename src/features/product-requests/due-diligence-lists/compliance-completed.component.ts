import { Component } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { OpenedRequest } from './opened-request';

/** A completed request, to read. */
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
    // The way back to the initiator's list, for whoever comes from there.
    this._base._breadCrumbService.addBelow('COMPLETED_REQUEST');
  }
}
