/*
 * Sends the requests for managing intervention groups: reading and saving groups, listing what can
 * be put into them, finding users and assigning both. Each method makes one request and keeps no
 * state, so a list that was loaded before a change has to be asked for again by the caller.
 * Replies are passed on as they come, null included, and failures are left to whoever subscribes.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { AdminAssessment } from '#protocol/assessments/paths';
import type { ObjectsToUser } from '#protocol/audiences/assignment';
import type { PersonFound } from '#protocol/audiences/user-search';
import type { TrainingBatchSearchRow } from '#protocol/classroom/batches';
import { AdminCourse, AdminLibrary } from '#protocol/course-admin/paths';
import type {
  GroupActionRequest,
  GroupInterventionRow,
  GroupMembershipRow,
  InterventionGroup,
  InterventionGroupRecord,
} from '#protocol/learning-path-admin/groups';
import type { AdminPathRow, PathSearch } from '#protocol/learning-path-admin/learning-paths';
import {
  AdminLearningPath,
  type FoundUsers,
  learningIntervention,
  type UserCriteria,
} from '#protocol/learning-path-admin/paths';
import { queryText } from '#protocol/query-text';
import type { AssessmentEntry, DocumentEntry } from '#protocol/reports/filter-lists';
import type { ReportSearchObject } from '#protocol/reports/paths';

/** A course that groups can hold. */
export interface OfferedCourse {
  /**
   * May be a number or a string, so bring both sides to one type before comparing ids with `===`.
   */
  readonly ref_Course_ID: number | string;
  readonly courseName: string;
  /**
   * Comes in several forms or not at all. A plain truth test misleads here, as the strings "0" and
   * "false" both count as true.
   */
  readonly isActive?: boolean | number | string;
}

/** By what batches of trainings are searched, in the order in which it is sent. */
const batchQuery = [
  'DomainID',
  'MasterIDs',
  'CategoryIDs',
  'TrainingIDs',
  'VenueIDs',
  'SearchBy',
  'TrainerCodeOrName',
  'TrainingType',
  'AssessIDs',
  'AssessSequence',
  'BatchID',
  'BatchStatus',
  'FrmDate',
  'ToDate',
  'IsMandatory',
  'TrainingBatchType',
] as const;

/** Groups of learning items, and the users that they are meant for. */
@Service()
export class LearningInterventionGroupService extends BaseService {
  getLiGroups(DomainID: number): Observable<InterventionGroup[] | null> {
    const path = AdminLearningPath.blended.getLearningInterventionGroup;
    return this.api.get(queryText(path, { DomainID }));
  }

  addLiGroup(group: InterventionGroupRecord): Observable<unknown> {
    return this.api.post(learningIntervention.addlearningInterventionGroup, group);
  }

  getAssessmentList(
    DomainID: number,
    Name: string,
    TopicIDs: string,
    Status: string,
    Sequence: string,
    StartDateTime: string,
    EndDateTime: string,
  ): Observable<AssessmentEntry[] | null> {
    // The parameter names double as the query's keys, so renaming one changes what the server
    // gets. Six strings follow one another in the signature, and the compiler won't notice if two
    // are swapped.
    const query = { DomainID, Name, TopicIDs, Status, Sequence, StartDateTime, EndDateTime };
    return this.api.get(queryText(AdminAssessment.getAssessmentList, query));
  }

  getCourseList(DomainID: number): Observable<OfferedCourse[] | null> {
    return this.api.get(queryText(AdminCourse.courseSearch, { DomainID }));
  }

  /**
   * Unlike the courses and documents, which are asked for by domain alone, paths are searched with
   * a posted object.
   */
  getLearningPathList(search: PathSearch): Observable<AdminPathRow[] | null> {
    return this.api.post(AdminLearningPath.getLearningPathList, search);
  }

  getDocumentList(DomainID: number): Observable<DocumentEntry[] | null> {
    return this.api.get(queryText(AdminLibrary.getDocument, { DomainID }));
  }

  /**
   * Takes many rows at once, wrapped in an object under `LearningIntervention`; a bare array
   * doesn't fit the type.
   */
  assignDessignmentLI(request: {
    readonly LearningIntervention: readonly GroupInterventionRow[];
  }): Observable<unknown> {
    return this.api.post(learningIntervention.assignDeaasignInterventions, request);
  }

  /** The members of a group; of all groups if the name is empty. */
  listOfLiGroup(
    DomainID: number,
    LearningInterventionGroup: string,
  ): Observable<GroupMembershipRow[] | null> {
    const query = { DomainID, LearningInterventionGroup };
    return this.api.get(queryText(learningIntervention.learningInterventionGroupList, query));
  }

  /**
   * The reply is a list whose rows may lack `response`, and it may be null, so check both before
   * reading a result.
   */
  actionLi(request: GroupActionRequest): Observable<{ readonly response?: string }[] | null> {
    return this.api.post(learningIntervention.learningInterventionActions, request);
  }

  assignLiToUsers(assignment: ObjectsToUser): Observable<unknown> {
    return this.api.post(learningIntervention.learningInterventionUserAssign, assignment);
  }

  getuserList(
    DomainID: number,
    SearchBy: string,
    SearchParam: string,
    MasterData: string,
    FromDate: string,
    ToDate: string,
    Flag: string,
  ): Observable<PersonFound[] | null> {
    const query = { DomainID, SearchBy, SearchParam, MasterData, FromDate, ToDate, Flag };
    return this.api.get(queryText(AdminLearningPath.getUserList, query));
  }

  usersManagement(search: ReportSearchObject | UserCriteria): Observable<FoundUsers | null> {
    return this.api.post(learningIntervention.usersList, search);
  }

  /** Finds batches by these values, in the order of `batchQuery`. Empty ones are sent, too. */
  getTmsList(...values: readonly (string | number)[]): Observable<TrainingBatchSearchRow[] | null> {
    // Values are matched by position: (5, '', 7) gives DomainID 5, MasterIDs '' and CategoryIDs 7,
    // and the other 13 names get ''. A 0 is kept, since `??` replaces only null and undefined.
    // Values beyond the sixteenth are dropped silently, and reordering `batchQuery` shifts the
    // meaning of every caller's arguments.
    const query = Object.fromEntries(batchQuery.map((name, i) => [name, values[i] ?? '']));
    return this.api.get(queryText(AdminAssessment.getbatchName, query));
  }
}
