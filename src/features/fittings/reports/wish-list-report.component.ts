/*
 * Joins the shared calculator report to the plan for wish lists, and loads the calculator codes
 * for the visitor's domain to fill its filter.
 */
import { Component, inject } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { BomAdminService } from '../admin/bom-admin.service';
import { CalculatorReport } from './calculator-report';
import { wishLists } from './report-plans';

/** The report on articles in wish lists. */
@Component({
  selector: 'app-wishlist-report',
  template: '<app-calculator-report [page]="page" [plan]="plan" [codes]="calculatorData" />',
  imports: [CalculatorReport],
})
export class WishListReportComponent extends BaseComponent {
  private readonly service = inject(BomAdminService);

  protected readonly page = openPage('WishListReportComponent');
  protected readonly plan = wishLists;
  /**
   * Must stay below `page` and `service`, which have to exist when this initializer runs. The
   * codes are loaded through the page.
   */
  protected readonly calculatorData = this.page.load(
    'getCalCodeList',
    () => this.service.getCalCodeList(this.page.visitor.domainID),
    [],
  );
}
