/*
 * Shows the start page of compliance, which passes a fixed list of pages to the links component
 * and enters itself in the compliance trail when it is created.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { ComplianceLinks } from './compliance-links';
import { enterComplianceTrail } from './compliance-trail';

/** A page with links to all pages of compliance. */
@Component({
  selector: 'app-cmworkplace',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'COMPLIANCE_WORKPLACE' | translate }}</h1>
      </div>
    </div>
    <app-compliance-links [pages]="pages" />
  `,
  imports: [ComplianceLinks, TranslatePipe],
})
export class CmworkplaceComponent extends BaseComponent {
  protected readonly page = openPage('CmworkplaceModule', { component: 'CmworkplaceComponent' });
  /**
   * `as const` keeps the exact names in the type; without it the list would widen to plain
   * strings.
   */
  protected readonly pages = [
    'brenholtcmsdashboard',
    'implementationcontrol',
    'effectcontrol',
    'worldmap',
  ] as const;

  constructor() {
    super();
    // The trail has this page as its single step, whereas the action plan puts the page above it
    // first.
    enterComplianceTrail(['COMPLIANCE_WORKPLACE', '/cmworkplace']);
  }
}
