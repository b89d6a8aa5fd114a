/*
 * Loads the organisation's report with the criteria that the filter page stored, and hands the
 * page, the rows and the way back to `app-path-report`, which does the display and the export.
 */
import { Component, inject } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { LearningPathReportService } from './learning-path-report.service';
import { criteriaOrFilters } from './path-criteria';
import { PathReport } from './path-report';

/** The report on the whole organisation's progress in learning paths. */
@Component({
  selector: 'app-lporgreport-list',
  template: `
    <app-path-report title="LEARNINGPATHORGREPORT" [back]="back" [page]="page" [rows]="rows" />
  `,
  imports: [PathReport],
})
export class LPOrgReportComponent extends BaseComponent {
  private readonly reportService = inject(LearningPathReportService);

  protected readonly page = openPage('lporgreport', { component: 'LPOrgReportComponent' });
  protected readonly back = ['learningpathreport/filter', 'orgreport'];
  /**
   * Must stay below `back`, which it reads at once, and in a field initialiser, since the helper
   * calls `inject`. The loader below then uses the result.
   */
  private readonly criteria = criteriaOrFilters('LPREPORTPARAMS', this.back);
  protected readonly rows = this.page.load(
    'getOrgReport',
    () => this.criteria && this.reportService.getOrgReport(this.criteria),
    [],
  );
}
