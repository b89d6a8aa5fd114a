/*
 * Handles what happens around a session: who is expected, who was there, and when feedback begins.
 * Trainers list the participants and mark them, while learners scan the session's code; both ways
 * end in note, which writes into the batch's participants. Trainer requests go through batchFor,
 * which refuses callers who don't train the batch. Learners can also ask for a new training here,
 * which is kept as a request and mailed.
 */
import { html } from '#demo-server/page-replies';
import {
  batchesOf,
  batchFor,
  type DemoBatch,
  everybody,
  hasSeat,
} from '#demo-server/subjects/classroom/batches';
import { keepRequest } from '#demo-server/subjects/classroom/new-requests';
import { plannedBatch } from '#demo-server/subjects/classroom/planners';
import { type Call, Refusal, type Subject } from '#demo-server/world';
import {
  classroomTrainingModuleKeys as paths,
  type NewTrainingRequest,
} from '#protocol/classroom/paths';
import {
  type AttendanceSessionRow,
  scanReplies,
  type TrainingActionRecord,
  type TrainingActionReply,
} from '#protocol/classroom/trainings';

/** Milliseconds before a session from which its code is accepted. */
const earliest = 30 * 60_000;

/**
 * Only participants with a seat are listed. The session id isn't checked against the batch, so an
 * unknown one shows "-" for everybody.
 */
function listed(call: Call): AttendanceSessionRow[] {
  const batch = batchFor(call, 'TRAINER', call.query.get('TrainingBatch_ID'));
  const timing_ID = Number(call.query.get('Timing_ID'));
  const attendances = everybody(call.tenant).flatMap(({ person }) => {
    const part = batch.participants.get(person.id);
    if (!part || !hasSeat(part)) return [];
    return {
      userID: person.id,
      timing_ID,
      userName: person.full_name,
      userAttendance: part.attendance.get(timing_ID) ?? '-',
      trainerFeedback: '-',
      userFeedback: '-',
      userStatus: part.user,
      managerStatus: part.manager,
      userCode: person.UserCode,
    };
  });
  return [{ timing_ID, attendances }];
}

/**
 * Whatever isn't from a USER goes to mark, which demands the trainer's role.
 */
function store(call: Call): TrainingActionReply[] {
  const record = call.body as TrainingActionRecord;
  return record.actionBy === 'USER' ? scan(call, record) : mark(call, record);
}

/** Stores whether somebody has attended a session. */
export function note(batch: DemoBatch, userID: number, timingID: number, isPresent: boolean): void {
  // Somebody without an entry gets one with both answers accepted, and thereby a seat, without a
  // look at the number of seats.
  const part = batch.participants.get(userID) ?? {
    user: 'Accepted',
    manager: 'Accepted',
    reason: '',
    attendance: new Map<number, string>(),
  };
  // A later mark replaces the earlier one for the same session.
  part.attendance.set(timingID, isPresent ? 'Present' : 'Absent');
  batch.participants.set(userID, part);
}

/**
 * Stores the attendance that a trainer has marked. A wrong user code is reported, and the others
 * count.
 */
function mark(call: Call, record: TrainingActionRecord): TrainingActionReply[] {
  const batch = batchFor(call, 'TRAINER', record.trainingBatch_ID);
  const timingID = Number(record.timing_ID);
  // Keeps marks from being stored under a session that the batch doesn't have.
  if (!batch.sessions.some((one) => one.timingID === timingID)) throw new Refusal(400);
  const unknown: string[] = [];
  // Entries look like "E00001|1,E00002|0", where only 1 means present. The filter drops the empty
  // entry that splitting an empty text leaves.
  for (const entry of (record.participants ?? '').split(',').filter(Boolean)) {
    const [who = '', present] = entry.split('|');
    const found = everybody(call.tenant).find(
      ({ person }) => String(person.id) === who || person.UserCode === who,
    );
    if (found) note(batch, found.person.id, timingID, present === '1');
    else unknown.push(who);
  }
  return [{ message: 'The attendance has been saved.', Operation: unknown.join(', ') }];
}

/** Stores that the caller has scanned a session's code. Whom the request names doesn't matter. */
function scan({ account, tenant }: Call, record: TrainingActionRecord): TrainingActionReply[] {
  // Searches all batches instead of calling batchFor, so that somebody who isn't invited gets a
  // readable reply and not a refusal.
  const batch = batchesOf(tenant).find(({ id }) => id === Number(record.trainingBatch_ID));
  const session = batch?.sessions.find(({ timingID }) => timingID === Number(record.timing_ID));
  const part = account && batch?.participants.get(account.person.id);
  // The first failing check decides the reply: the code, then the seat, then the time. Nothing is
  // stored until all of them have passed.
  const message = (): string => {
    if (!batch || !session || session.code !== record.reservation) return scanReplies.wrongCode;
    if (!account || !part || !hasSeat(part)) return scanReplies.notInvited;
    // A session from 9:00 to 12:00 takes scans from 8:30 up to and including 12:00.
    if (Date.now() < session.start.getTime() - earliest) return scanReplies.tooEarly;
    if (Date.now() > session.end.getTime()) return scanReplies.tooLate;
    note(batch, account.person.id, session.timingID, true);
    return scanReplies.stored;
  };
  return [{ message: message(), Operation: '' }];
}

export const attendance: Subject = {
  users: {
    // The training office gets a mail, and finds the request in a report.
    [`POST ${paths.requestNewTraining}`]: ({ account, body, tenant, world }) => {
      const { DescriptionMessage, RequestFilePath, RequestMessage } = body as NewTrainingRequest;
      if (account)
        keepRequest(tenant, account, [RequestMessage, DescriptionMessage, RequestFilePath]);
      world.outbox.push({
        kind: 'mail',
        to: 'training-office',
        subject: `${account?.person.full_name} asks for a training`,
        body: html`<p>${RequestMessage}</p>
          <p>${DescriptionMessage}</p>
          <p>${RequestFilePath}</p>`.markup,
      });
      return 'SUCCESS';
    },
    [`GET ${paths.listUserForAttendanceGet}`]: listed,
    [`POST ${paths.listUserForAttendancePost}`]: store,
    [`POST ${paths.initiateFeedback}`]: (call): TrainingActionReply[] => {
      const id = call.query.get('TrainingBatch_ID');
      // Whoever may edit the batch as a planner needn't be its trainer. Only if plannedBatch
      // yields nothing does the trainer's check decide, and it refuses the others.
      const batch = plannedBatch(call, 'edit', id) ?? batchFor(call, 'TRAINER', id);
      // From now on isFeedbackOpen is content with one attended session, even where feedbackOn is
      // FULL.
      batch.isFeedbackStarted = true;
      return [{ message: 'Participants are now asked for feedback.' }];
    },
  },
};
