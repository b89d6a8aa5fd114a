/*
 * Sends the requests behind the learner's forms: the list of forms, two sets of counts, the task
 * groups of one form, and the saving of answers. Replies are passed on as they come, so callers
 * must check whether a save was accepted.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type {
  AssignedFormRow,
  AssignedTaskGroup,
  CountRow,
  TaskChoice,
  TaskGroupSubmission,
} from '#protocol/competencies/on-the-job';
import { ojtmodule } from '#protocol/competencies/paths';
import { queryText } from '#protocol/query-text';

/** Requests for the learner's tasks at work. */
@Service()
export class OjtTaskService extends BaseService {
  getAssignedForm(domainID: number, userID: string): Observable<AssignedFormRow[]> {
    return this.api.get(ofUser(ojtmodule.assignedForms, domainID, userID));
  }

  getPendingTask(domainID: number, userID: string): Observable<CountRow[]> {
    return this.api.get(ofUser(ojtmodule.pendingTaskGraph, domainID, userID));
  }

  getCompletedForm(domainID: number, userID: string): Observable<CountRow[]> {
    return this.api.get(ofUser(ojtmodule.completedFormsGraph, domainID, userID));
  }

  /**
   * Asks by the code of the assigned form and the domain, without a user, unlike the three
   * requests for lists and counts.
   */
  getAssignTask(formCode: string, domainID: number): Observable<AssignedTaskGroup[]> {
    const form = { UFA_Code: formCode, Domain_ID: domainID };
    return this.api.get(queryText(ojtmodule.AssignedTask, form));
  }

  /**
   * Saves a choice, or submits a task group. The reply is "SUCCESS", in any case, if it was stored.
   */
  postTaskData(record: TaskChoice | TaskGroupSubmission): Observable<string> {
    // Choices and submissions share this address. Is_Submit tells them apart: the form's page
    // sends false with a choice and true with a group's rating and comment.
    return this.api.post(ojtmodule.submitTaskStatus, record);
  }
}

function ofUser(path: string, Ref_Domain_ID: number, Ref_User_ID: string): string {
  return queryText(path, { Ref_Domain_ID, Ref_User_ID });
}
