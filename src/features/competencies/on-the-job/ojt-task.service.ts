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

/** What somebody has to do on the job, and how far he is. */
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

  getAssignTask(formCode: string, domainID: number): Observable<AssignedTaskGroup[]> {
    const form = { UFA_Code: formCode, Domain_ID: domainID };
    return this.api.get(queryText(ojtmodule.AssignedTask, form));
  }

  /** "SUCCESS", in any case, when it was stored. */
  postTaskData(record: TaskChoice | TaskGroupSubmission): Observable<string> {
    return this.api.post(ojtmodule.submitTaskStatus, record);
  }
}

function ofUser(path: string, Ref_Domain_ID: number, Ref_User_ID: string): string {
  return queryText(path, { Ref_Domain_ID, Ref_User_ID });
}
