import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type {
  AssessmentAssignmentReply,
  AssessmentSearchRow,
} from '#protocol/assessments/assignment';
import { AdminAssessment } from '#protocol/assessments/paths';
import { classroomTrainingModuleKeys } from '#protocol/classroom/paths';
import type { AdminTopicNode } from '#protocol/course-admin/courses';
import { queryText } from '#protocol/query-text';

type Id = number | string;

/** Finds assessments, and gives them to users. */
@Service()
export class AssignAssessmentService extends BaseService {
  getSetTopicList(domainID: Id): Observable<readonly AdminTopicNode[] | null> {
    return this.api.post(classroomTrainingModuleKeys.topicListDetails, { domainID });
  }

  getAssessmentList(
    DomainID: Id,
    Name: string,
    topicIDs: readonly string[],
    Status: 'Active' | 'All',
    Sequence: string,
    StartDateTime: string,
    EndDateTime: string,
  ): Observable<AssessmentSearchRow[]> {
    const dates = { StartDateTime, EndDateTime };
    const query = { DomainID, Name, TopicIDs: topicIDs.join(), Status, Sequence, ...dates };
    return this.api.get(queryText(AdminAssessment.getAssessmentList, query));
  }

  assignAssessToUser(form: FormData): Observable<readonly AssessmentAssignmentReply[] | null> {
    return this.api.post(AdminAssessment.assignAssessment, form);
  }
}
