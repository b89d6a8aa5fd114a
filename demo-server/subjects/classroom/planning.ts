/*
 * Reads and saves whole batches for the planning pages. `save` first turns down deleted names and
 * batches, then gives out ids, and only then derives sessions, assessments and documents, which
 * refer to these ids. The result is kept twice: as fields of the batch, and as the full record in
 * `plansOf`. Both are written in the same call and must stay in step.
 */
import {
  batchesOf,
  type Answer,
  type DemoBatch,
  type DemoSession,
} from '#demo-server/subjects/classroom/batches';
import { plainText } from '#demo-server/page-replies';
import { trainingNamesOf } from '#demo-server/subjects/classroom/masters';
import { planningPages } from '#demo-server/subjects/classroom/planners';
import { plansOf, recordOf } from '#demo-server/subjects/classroom/plans';
import { placeOf, roomsOf } from '#demo-server/subjects/classroom/venues';
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { activeDocuments } from '#demo-server/subjects/library/store';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { type Call, Refusal, type Subject, type Tenant } from '#demo-server/world';
import {
  equivalentsOf,
  keepEquivalents,
} from '#demo-server/subjects/learning-path-admin/equivalence-store';
import { type AgendaAssessment, agendaTexts } from '#protocol/classroom/agenda';
import type { BatchReply, BatchTiming, TrainingBatchData } from '#protocol/classroom/batches';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import { numberOf } from '#protocol/number-of';

function details({ segment, tenant }: Call): TrainingBatchData {
  const batch = batchesOf(tenant).find(({ id }) => id === Number(segment));
  if (!batch) throw new Refusal(404);
  // Equivalents are stored apart from the plan, by kind and id. They are spread last, so they win
  // over fields of the same name in the record.
  return { ...recordOf(tenant, batch), ...equivalentsOf(tenant, 'Training', batch.id) };
}

/**
 * Any other status, or none, counts as no response.
 */
const answers: Readonly<Record<string, Answer>> = {
  ACCEPT: 'Accepted',
  REJECT: 'Rejected',
  CANCEL: 'Cancelled',
};

/** The trainers' answers. One who has accepted a single session counts as accepted. */
function trainersIn(timings: readonly BatchTiming[]): Map<number, Answer> {
  // From weakest to strongest; the place in this list decides which answer wins. A trainer who
  // rejects one session (1) and accepts another (3) ends as accepted, in whichever order they
  // come.
  const order: readonly Answer[] = ['Cancelled', 'Rejected', 'NoResponse', 'Accepted'];
  const trainers = new Map<number, Answer>();
  for (const one of timings.flatMap(({ batchTrainer }) => batchTrainer)) {
    const answer = answers[one.trainerStatus ?? ''] ?? 'NoResponse';
    // Starts from the weakest answer, so the first one found can't lose to it.
    const known = trainers.get(one.trainer_ID) ?? 'Cancelled';
    // Entries with trainer 0 name nobody and are skipped.
    if (one.trainer_ID)
      trainers.set(one.trainer_ID, order.indexOf(answer) > order.indexOf(known) ? answer : known);
  }
  return trainers;
}

/**
 * Expects the record after ids were given out, as codes are computed from the ids of the batch and
 * the session.
 */
function sessionsOf(
  tenant: Tenant,
  sent: TrainingBatchData,
  known: readonly DemoSession[],
): DemoSession[] {
  const room = roomsOf(tenant).find((one) => one.id === sent.venueDetail_ID);
  const { latitude, longitude } = room?.record ?? {};
  // A known session keeps its code when it is saved again. A new one gets a code from its ids:
  // batch 1 with session 1 gives 7919 + 104,729 = 112,648, in base 36 "2ex4", hence "S-2ex4".
  // Trainers who rejected a session are left out of it, though `trainersIn` still records their
  // answer for the batch.
  return sent.batchTiming.map((timing) => ({
    timingID: timing.timing_ID,
    name: timing.sessionName ?? '',
    start: new Date(`${timing.sessionStartDate}T${timing.sessionStartTime}`),
    end: new Date(`${timing.sessionEndDate}T${timing.sessionEndTime}`),
    venue: room ? placeOf(room) : 'Online',
    code:
      known.find(({ timingID }) => timingID === timing.timing_ID)?.code ??
      `S-${(sent.trainingBatchID * 7919 + timing.timing_ID * 104_729).toString(36)}`,
    trainers: timing.batchTrainer
      .filter(({ trainerStatus }) => trainerStatus !== 'REJECT')
      .map(({ trainer_ID }) => trainer_ID),
    ...(latitude && longitude && { place: { latitude: +latitude, longitude: +longitude } }),
  }));
}

function assessments(
  tenant: Tenant,
  sent: TrainingBatchData,
  known: readonly AgendaAssessment[],
  side: 'pre' | 'post',
): AgendaAssessment[] {
  const ofBatch = side === 'pre' ? sent.pre_AssessmentIDs : sent.post_AssessmentIDs;
  // Timing 0 marks assessments of the batch as a whole; those of its sessions follow under the ids
  // of the sessions.
  const lists = [
    { TimingID: 0, ids: ofBatch },
    ...sent.batchTiming.map((one) => ({
      TimingID: one.timing_ID,
      ids: (side === 'pre' ? one.pre_Assessment_ID : one.post_Assessment_ID) ?? '',
    })),
  ];
  // Empty parts become 0 and are dropped: "12,,15" gives 12 and 15.
  return lists.flatMap(({ TimingID, ids }) =>
    ids
      .split(',')
      .map(Number)
      .filter(Boolean)
      .map((AssessmentID) => {
        // What the batch had before goes first, so an assessment that is no longer published keeps
        // its name and topic.
        const before = known.find((one) => Number(one.AssessmentID) === AssessmentID);
        const named = publishedAssessments(tenant).all.find(({ id }) => id === AssessmentID);
        return {
          TimingID,
          TopicID: before?.TopicID ?? named?.topicId ?? 0,
          AssessmentID,
          AssessmentName: before?.AssessmentName ?? named?.name ?? '',
        };
      }),
  );
}

