/*
 * Posts the stored criteria for chosen users, and leaves heading, grid and export to
 * `app-path-report`. The criteria share a storage key with the organisation's report, and opening
 * the filter page clears it.
 */
import { Component, inject } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { LearningPathReportService } from './learning-path-report.service';
import { criteriaOrFilters } from './path-criteria';
import { PathReport } from './path-report';

/** The report on chosen users' progress in learning paths. */
@Component({
  selector: 'app-lpsummaryreport-list',
  template: `
    <app-path-report title="LEARNINGPATHSUMMARYREPORT" [back]="back" [page]="page" [rows]="rows" />
  `,
  imports: [PathReport],
})
export class LPSummaryReportComponent extends BaseComponent {
  private readonly reportService = inject(LearningPathReportService);

  protected readonly page = openPage('lpsummaryreport', { component: 'LPSummaryReportComponent' });
  protected readonly back = ['learningpathreport/filter', 'summaryreport'];
  private readonly criteria = criteriaOrFilters('LPREPORTPARAMS', this.back);
  /**
   * Without criteria the `&&` yields undefined, so nothing is requested and the rows keep their
   * empty default while the page goes back to the filters.
   */
  protected readonly rows = this.page.load(
    'getSummaryReport',
    () => this.criteria && this.reportService.getSummaryReport(this.criteria),
    [],
  );
}
