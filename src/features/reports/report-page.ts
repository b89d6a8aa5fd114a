import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { map } from 'rxjs';
import { openPage } from '#core/open-page';
import { ReportFrame } from '#ui/report-frame/report-frame';
import type { ReportPlan } from '#ui/report-frame/report-plan';

/** The page of a report that its route describes. */
@Component({
  selector: 'app-report-page',
  template: '<app-report-frame [page]="page" [report]="report()" />',
  imports: [ReportFrame],
})
export class ReportPage {
  protected readonly page = openPage('report');
  protected readonly report = toSignal(
    inject(ActivatedRoute).data.pipe(map((data) => data['report'] as ReportPlan)),
    { requireSync: true },
  );
}
