import { Component, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ReportSearchObject } from '#protocol/reports/paths';
import { UserReportComponent } from '#ui/user-report/user-report.component';

/** The filters for a list of users or companies, which loads only after a search. */
@Component({
  selector: 'app-person-search',
  template: `
    <div class="search-fields">
      <p>{{ 'NARROW_SEARCH' | translate }}</p>
      <app-user-report
        #filter
        [ModuleCode]="moduleCode()"
        [ReportName]="reportName()"
        (entered)="search.click()"
        (onSubmit)="wanted.set($event.UserDeatils)"
        (onViewReport)="searched.emit({ ...wanted()! })"
      />
      <button
        #search
        class="ant-btn"
        type="button"
        [disabled]="!wanted() || isBusy()"
        (click)="filter.viewReport()"
      >
        {{ 'SEARCH' | translate }}
      </button>
    </div>
  `,
  imports: [TranslatePipe, UserReportComponent],
})
export class PersonSearch {
  readonly moduleCode = input.required<string>();
  readonly reportName = input.required<string>();
  readonly isBusy = input(false);
  /** Called for each search. A new object loads the list again, even with the same filters. */
  readonly searched = output<ReportSearchObject>();

  protected readonly wanted = signal<ReportSearchObject | undefined>(undefined);
}
