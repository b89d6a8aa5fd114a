/*
 * Turns questions about trainings into calls on the `api` of the base class. A read puts its
 * arguments into a query object, which `queryText` joins to a path from the shared table; small
 * functions at the end of the code build the queries that several methods share. Reads about one
 * batch, the answer to a training and the start of feedback also pass through `tellGone`, which
 * replaces some refusals with `NotThere`. Calendar reads, list reads and the posting of attendance
 * hand errors on as they come.
 */
import { Service } from '@angular/core';
import { catchError, type Observable, tap, throwError } from 'rxjs';
import { BaseService } from '#core/base.service';
import { pageSide } from '#core/page-address';
import { lastingReason, NotThere } from '#core/refusal';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import type {
  AttendanceSessionRow,
  CalendarEventRow,
  TrainingActionRecord,
  TrainingActionReply,
  TrainingListViewReply,
  TrainingSessionRow,
  TrainingUserRow,
} from '#protocol/classroom/trainings';
import { queryText } from '#protocol/query-text';
import { checkTaken } from '#protocol/says-no';

type Id = number | string;
/**
 * Serves as the rest parameters of several methods, so its order is their argument order.
 * `userType`, `agendaType`, `from` and `to` are all strings: the compiler won't notice if two of
 * them are swapped.
 */
type Range = readonly [
  domainID: Id,
  userType: string,
  agendaType: string,
  from: string,
  to: string,
];
type Reply = readonly TrainingActionReply[] | null;
type Replies = Observable<Reply>;

/** Requests for trainings of learners, managers and trainers, and for their actions. */
@Service()
export class TrainingCalenderService extends BaseService {
  getFullCalenderEventDetails(...range: Range): Observable<readonly CalendarEventRow[] | null> {
    return this.api.get(rangeText(paths.calenderData, range));
  }

  /**
   * The entries between two days. The last day in the request is one later than the one asked for.
   */
  getMainTrainingCalenderDetails(
    ...[domainID, userType, agendaType, from, to]: Range
  ): Observable<readonly CalendarEventRow[] | null> {
    // Only the last day changes: from '2024-05-01' to '2024-05-14' is requested as '2024-05-01' to
    // '2024-05-15'.
    const range: Range = [domainID, userType, agendaType, from, oneFurther(to)];
    return this.api.get(rangeText(paths.calenderData, range));
  }

  getFullCalenderDetails(...range: Range): Observable<unknown> {
    return this.api.get(rangeText(paths.calenderDataMain, range));
  }

  getListViewCalenderDetails(
    ...[domainID, userType, agendaType, from, to]: [...Range, startIndex?: Id, count?: Id]
  ): Observable<unknown> {
    return this.getFullCalenderDetails(domainID, userType, agendaType, from, to);
  }

  getListViewCalenderEventDetails(
    domainID: Id,
    userType: string,
    agendaType: string,
    forwardBackward: Id,
    startIndex: Id,
    count: Id,
  ): Observable<TrainingListViewReply | null> {
    // `as const` keeps this a tuple of six. A plain array literal would become a list of `Id`,
    // which `listQuery` doesn't accept.
    const from = [domainID, userType, agendaType, forwardBackward, startIndex, count] as const;
    return this.api.get(queryText(paths.listViewData, listQuery(from)));
  }

  getListViewCalenderEventDetailsFMV(
    domainID: Id,
    userType: string,
    agendaType: string,
    forwardBackward: Id,
    startIndex: Id,
    count: Id,
    FromDate: string,
  ): Observable<TrainingListViewReply | null> {
    const from = [domainID, userType, agendaType, forwardBackward, startIndex, count] as const;
    // Goes to the same path as the method above, with `FromDate` added after the six shared
    // values.
    return this.api.get(queryText(paths.listViewData, { ...listQuery(from), FromDate }));
  }

  getListofParticipantsForManagerView(
    domainID: Id,
    batchID: Id,
  ): Observable<readonly TrainingUserRow[] | null> {
    const path = queryText(paths.listUserParticipants, batchQuery(domainID, batchID));
    // The reply's type is written out here because the method's return type can't be inferred back
    // through `pipe`.
    return this.api.get<readonly TrainingUserRow[] | null>(path).pipe(tellGone());
  }

