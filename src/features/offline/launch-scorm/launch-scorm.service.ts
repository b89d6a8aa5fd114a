/*
 * Carries SCORM calls to the server. The reply to lmsinitialize holds the communication id, which
 * the other two methods need to say which attempt a value belongs to.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { ScormInitializeReply, ScormParameterValue } from '#protocol/course-run/scorm';
import { elearn } from '#protocol/courses/paths';
import { queryText } from '#protocol/query-text';

type Id = string | number;

/** Requests of the app's own course page while a course runs online. */
@Service()
export class LaunchSCORMService extends BaseService {
  lmsinitialize(
    studentId: Id,
    courseId: Id,
    domainID: Id,
  ): Observable<readonly ScormInitializeReply[]> {
    return this.api.post(elearn.getCommunicationID, { studentId, domainID, courseId });
  }

  /**
   * Uses the same path as lmssetvalue. A GET with the parameters in the query reads a value, and a
   * POST with a body sets it.
   */
  lmsgetvalue(DomainID: Id, CommunicationID: Id, Parameter: string): Observable<unknown> {
    return this.api.get(queryText(elearn.setSCORMParam, { DomainID, CommunicationID, Parameter }));
  }

  lmssetvalue(
    domainid: number,
    communicationid: number,
    parameter: string,
    value: string,
  ): Observable<readonly { readonly ErrorCode?: Id }[] | null> {
    // The body has an interaction id as well, which stays empty for plain values.
    const body: ScormParameterValue = {
      ...{ domainid, communicationid, parameter, value },
      interactionid: '',
    };
    return this.api.post(elearn.setSCORMParam, body);
  }
}
