/*
 * Records what learners, trainers and managers answer about a classroom batch, and lists the
 * people concerned. The nomination type picks the path. Answers of learners and managers go
 * through one check of the seats before they are stored, while a trainer's goes straight into the
 * batch. Requests that don't fit end in a Refusal, but a full batch is an ordinary reply with its
 * own message.
 */
import {
  type Answer,
  batchFor,
  type DemoBatch,
  everybody,
  hasSeat,
  type Participant,
  seatsTaken,
  staffOf,
} from '#demo-server/subjects/classroom/batches';
import { type Call, Refusal, type Subject } from '#demo-server/world';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import {
  managerActions,
  nominationTypes,
  type TrainingActionRecord,
  type TrainingActionReply,
  type TrainingUserRow,
} from '#protocol/classroom/trainings';

const answers: Readonly<Record<string, Answer>> = {
  ACCEPT: 'Accepted',
  REJECT: 'Rejected',
  CANCEL: 'Cancelled',
};

function answerIn(word: unknown): Answer {
  const answer = answers[String(word)];
  // A missing word, or one in another case such as 'accept', ends the request here, before
  // anything is stored.
  if (!answer) throw new Refusal(400);
  return answer;
}

const told = (message: string): TrainingActionReply[] => [{ message }];

/** Stores answers, unless they need more seats than the batch has. */
function keep(batch: DemoBatch, changes: ReadonlyMap<number, Participant>): boolean {
  const others = [...batch.participants].filter(([id]) => !changes.has(id));
  // Counts the seats as they would be afterwards: participants who aren't in changes as they are,
  // and the others in their new state.
  const taken = [...others.map(([, part]) => part), ...changes.values()].filter(hasSeat).length;
  // Being over the limit isn't enough to refuse; the number must also rise. With 10 seats and 12
  // taken, a cancellation that leaves 11 is stored, but a change that makes it 13 is not.
  if (taken > batch.seats && taken > seatsTaken(batch)) return false;
  for (const [id, part] of changes) batch.participants.set(id, part);
  return true;
}

function respond(call: Call): TrainingActionReply[] {
  const record = call.body as TrainingActionRecord;
  const id = call.account?.person.id ?? 0;
  const reason = record.reason ?? '';
  switch (record.nominationType) {
    case nominationTypes.userAnswers: {
      const batch = batchFor(call, 'USER', record.trainingBatch_ID);
      const part = batch.participants.get(id);
      // A learner can only answer when he already has an entry in the batch; he can't add himself
      // this way.
      if (!part) throw new Refusal();
      // A changed copy, so the stored entry stays as it was if keep refuses. The manager's answer
      // and the attendance carry over.
      const changed = { ...part, user: answerIn(record.action), reason };
      return told(keep(batch, new Map([[id, changed]])) ? 'ACCEPT REJECT BY USER' : full);
    }
    case nominationTypes.trainerAnswers: {
      const batch = batchFor(call, 'TRAINER', record.trainingBatch_ID);
      batch.trainers.set(id, answerIn(record.action));
      return told('ACCEPT REJECT BY TRAINER');
    }
    case nominationTypes.managerAnswers:
    case nominationTypes.managerNominates:
      return respondAsManager(call, record);
    default:
      throw new Refusal(400);
  }
}

/**
 * Stands below its first use, which works because respond runs only after the module has loaded.
 */
const full = 'CAPACITY EXCEED';

function respondAsManager(call: Call, record: TrainingActionRecord): TrainingActionReply[] {
  const nominates = record.nominationType === nominationTypes.managerNominates;
  // The action must belong to the nomination type; a mixed pair is refused before the batch is
  // looked up.
  if (record.action !== (nominates ? managerActions.nominate : managerActions.answer))
    throw new Refusal(400);
  const batch = batchFor(call, 'MANAGER', record.trainingBatch_ID);
  // The same list that the manager can ask for decides whom he may answer for. It is keyed by text
  // because the ids in the request are text.
  const meant = new Map(peopleFor(call, batch, nominates).map((row) => [String(row.userID), row]));
  const entries = (record.nominatedUsers_ID ?? '').split(',').filter(Boolean);
  const changes = entries.map((entry) => {
    // An entry is an id and an answer, so '7|ACCEPT,9|REJECT' accepts for 7 and rejects for 9. One
    // id that isn't in the list refuses the whole request.
    const [id = '', choice] = entry.split('|');
    if (!meant.has(id)) throw new Refusal();
    const known = batch.participants.get(Number(id));
    // Somebody nominated for the first time has no entry yet and starts with no answers and an
    // attendance map of his own.
    const part: Participant = known ?? {
      user: 'NoResponse',
      manager: 'NoResponse',
      reason: '',
      attendance: new Map(),
    };
    const changed = { ...part, manager: answerIn(choice), reason: record.reason ?? '' };
    return [Number(id), changed] as const;
  });
  // The entries are stored together or not at all: if they need too many seats, none of them is
  // kept.
  return told(keep(batch, new Map(changes)) ? 'ACCEPT REJECT BY MANAGER' : full);
}

/** The manager's staff who can be nominated, or those who wait for his approval. */
function peopleFor(call: Call, batch: DemoBatch, areNominees: boolean): TrainingUserRow[] {
  return staffOf(call.tenant, call.account)
    .filter(({ person }) => {
      const part = batch.participants.get(person.id);
      if (batch.trainers.has(person.id)) return false;
      // Nominees have no entry in the batch yet. Those who wait have accepted for themselves and
      // lack the manager's answer, so any answer of his takes them off that list.
      return areNominees ? !part : part?.user === 'Accepted' && part.manager === 'NoResponse';
    })
    .map(({ person }) => ({
      userID: person.id,
      userCode: person.UserCode,
      userName: person.full_name,
      userStatus: batch.participants.get(person.id)?.user ?? '',
      managerStatus: batch.participants.get(person.id)?.manager ?? '',
    }));
}

/** The people who have a seat; for a manager only his own staff. */
function participants(call: Call): TrainingUserRow[] {
  const id = call.query.get('TrainingBatch_ID');
  const staff = staffOf(call.tenant, call.account);
  // The request names no role, so being the batch's trainer is tried first. Otherwise the batch is
  // looked up as for a manager, and just his staff are gone through.
  const isTrainer = batchTrained(call, id);
  const batch = batchFor(call, isTrainer ? 'TRAINER' : 'MANAGER', id);
  return (isTrainer ? everybody(call.tenant) : staff).flatMap(({ person }) => {
    const part = batch.participants.get(person.id);
    // The empty list makes flatMap drop people without an entry in the batch.
    if (!part) return [];
    return {
      userID: person.id,
      userCode: person.UserCode,
      userName: person.full_name,
      userStatus: part.user,
      managerStatus: part.manager,
    };
  });
}

/**
 * batchFor throws when it refuses, so the throw is turned into a plain no. Without this,
 * participants would fail for managers before it got to their own lookup.
 */
function batchTrained(call: Call, id: unknown): boolean {
  try {
    return Boolean(batchFor(call, 'TRAINER', id));
  } catch {
    return false;
  }
}

export const trainingAnswers: Subject = {
  users: {
    [`POST ${paths.acceptRejectCancelAll}`]: respond,
    [`GET ${paths.listUserParticipants}`]: participants,
    [`GET ${paths.listUserForSendNomination}`]: (call) => {
      const batch = batchFor(call, 'MANAGER', call.query.get('TrainingBatch_ID'));
      // Any value but USERNOMINATION, or none, gives the staff who wait for approval.
      return peopleFor(call, batch, call.query.get('NominationType') === 'USERNOMINATION');
    },
  },
};