  getListofUsersForSendNominationManagerView(
    domainID: Id,
    batchID: Id,
    NominationType: string,
  ): Observable<readonly TrainingUserRow[] | null> {
    const query = { ...batchQuery(domainID, batchID), NominationType };
    const path = queryText(paths.listUserForSendNomination, query);
    return this.api.get<readonly TrainingUserRow[] | null>(path).pipe(tellGone());
  }

  /**
   * Sends an answer. Fields that it doesn't need become "" in the caller's record. A refusal fails,
   * unless there are no seats left.
   */
  postAcceptRejectCancelbyUserManagerTrainer(record: TrainingActionRecord): Replies {
    record.nominationType ||= '';
    record.reservation ||= '';
    record.reason ||= '';
    // Looks at the first entry only. A null or empty reply doesn't count as full, and so goes on
    // to `checkTaken`.
    const isFull = (reply: Reply) => reply?.[0]?.message === 'CAPACITY EXCEED';
    // A full training skips `checkTaken`, so the caller gets that reply as a value and must look
    // at it. `tap` ignores results, so `checkTaken` can stop a reply only by throwing. `tellGone`
    // stands last in order to see that error too, besides those of the request itself.
    return this.api.post<Reply>(paths.acceptRejectCancelAll, record).pipe(
      tap((reply) => isFull(reply) || checkTaken(reply)),
      tellGone(),
    );
  }

  getTrainningSessionDetails(
    domainID: Id,
    batchID: Id,
  ): Observable<readonly TrainingSessionRow[] | null> {
    const path = queryText(paths.sessionDetails, batchQuery(domainID, batchID));
    return this.api.get<readonly TrainingSessionRow[] | null>(path).pipe(tellGone());
  }

  getListofUsersForMarkingAttendance(
    domainID: Id,
    batchID: Id,
    Timing_ID: Id,
  ): Observable<readonly AttendanceSessionRow[] | null> {
    const query = { ...batchQuery(domainID, batchID), Timing_ID };
    const path = queryText(paths.listUserForAttendanceGet, query);
    return this.api.get<readonly AttendanceSessionRow[] | null>(path).pipe(tellGone());
  }

  postListofUsersForMarkingAttendance(record: TrainingActionRecord): Replies {
    return this.api.post(paths.listUserForAttendancePost, record);
  }

  /**
   * The batch comes first here and the domain second, unlike in the other methods. Both are `Id`,
   * so a swap compiles. They travel in the address, and the body is empty.
   */
  initiateFeedback(TrainingBatch_ID: Id, DomainID: Id): Replies {
    const path = queryText(paths.initiateFeedback, { TrainingBatch_ID, DomainID });
    return this.api.post<Reply>(path, '').pipe(tellGone());
  }
}

/**
 * Whoever acts on a training had it on view. If he is refused, it has been cancelled since. Only an
 * administrator may lack the right.
 */
function tellGone<Told>() {
  return catchError<Told, Observable<Told>>((error: unknown) => {
    const reason = lastingReason(error);
    // 'NOT_THERE' means gone on either side of the site. Another reason means so only on the user
    // side, and an error without a lasting reason stays what it was.
    const isGone = reason === 'NOT_THERE' || (reason && pageSide() === 'user');
    // The stream fails in both cases; what changes is the error that the caller sees.
    return throwError(() => (isGone ? new NotThere('No such training') : error));
  });
}

/**
 * The parameter names become the keys of the query, so renaming one changes the request.
 */
function batchQuery(DomainID: Id, TrainingBatch_ID: Id) {
  return { DomainID, TrainingBatch_ID };
}

function rangeText(path: string, [DomainID, UserType, AgendaType, FromDate, ToDate]: Range) {
  return queryText(path, { DomainID, UserType, AgendaType, FromDate, ToDate });
}

function listQuery([DomainID, UserType, AgendaType, ForwardBackward, StartIndex, Count]: readonly [
  Id,
  string,
  string,
  Id,
  Id,
  Id,
]) {
  return { DomainID, UserType, AgendaType, ForwardBackward, StartIndex, Count };
}

/** Adds one to the last number: a day, or a year if the date ends with that. */
function oneFurther(day: string): string {
  // The last part goes through `parseInt`, which stops at the first character that isn't a digit:
  // '2024-05-14T08:00' gives '2024-05-15'.
  const [first = '', second = '', third = ''] = day.split('-');
  return `${first}-${second}-${parseInt(third) + 1}`;
}