function documents(tenant: Tenant, { generalDocuments, trainingDocuments }: TrainingBatchData) {
  const uploaded = generalDocuments.flatMap((one) => {
    const path = one.pre_TrainingDoc ?? one.post_TrainingDoc ?? '';
    const isForTrainers = one.userOrTrainer === 'Trainer';
    // `??` above passes over missing paths only. `||` also covers an empty first path, where the
    // second one may still be filled. Entries without a name are dropped.
    return one.documentName
      ? { name: one.documentName, path: path || (one.post_TrainingDoc ?? ''), isForTrainers }
      : [];
  });
  // Linked documents are looked up in the library at each save, and those that aren't active there
  // are left out.
  const linked = trainingDocuments.flatMap(({ trainingDocumentID, userOrTrainer }) =>
    activeDocuments(tenant)
      .filter(({ id }) => id === trainingDocumentID)
      .map(({ name, path }) => ({
        name,
        path: path.replaceAll('\\', '/'),
        isForTrainers: userOrTrainer === 'Trainer',
      })),
  );
  return [...uploaded, ...linked];
}

/** Saves a batch. Calendars, agendas and the home page show it at once. */
function save({ body, tenant }: Call): BatchReply {
  const sent = body as TrainingBatchData;
  const all = batchesOf(tenant);
  const name = trainingNamesOf(tenant).find(({ id }) => id === sent.training_ID)?.name;
  // Problems that the planner can meet in daily work are told by a message and the id 0, not by a
  // refusal.
  if (!name) return { message: 'This training name was deleted', trainingBatchID: 0 };
  const known = all.find((one) => one.id === sent.trainingBatchID);
  // An id of 0 asks for a new batch. Any other id has to exist, or saving would bring a deleted
  // batch back.
  if (sent.trainingBatchID && !known)
    return { message: 'This batch was deleted', trainingBatchID: 0 };
  // One above the highest id; the 0 makes an empty list start at 1.
  const id = known?.id ?? Math.max(0, ...all.map((one) => one.id)) + 1;
  // Ids of sessions are unique across all batches of the tenant, so the highest is sought in all
  // of them. If it is 40, two new sessions get 41 and 42, while sessions that have an id keep it.
  let next = Math.max(0, ...all.flatMap(({ sessions }) => sessions.map((one) => one.timingID)));
  const record: TrainingBatchData = {
    ...sent,
    trainingBatchID: id,
    batchTiming: sent.batchTiming.map((one) => ({ ...one, timing_ID: one.timing_ID || ++next })),
  };
  // Works from `record` where ids matter, since `sent` may still have sessions with id 0. The
  // known sessions and assessments are read here, before `Object.assign` overwrites them. The
  // space before each tag in the objective keeps words on both sides of a tag apart.
  const planned = {
    name,
    description: plainText(sent.objective.replaceAll('<', ' <')).trim(),
    texts: Object.fromEntries(agendaTexts.map((name) => [name, sent[name]])),
    hidesTrainers: !sent.showTrainer,
    seats: numberOf(sent.capacity),
    feedbackOn: sent.feedBackAvailableOn === 'Full' ? ('FULL' as const) : ('PARTIAL' as const),
    formID: sent.userFeedbackFormID,
    sessions: sessionsOf(tenant, record, known?.sessions ?? []),
    preAssess: assessments(tenant, record, known?.preAssess ?? [], 'pre'),
    postAssess: assessments(tenant, record, known?.postAssess ?? [], 'post'),
    documents: documents(tenant, record),
  };
  // A known batch stays the same object and only its planned fields are overwritten, so
  // participants and their attendance survive.
  const batch: DemoBatch = known ?? {
    id,
    isFeedbackStarted: false,
    trainers: new Map(),
    participants: new Map(),
    ...planned,
  };
  if (!known) all.push(batch);
  Object.assign(batch, planned);
  // Emptied first, so trainers who are no longer in any session disappear from the batch.
  batch.trainers.clear();
  for (const [trainer, answer] of trainersIn(record.batchTiming))
    batch.trainers.set(trainer, answer);
  plansOf(tenant).set(id, record);
  keepEquivalents(tenant, 'Training', id, record.equivalence);
  const done = known ? 'modified' : 'added';
  return { message: `Training batch ${done} successfully`, trainingBatchID: id };
}

export const trainingPlanning: Subject = {
  pages: planningPages,
  administrators: {
    [`GET ${paths.getBatchDetails}`]: onPages('view', planningPages, details),
    [`POST ${paths.addTrainingBatch}`]: onPages('edit', planningPages, save),
    [`POST ${paths.levelListDetails}`]: () =>
      ['Basic', 'Advanced', 'Expert'].map((name, i) => ({ levelID: i + 1, name })),
  },
};
