/*
 * Shows the filters for courses and hands the chosen values to the page of results through its
 * address. The filter blocks fetch their fields with plan.load and report the choice to search,
 * which builds the criteria, encrypts them as JSON and navigates to modifycoursestatus. No courses
 * are requested here.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { kept } from '#core/kept';
import { openPage } from '#core/open-page';
import type { Answers } from '#data/reports/filter-answers';
import { filtersOfCourses, unseenOfCourses } from '#data/reports/course-filters';
import { FilterBlocks, type FilterChoice, type FilterPlan } from '#ui/report-frame/filter-blocks';
import { courseCriteria, narrowsCourses } from './course-criteria';

const [moduleCode, reportName] = ['ELEARN', 'COURSEINDIVIDUALREPORT'] as const;

/** The filters for courses that are to be activated, changed or deleted. */
@Component({
  selector: 'app-admin-elearnmodule',
  template: `
    <div class="page-head global_header">
      <div>
        <h1 class="adminglobal_page_header">{{ 'SEARCH_COURSES' | translate }}</h1>
        <p>{{ 'SEARCH_COURSES_ABOUT' | translate }}</p>
      </div>
    </div>
    <app-filter-blocks [page]="page" [plan]="plan" (asked)="search($event)" />
  `,
  imports: [FilterBlocks, TranslatePipe],
})
export class AdminCourseSearchComponent extends BaseComponent {
  protected readonly page = openPage('searchcourse');
  protected readonly plan: FilterPlan = {
    moduleCode,
    reportName,
    api: 'ElearnReports',
    unseen: unseenOfCourses,
    // Keeps just the learning filters that courseCriteria can put to use, so nobody fills in one
    // without effect. If filtersOfCourses gives nothing, that is passed on as it is instead of
    // being filtered.
    load: async (service, domainID) => {
      const lists = await service.asyncApi(domainID, moduleCode, reportName);
      const filters = filtersOfCourses(lists);
      return filters && { ...filters, learning: filters.learning.filter(narrowsCourses) };
    },
    learning: 'COURSE_FILTERS',
    kept: kept<Answers>('filters', new Map()),
    records: 'REPORT_RECORDS',
    ignored: 'NARROWS_NO_COURSES',
  };

  protected search({ learning }: FilterChoice): void {
    const criteria = JSON.stringify(courseCriteria(this.page.visitor.domainID, learning));
    // The result page decrypts and parses this same text, so both steps must match what it does in
    // reverse.
    const list = this._base._encryptedStorage.encrypt(criteria);
    void this._base._navigation.navigate(['modifycoursestatus', list]);
  }
}
