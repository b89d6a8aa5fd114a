import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';

/** Requests that import attendance. */
@Service()
export class AttendanceUploadService extends BaseService {
  /** Makes a workbook for these batches, and returns its address without "https:". */
  getAttendanceExcelTemplate(domainID: number, batchIDs: string): Observable<string | null> {
    const path = `${paths.getExcelTemplate}?DomainID=${domainID}`;
    return this.api.get(`${path}&TrainingBatchID=${batchIDs}`);
  }

  uploadAttendance(form: FormData): Observable<string | null> {
    return this.api.post(paths.attendanceUpload, form);
  }
}
