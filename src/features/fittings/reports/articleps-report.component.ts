/*
 * Joins the shared calculator report to the plan for ordered articles. The calculator codes for
 * the visitor's domain go along as well, so the filter can offer calculators.
 */
import { Component, inject } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { BomAdminService } from '../admin/bom-admin.service';
import { CalculatorReport } from './calculator-report';
import { articlesInShop } from './report-plans';

/** The report on articles that users have ordered at the shop. */
@Component({
  selector: 'app-articleps-report',
  template: '<app-calculator-report [page]="page" [plan]="plan" [codes]="calculatorData" />',
  imports: [CalculatorReport],
})
export class ArticlepsReportComponent extends BaseComponent {
  private readonly service = inject(BomAdminService);

  protected readonly page = openPage('ArticlepsReportComponent');
  protected readonly plan = articlesInShop;
  /**
   * Must stay below `page` and `service`: fields are initialized from top to bottom, and this one
   * calls `page.load` at once.
   */
  protected readonly calculatorData = this.page.load(
    'getCalCodeList',
    () => this.service.getCalCodeList(this.page.visitor.domainID),
    [],
  );
}
