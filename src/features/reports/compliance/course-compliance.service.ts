/*
 * The compliance report is fetched by a single GET request, with the domain, the course code and
 * the choice in the query string. The reply can be null, so a caller has to allow for that before
 * using it as a list.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { ReportRow } from '#data/reports/report-filter-util';
import { AdminCourse } from '#protocol/course-admin/paths';
import { queryText } from '#protocol/query-text';

/** Requests for the report on mandatory courses. */
@Service()
export class CourseComplianceService extends BaseService {
  getCoursecompliancereport(
    DomainID: number,
    ModuleCode: string,
    OnlyMandatory: 'YES' | 'NO',
  ): Observable<ReportRow[] | null> {
    const query = { DomainID, ModuleCode, OnlyMandatory };
    return this.api.get(queryText(AdminCourse.getCoursecompliancereport, query));
  }
}
