/*
 * Builds the record of a training batch for its editor from two sources: the plan that an
 * administrator saved, and the live batch with its sessions and answers. recordOf takes the saved
 * plan, or derives a record with firstRecord if there is none, and then puts fresh timings over
 * it. For each session, trainersOf turns saved trainer codes into display words, or lists the
 * batch's own trainers if that session has no saved timing. The functions here only read the saved
 * plans.
 */
import { perTenant } from '#demo-server/memory';
import {
  type Answer,
  type DemoBatch,
  type DemoSession,
  everybody,
} from '#demo-server/subjects/classroom/batches';
import { trainingNamesOf } from '#demo-server/subjects/classroom/masters';
import { bookingOf, placeOf, roomsOf } from '#demo-server/subjects/classroom/venues';
import type { Tenant } from '#demo-server/world';
import type { AgendaAssessment } from '#protocol/classroom/agenda';
import {
  type BatchTiming,
  type BatchTrainer,
  newBatch,
  noTrainer,
  type TrainingBatchData,
  trainingTypes,
} from '#protocol/classroom/batches';

/** Batches as administrators have saved them, by id. Those from the start are missing. */
export const plansOf = perTenant(() => new Map<number, TrainingBatchData>());

/**
 * The Record type demands an entry for each Answer, so a new answer has to get its wording here
 * before the code compiles.
 */
const words: Readonly<Record<Answer, string>> = {
  Accepted: 'Accepted',
  Cancelled: 'Cancelled',
  NoResponse: 'No Response',
  Rejected: 'Rejected',
};

/**
 * Keys are the trainer type codes as saved; a code that isn't here, or null, is shown as 'None'.
 */
const types: Readonly<Record<string, string>> = { 1: 'Primary', 2: 'Secondary' };

/** A batch whose feedback form has a template that is deactivated. */
const shortCourse = { batchID: 17, templateID: 3 };

/** A trainer who has rejected a batch, with his reason. */
const rejected = { batchID: 14, code: 'manager', rejectionReason: 'On leave in that week' };

function trainersOf(
  tenant: Tenant,
  batch: DemoBatch,
  { timingID }: DemoSession,
): readonly BatchTrainer[] {
  // The search is by session, not only by batch: a session without a timing in the plan takes the
  // second path, even if the batch has been saved.
  const planned = plansOf(tenant)
    .get(batch.id)
    ?.batchTiming.find(({ timing_ID }) => timing_ID === timingID);
  if (planned) {
    return planned.batchTrainer.map((one) => {
      const own = batch.trainers.get(one.trainer_ID);
      // A saved 'REJECT' wins over the answer in the batch. Otherwise the status is the trainer's
      // own answer, or null if the batch has none from him.
      const isOff = one.trainerStatus === 'REJECT';
      return {
        ...one,
        trainerType: types[one.trainerType ?? ''] ?? 'None',
        trainerStatus: isOff ? 'Rejected' : own ? words[own] : null,
        rejectionReason: one.rejectionReason || '-',
      };
    });
  }
  const trainers = everybody(tenant).flatMap(({ person }) => {
    const answer = batch.trainers.get(person.id);
    // Adds the rejecting trainer to batch 14 even if the batch holds no answer from him. If it
    // does hold one, that answer gives the status, and the reason is still shown.
    const isOff = batch.id === rejected.batchID && person.UserCode === rejected.code;
    return answer || isOff
      ? {
          ...noTrainer,
          trainer_ID: person.id,
          trainerName: person.full_name,
          trainerType: 'Primary',
          trainerStatus: answer ? words[answer] : 'Rejected',
          rejectionReason: isOff ? rejected.rejectionReason : '-',
        }
      : [];
  });
  // One blank row stands in for an empty list, so this path gives at least one trainer.
  return trainers.length ? trainers : [noTrainer];
}

/**
 * Joins the ids of the assessments of one timing with commas: 4 and 9 become '4,9', no match
 * becomes ''. Timing 0 selects those that go on the batch record itself rather than on a session.
 */
