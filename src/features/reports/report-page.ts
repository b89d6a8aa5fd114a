import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { scan } from 'rxjs';
import { openPage } from '#core/open-page';
import { EmptyState } from '#ui/empty-state/empty-state';
import { ReportFrame } from '#ui/report-frame/report-frame';
import type { ReportPlan } from '#ui/report-frame/report-plan';

/** What a route knows of its report. */
export interface ReportRoute {
  /** `null` when there is none of that name, undefined when another name changes nothing. */
  readonly report: ReportPlan | null | undefined;
  /** What the page begins with then. */
  readonly first?: ReportPlan;
}

/** The page of a report that its route describes. */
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
