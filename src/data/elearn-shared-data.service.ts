/*
 * Posts what happens in a course to the server: SCORM values, status changes and mails about
 * failures. Each method passes its argument on unchanged as the body and returns the reply as it
 * comes, so errors are left to whoever subscribes.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { elearn } from '#protocol/courses';
import { type ErrorLogMail, generic } from '#protocol/event-log';
import type { CourseStatusUpdate, ScormParameterValue, ScormUserKeyValues } from '#protocol/scorm';

/** What learners do with courses, as the server hears of it. */
@Service()
export class ElearnSharedDataService extends BaseService {
  sendUserKeyValues(record: ScormUserKeyValues): Observable<unknown> {
    return this._baseServiceHelper._apiService.post(elearn.UserKeyValues, record);
  }

  LMSSetPendingValue(value: ScormParameterValue): Observable<unknown> {
    return this._baseServiceHelper._apiService.post(elearn.setSCORMParam, value);
  }

  postStatus(status: CourseStatusUpdate): Observable<unknown> {
    return this._baseServiceHelper._apiService.post(elearn.postStatus, status);
  }

  /**
   * Takes the kind of mail that progressReport builds, with its message already put together as
   * HTML.
   */
  sendErrorLogAsEmail(mail: ErrorLogMail): Observable<unknown> {
    return this._baseServiceHelper._apiService.post(generic.sendExceptionAsEmail, mail);
  }
}
