/*
 * Answers two requests about a classroom batch: its whole agenda and its list of sessions. Both
 * find the batch through lookups that depend on the caller's role, and the role also decides what
 * is shown. A learner's own answers, attendance and results come from his entry among the batch's
 * participants. Neither request changes the batch; moments are turned into day and clock texts on
 * the way out.
 */
import { assessmentStatus } from '#demo-server/subjects/assessments/attempts';
import {
  batchesFor,
  batchFor,
  type DemoBatch,
  everybody,
  roleIn,
  seatsTaken,
} from '#demo-server/subjects/classroom/batches';
import { plannedBatch } from '#demo-server/subjects/classroom/planners';
import { hoursOf } from '#demo-server/subjects/classroom/trainings';
import type { Call, Subject } from '#demo-server/world';
import type { AgendaAssessment, AgendaDetails } from '#protocol/classroom/agenda';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import type { TrainingSessionRow } from '#protocol/classroom/trainings';
import { dayText } from '#protocol/dates';

/** The agenda of a batch, as the caller's role sees it. */
function agenda(call: Call): AgendaDetails {
  const role = roleIn(call.query.get('UserType'));
  const batch = batchFor(call, role, call.query.get('TrainingBatch_ID'));
  const id = call.account?.person.id ?? 0;
  // Set only for a learner who is in the batch. For the other roles it stays undefined, which
  // leaves out the manager's status and the results, and makes each attendance ''.
  const part = role === 'USER' ? batch.participants.get(id) : undefined;
  /** Adds the caller's own result, which only learners have. */
  const withStatus = (row: AgendaAssessment): AgendaAssessment =>
    part ? { ...row, AssessmentStatus: assessmentStatus(call, Number(row.AssessmentID)) } : row;
  // The batch's venue is that of its first session, and undefined when it has none. Fields in
  // batch.texts come after the name and description and would replace them if they had the same
  // keys. Trainers are left out for learners when the batch hides them.
  return {
    TrainingBatchDetail: [
      {
        BatchID: batch.id,
        TrainingName: batch.name,
        Description: batch.description,
        ...batch.texts,
        Venue: batch.sessions[0]?.venue,
        UserStatus: role === 'TRAINER' ? batch.trainers.get(id) : part?.user,
        ManagerStatus: part?.manager,
        FeedBackAvailableOn: batch.feedbackOn,
        FF_ID: batch.formID,
        Seats: batch.seats,
        SeatsTaken: seatsTaken(batch),
      },
    ],
    Session: batch.sessions.map((session) => ({
      TimingID: session.timingID,
      SessionName: session.name,
      StartDate: dayText(session.start),
      EndDate: dayText(session.end),
      SessionTime: hoursOf(session),
      Venue: session.venue,
      UserAttendance: part?.attendance.get(session.timingID) ?? '',
    })),
    Trainer: everybody(call.tenant)
      .filter(({ person }) => batch.trainers.has(person.id))
      .filter(() => role !== 'USER' || !batch.hidesTrainers)
      .map(({ person }) => ({ TrainerName: person.full_name, EmailID: person.Email })),
    PreAssess: batch.preAssess.map(withStatus),
    PostAssess: batch.postAssess.map(withStatus),
    Document: documentsOf(call, batch),
  };
}

/** The batch's documents. Some addresses have no scheme, but those of other sites do. */
function documentsOf({ origin }: Call, { documents }: DemoBatch): AgendaDetails['Document'] {
  // A path that parses as a whole address is kept. Others are put under the demo's own origin, and
  // those at odd positions, such as the second document, get only the host in front.
  return documents.map(({ isForTrainers, name, path }, i) => ({
    DocumentName: name,
    DocumentPath: URL.canParse(path) ? path : `${i % 2 ? new URL(origin).host : origin}/${path}`,
    UserOrTrainer: isForTrainers ? 'Trainer' : 'User',
  }));
}

/**
 * The sessions of a batch. Only trainers and planners get the codes: learners must be there to read
 * them.
 */
function sessions(call: Call): TrainingSessionRow[] {
  const id = Number(call.query.get('TrainingBatch_ID'));
  // The order matters, because trained also decides whether codes are sent. Somebody who both
  // trains and attends a batch is found as its trainer first and gets them; the learner's lookup
  // is used only when the first two find nothing.
  const trained =
    batchesFor(call, 'TRAINER').find((batch) => batch.id === id) ?? plannedBatch(call, 'view', id);
  const batch = trained ?? batchFor(call, 'USER', id);
  // toTimeString starts with the local time, so its first eight characters are a clock such as
  // 09:30:00. For a learner the spread of undefined adds nothing, so Unique_ID is absent, not
  // empty. The fields of place come last and would win over equal names above.
  return batch.sessions.map(({ code, end, name, place, start, timingID }) => ({
    trainingName: batch.name,
    sessionName: name,
    startDate: dayText(start),
    startTime: start.toTimeString().slice(0, 8),
    endDate: dayText(end),
    endTime: end.toTimeString().slice(0, 8),
    ...(trained && { Unique_ID: code }),
    batchID: batch.id,
    timingID,
    ...place,
  }));
}

export const trainingAgenda: Subject = {
  users: {
    [`GET ${paths.agendaDetails}`]: agenda,
    [`GET ${paths.sessionDetails}`]: sessions,
  },
};