const idsOf = (all: readonly AgendaAssessment[], timing: number) =>
  all
    .filter(({ TimingID }) => Number(TimingID) === timing)
    .map(({ AssessmentID }) => AssessmentID)
    .join();

export const firstType = ({ sessions: [first] }: DemoBatch) =>
  first?.venue === 'Online' ? trainingTypes.online : trainingTypes.classroom;

/** The record of a batch from the start, as if an administrator had saved it. */
function firstRecord(tenant: Tenant, batch: DemoBatch): TrainingBatchData {
  // Batch and training are linked by exact name only. Without a match the training is null and the
  // category is 1.
  const name = trainingNamesOf(tenant).find((one) => one.name === batch.name);
  return {
    ...newBatch,
    trainingBatchID: batch.id,
    trainingType: firstType(batch),
    template_ID: batch.id === shortCourse.batchID ? shortCourse.templateID : 0,
    training_ID: name?.id ?? null,
    categoryID: name?.categoryID || 1,
    language_ID: 1,
    domain_ID: tenant.domainID,
    objective: batch.description && `<p>${batch.description}</p>`,
    ...batch.texts,
    showTrainer: !batch.hidesTrainers,
    capacity: String(batch.seats),
    feedBackAvailableOn: batch.feedbackOn === 'FULL' ? 'Full' : 'Partial',
    userFeedbackFormID: batch.formID,
    mailSent: true,
    isLinkAssessment: batch.preAssess.length + batch.postAssess.length > 0,
    pre_AssessmentIDs: idsOf(batch.preAssess, 0),
    post_AssessmentIDs: idsOf(batch.postAssess, 0),
    generalDocuments: batch.documents.map(({ isForTrainers, name: documentName, path }) => ({
      documentName,
      pre_TrainingDoc: path,
      post_TrainingDoc: '',
      docType: 'Pre',
      userOrTrainer: isForTrainers ? 'Trainer' : 'User',
      fileSize: '0.40',
    })),
  };
}

/** The record of a batch for its editor, with the trainers' answers in the server's words. */
export function recordOf(tenant: Tenant, batch: DemoBatch): TrainingBatchData {
  const known = plansOf(tenant).get(batch.id);
  // Sessions hold their room as text, so the room is found by comparing that text, for the first
  // session only. Without a match the saved room stays.
  const room = roomsOf(tenant).find((one) => placeOf(one) === batch.sessions[0]?.venue);
  // Sessions come from the batch, so a saved timing whose session is gone drops out. The plan adds
  // only attendance hours and trainers.
  const timings = batch.sessions.map((session): BatchTiming => {
    const planned = known?.batchTiming.find(({ timing_ID }) => timing_ID === session.timingID);
    const { batchID: _, ...times } = bookingOf(batch, session);
    return {
      timing_ID: session.timingID,
      attendanceBeforeHours: planned?.attendanceBeforeHours ?? 1,
      attendanceAfterHours: planned?.attendanceAfterHours ?? 1,
      sessionName: null,
      sessionStartDate: null,
      sessionStartTime: null,
      sessionEndDate: null,
      sessionEndTime: null,
      ...times,
      pre_Assessment_ID: idsOf(batch.preAssess, session.timingID),
      post_Assessment_ID: idsOf(batch.postAssess, session.timingID),
      isPreAssessment: idsOf(batch.preAssess, session.timingID) !== '',
      isPostAssessment: idsOf(batch.postAssess, session.timingID) !== '',
      preAssessmentData: [],
      postAssessmentData: [],
      batchTrainer: trainersOf(tenant, batch, session),
    };
  });
  // Order matters: the room and the timings must follow the spread to replace the saved ones.
  return {
    ...(known ?? firstRecord(tenant, batch)),
    venueDetail_ID: room?.id ?? known?.venueDetail_ID ?? null,
    batchTiming: timings,
  };
}
