import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { FileRule } from '#core/file-rule';
import { FileStore, type StoredFile } from '#core/file-store';
import { attachmentRule } from '#data/support/attachment-rule';
import { classroomTrainingModuleKeys, type NewTrainingRequest } from '#protocol/classroom/paths';

export const attachment: FileRule = { ...attachmentRule, moduleName: 'TMS' };

/** Requests for trainings that aren't offered. */
@Service()
export class RequestNewTrainingService extends BaseService {
  private readonly fileStore = inject(FileStore);

  /** Uploads the file of a request. That comes first, since the request has the file's path. */
  requestNewTrainingFileUpload(file: File | string): Promise<StoredFile> {
    return this.fileStore.store(file, attachment);
  }

  postRequestNewTrainingDetails(request: NewTrainingRequest): Observable<unknown> {
    return this.api.post(classroomTrainingModuleKeys.requestNewTraining, request);
  }
}
