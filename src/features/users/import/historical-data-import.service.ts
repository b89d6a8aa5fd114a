/*
 * Posts the file as form data to the import path, with the domain and the kind of history in the
 * query. The answer may be null or lack its Value, and callers must handle both.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import { historicalDataImport } from '#protocol/users/paths';
import type { HistoryType } from '#protocol/users/user-import';

/** Requests that import learning history. */
@Service()
export class HistoricalDataImportService extends BaseService {
  uploadUserCourseHistoricalData(
    DomainID: number,
    ModuleType: HistoryType,
    file: FormData,
  ): Observable<{ readonly Value?: string } | null> {
    const path = historicalDataImport.uploadUserCourseHistoricalData;
    return this.api.post(queryText(path, { DomainID, ModuleType }), file);
  }
}
