import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { FormSender } from '#core/form-sender';
import { BatchAssignmentService } from '#data/classroom/batch-assignment.service';
import type { UserCheckRow } from '#protocol/classroom/paths';
import type { OjtTaskGroupAssignment } from '#protocol/competencies/on-the-job';
import { ojt } from '#protocol/competencies/paths';
import { queryText } from '#protocol/query-text';
import type { OjtFormEntry } from '#protocol/reports/filter-lists';

/** Requests for forms for learning at work, and their assignment. */
@Service()
export class OjtFormService extends BaseService {
  private readonly batches = inject(BatchAssignmentService);
  private readonly sender = inject(FormSender);

  getfromname(DomainID: number): Observable<OjtFormEntry[] | null> {
    return this.api.get(queryText(ojt.FormName, { DomainID }));
  }

  /** Makes a spreadsheet for assignments, and returns its address without "https:". */
  DownloadAaaignmentExcel(DomainID: number, FormCode: string): Observable<string | null> {
    return this.api.get(queryText(ojt.DownloadAaaignmentExcel, { DomainID, FormCode }));
  }

  /**
   * Imports forms. `forms` is a record as JSON text, which the page has made itself because of its
   * size.
   */
  importForms(forms: string, progress: (share: number) => void): Observable<string | null> {
    const form = new FormData();
    form.append('OJTForms', forms);
    return this.sender.post(ojt.Forms, form, progress);
  }

  importTaskgroup(
    taskGroups: readonly OjtTaskGroupAssignment[],
  ): Observable<{ readonly Response?: string }[] | null> {
    const form = new FormData();
    form.append('TaskGroupsToUser', JSON.stringify({ taskGroups }));
    return this.api.post(ojt.OJTTaskGroups, form);
  }

  validateUsers(
    domainID: number,
    batchID: string,
    form: FormData,
  ): Observable<UserCheckRow[] | null> {
    return this.batches.validateUsers(domainID, batchID, form);
  }
}
