import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { scan } from 'rxjs';
import { openPage } from '#core/open-page';
import { EmptyState } from '#ui/empty-state/empty-state';
import { ReportFrame } from '#ui/report-frame/report-frame';
import type { ReportPlan } from '#ui/report-frame/report-plan';

/** The report that belongs to an address. */
export interface ReportRoute {
  /** `null` if there is no report of that name; undefined if the name makes no difference. */
  readonly report: ReportPlan | null | undefined;
  /** The report that shows if the name makes no difference. */
  readonly first?: ReportPlan;
}

/** The page of a report, which its route describes. */
@Component({
  selector: 'app-report-page',
  template: `
    @if (report(); as plan) {
      <app-report-frame [page]="page" [report]="plan" />
    } @else {
      <app-empty-state title="NO_SUCH_REPORT" text="NO_SUCH_REPORT_TEXT" />
    }
  `,
  imports: [EmptyState, ReportFrame],
})
export class ReportPage {
  protected readonly page = openPage('report');
  protected readonly report = toSignal(
    inject(ActivatedRoute).data.pipe(
      scan((before: ReportPlan | null | undefined, data) => {
        const { first, report } = data as ReportRoute;
        return report === undefined ? (before ?? first) : report;
      }, undefined),
    ),
    { requireSync: true },
  );
}
