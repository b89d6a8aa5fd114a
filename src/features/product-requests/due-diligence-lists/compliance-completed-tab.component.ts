/*
 * Shows the request opened last through app-opened-request, and adds its own entry to the
 * breadcrumb trail on creation.
 */
import { Component } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { OpenedRequest } from './opened-request';

/** The completed request under an older address, to which old breadcrumb trails lead. */
@Component({
  selector: 'app-compliance-completedtab',
  template: '<app-opened-request />',
  imports: [OpenedRequest],
})
export class ComplianceCompletedTabComponent extends BaseComponent {
  protected readonly page = openPage('compliancemanagerModule', {
    component: 'ComplianceCompletedTabComponent',
  });

  constructor() {
    super();
    // Serves as both the trail's key and the end of its address,
    // /manageduediligence/ComplianceManager, which the spec expects to lead to this page.
    const name = 'ComplianceManager';
    const icon = 'breadCrumb_compliancemanager';
    const address = `/manageduediligence/${name}`;
    const { _breadCrumbService: trail } = this._base;
    trail.add(name, address, 'Compliance Manager', 'manageduediligence', icon, true, true);
  }
}
