/*
 * This page turns a choice of users into a queued report that is mailed. `PeopleQuery` emits the
 * choice through `asked`, `viewReport` builds a request from it with the other fields fixed, and
 * `queueReport` gets that request together with the page visit.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { ReportService } from '#data/reports/report.service';
import type { ReportSearchObject } from '#protocol/reports/paths';
import { PeopleQuery } from './people-query';

/** Fields of the request that this page always leaves empty. */
const unused = {
  TopicIDs: '',
  LearningInterventionGroupIDs: '',
  Level: '',
  Catalogue: '',
  Mandatory: '',
  ModuleStatus: '',
  LanguageIDs: '',
  AssignedDate: '',
  CompletionDate: '',
  StartDate: '',
  DueDate: '',
  ExpiryDate: '',
  AccessDate: '',
  OverdueCountFrom: '',
  OverdueCountTo: '',
  UserCompletionStatus: '',
};

/** The page that mails a report on everything that chosen users have to learn. */
@Component({
  selector: 'app-liusersreport',
  template: `
    <div class="page-head global_header">
      <div>
        <h1 class="adminglobal_page_header">{{ 'LI_USERS_REPORT' | translate }}</h1>
        <p>{{ 'LI_USERS_REPORT_ABOUT' | translate }}</p>
      </div>
    </div>
    <app-people-query
      moduleCode="LEARNINGINTERVENTION"
      reportName="LEARNINGINTERVENTIONREPORT"
      [page]="page"
      (asked)="viewReport($event)"
    >
      <span>{{ 'REPORT_GIVES_mail' | translate }}</span>
    </app-people-query>
  `,
  imports: [PeopleQuery, TranslatePipe],
})
export class LIUsersReportComponent extends BaseComponent {
  private readonly reportService = inject(ReportService);

  protected readonly page = openPage('learninginterventions', { component: 'LIuserAssignment' });

  protected async viewReport(users: ReportSearchObject): Promise<void> {
    // `MasterDataIDs` is passed on here, so ticked values in the user masters are part of the
    // request.
    const { DomainID, MasterDataIDs, SearchBy, SearchValue } = users;
    // `unused` is spread last and would replace a field of the same name above it. A field that
    // this page starts to fill therefore has to be taken out of `unused`.
    const request = this.reportService.liUsersReport({
      DomainID,
      SearchBy,
      SearchValue,
      UserFieldCode: '',
      UserFieldValue: '',
      MasterDataIDs,
      AudienceIDs: '',
      ReportName: '',
      ReportType: 'NORMAL',
      ...unused,
    });
    // `PeopleQuery` holds the same visit, and its button is disabled while that visit is busy.
    await this.reportService.queueReport(this.page, request, 'getuserList');
  }
}
