/*
 * Joins the shared calculator report to the plan for access by users. It passes no calculator
 * codes, so the report is narrowed by platforms and needs no request for codes here.
 */
import { Component } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { CalculatorReport } from './calculator-report';
import { userAccess } from './report-plans';

/** The report on calculators that users have opened. */
@Component({
  selector: 'app-useraccess-report',
  template: '<app-calculator-report [page]="page" [plan]="plan" />',
  imports: [CalculatorReport],
})
export class UserAccessReportComponent extends BaseComponent {
  protected readonly page = openPage('UserAccessReportComponent');
  protected readonly plan = userAccess;
}
