/*
 * Shows how many compliance tasks of a subsidiary are open and closed, and links to the other
 * compliance pages. The context is read from the session first; if it lacks nothing, the counts
 * are loaded with its subsidiary, level and user.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { BrenholtCmsService } from './brenholt-cms.service';
import { readComplianceContext } from './compliance-context';
import { ComplianceLinks } from './compliance-links';
import { enterComplianceTrail } from './compliance-trail';
import { LackingMasters } from './lacking-masters';
import { RequestMap } from './request-map';

/** The dashboard of compliance: open tasks of the user's subsidiary, and links to the pages. */
@Component({
  selector: 'app-dashboard',
  templateUrl: './dashboard.component.html',
  styleUrl: './dashboard.component.css',
  imports: [ComplianceLinks, LackingMasters, LoadFailed, RequestMap, TranslatePipe],
})
export class DashboardComponent extends BaseComponent {
  private readonly cms = inject(BrenholtCmsService);

  protected readonly page = openPage('DashboardModule', { component: 'DashboardComponent' });
  protected readonly context = readComplianceContext(this._base._appSessionObject);
  /**
   * Returning undefined means that no request is sent, and the value stays null. The fields `page`
   * and `context` must stay above this one, since initialisers run from top to bottom and this one
   * uses `page` at once.
   */
  protected readonly counts = this.page.load(
    'GetICTaskCount',
    () => {
      const { lacks, levelID, subsidiary, userID } = this.context;
      return lacks.length ? undefined : this.cms.GetICTaskCount(subsidiary, levelID, userID);
    },
    null,
  );
  protected readonly shown = [
    { field: 'Open_Task', title: 'OPEN_TASKS' },
    { field: 'Close_Task', title: 'CLOSED_TASKS' },
  ] as const;

  constructor() {
    super();
    enterComplianceTrail();
  }
}
