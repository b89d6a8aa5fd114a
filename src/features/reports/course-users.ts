/*
 * Shows a translated page head above a user list that is fixed to the individual course report.
 * The title and the filter offers come from the route, so several routes can share this component,
 * while the API, module and report names stand in the template.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { openPage } from '#core/open-page';
import { unseenOfCourses } from '#data/reports/course-filters';
import type { FilterOffer } from '#ui/save-filter/saved-filters';
import { UserReportComponent } from '#ui/user-report/user-report.component';

/** The users whom a report on courses will have, as a list before it is made. */
@Component({
  selector: 'app-course-users',
  template: `
    <div class="page-head global_header">
      <div>
        <h1 class="adminglobal_page_header">{{ data.title | translate }}</h1>
        <p>{{ 'REPORT_USERS_ONLY' | translate }}</p>
      </div>
    </div>
    <app-user-report
      apiName="ElearnReports"
      ModuleCode="ELEARN"
      ReportName="COURSEINDIVIDUALREPORT"
      [deleteColumn]="unseen"
      [offers]="data.offers"
      [userreportbtn]="true"
    />
  `,
  imports: [TranslatePipe, UserReportComponent],
})
export class CourseUsers {
  /**
   * The cast checks nothing at run time, so a route to this component must supply both members.
   * The snapshot is read once, on creation.
   */
  protected readonly data = inject(ActivatedRoute).snapshot.data as {
    readonly title: string;
    readonly offers: readonly FilterOffer[];
  };
  protected readonly page = openPage('report');
  protected readonly unseen = unseenOfCourses;
}
