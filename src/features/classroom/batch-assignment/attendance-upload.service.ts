import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';

/** Attendance by spreadsheet. */
@Service()
export class AttendanceUploadService extends BaseService {
  /** The address of a workbook made for these batches, without its scheme. */
  getAttendanceExcelTemplate(domainID: number, batchIDs: string): Observable<string | null> {
    const path = `${paths.getExcelTemplate}?DomainID=${domainID}`;
    return this.api.get(`${path}&TrainingBatchID=${batchIDs}`);
  }

  uploadAttendance(form: FormData): Observable<string | null> {
    return this.api.post(paths.attendanceUpload, form);
  }
}
