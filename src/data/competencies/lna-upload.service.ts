import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { LNA } from '#protocol/competencies/paths';
import { queryText } from '#protocol/query-text';
import { LnaService } from './lna.service';

/** Imports sheets with trainings that were held already. */
@Service()
export class LnaUploadService extends LnaService {
  override postXlsxData<Reply>(body: unknown): Observable<Reply> {
    return this.api.post(LNA.BatchExcel, body);
  }

  bulkExcelFileUpload(Ref_Domain_ID: number, file: FormData): Observable<unknown> {
    return this.api.post(queryText(LNA.UploadHistoricalData, { Ref_Domain_ID }), file);
  }
}
