/*
 * Turns the editor's draft into the record that is sent to the server. Members that differ between
 * the two are built first and laid over the draft. Then newBatch serves as the pattern: it decides
 * which members are sent, in which order, and whether a value becomes a number, a time or null.
 * Sessions go through sentSession, and the first of them also reports the stored sessions that
 * were removed.
 */
import {
  type BatchTiming,
  newBatch,
  noTrainer,
  type TrainingBatchData,
} from '#protocol/classroom/batches';
import { numberOf } from '#protocol/number-of';
import { type BatchDraft, isFor, sentTime, type SessionDraft, type Side } from './batch-draft';

/**
 * This order puts documents for users before those for trainers, in both lists of documents.
 */
const sides: readonly Side[] = ['User', 'Trainer'];

const preRows = (ids: readonly number[]) =>
  ids.map((id) => ({ selectedPreAssessId: numberOf(id) }));
const postRows = (ids: readonly number[]) =>
  ids.map((id) => ({ selectedPostAssessId: numberOf(id) }));

/**
 * Without linked assessments the id texts are empty and the flags false, but the data rows still
 * come from the draft. If gone is undefined, the member is left out, while an empty text is sent
 * as such.
 */
function sentSession(session: SessionDraft, isLinked: boolean, gone?: string): BatchTiming {
  const { batchTrainer, postAssessments, preAssessments } = session;
  return {
    timing_ID: session.timing_ID,
    sessionName: session.sessionName,
    sessionStartDate: session.sessionStartDate,
    sessionStartTime: sentTime(session.sessionStartTime),
    sessionEndDate: session.sessionEndDate,
    sessionEndTime: sentTime(session.sessionEndTime),
    attendanceBeforeHours: numberOf(session.attendanceBeforeHours),
    attendanceAfterHours: numberOf(session.attendanceAfterHours),
    pre_Assessment_ID: isLinked ? preAssessments.join() : '',
    post_Assessment_ID: isLinked ? postAssessments.join() : '',
    isPreAssessment: isLinked && session.isPreAssessment,
    isPostAssessment: isLinked && session.isPostAssessment,
    ...(gone !== undefined && { deletedTiming_IDs: gone }),
    preAssessmentData: preRows(preAssessments),
    postAssessmentData: postRows(postAssessments),
    batchTrainer: batchTrainer.length ? batchTrainer : [noTrainer],
  };
}

/** The batch as the server takes it, with its members in order. The draft doesn't change. */
export function batchRecord(
  draft: BatchDraft,
  domainID: number,
  /** The ids of the sessions that the stored batch has. */
  storedTimings: readonly number[] = [],
): TrainingBatchData {
  const { libraryDocuments, sessions } = draft;
  const organisers = draft.organisers.length ? draft.organisers : newBatch.orgDetails;
  const kept = new Set(sessions.map(({ timing_ID }) => timing_ID));
  // With 71, 72 and 73 stored and only 72 kept, this gives '71,73'. If nothing was removed, it is
  // an empty text.
  const gone = storedTimings.filter((id) => !kept.has(id)).join();
  // Assessments of the whole batch count only while linking is switched on at all. The sessions
  // depend on isLinkAssessment alone.
  const isLinked = draft.isLinkAssessment && draft.isLinkBatchAssess;
  const documents = sides.flatMap((side) => draft.documents.filter((one) => isFor(side, one)));
  const linked = sides.flatMap((userOrTrainer) =>
    [...libraryDocuments[userOrTrainer]].map((id) => ({
      trainingDocumentID: Number(id),
      userOrTrainer,
    })),
  );
  // The first organiser's members come first, so that the ones named below win over them.
  const members: Readonly<Partial<TrainingBatchData>> = {
    ...organisers[0],
    domain_ID: domainID,
    tainerFF_ID: draft.trainerFeedbackFormID || null,
    taineeFF_ID: draft.userFeedbackFormID || null,
    batchPreAssessmentData: preRows(draft.preAssessments),
    batchPostAssessmentData: postRows(draft.postAssessments),
    pre_AssessmentIDs: isLinked ? draft.preAssessments.join() : '',
    post_AssessmentIDs: isLinked ? draft.postAssessments.join() : '',
    sendReportToEmail: [...draft.toEmailAdd].join(),
    sendReportCCEmail: [...draft.ccEmailAdd].join(),
    orgDetails: organisers,
    batchTiming: sessions.map((one, i) =>
      sentSession(one, draft.isLinkAssessment, i ? undefined : gone),
    ),
    generalDocuments: documents.length ? documents : newBatch.generalDocuments,
    trainingDocuments: linked.length ? linked : newBatch.trainingDocuments,
    managerFeedback: draft.managerFeedback.map(({ form, period }) => ({
      Ref_ff_ID: numberOf(form),
      Period: period,
    })),
  };
  // The order matters: members must replace the draft's values of the same name.
  const all: Readonly<Record<string, unknown>> = { ...draft, ...members };
  // Fields of the draft that newBatch lacks, such as sessions or organisers, are dropped here.
  return Object.fromEntries(
    Object.entries(newBatch).map(([name, initial]) => {
      const value = all[name];
      // Must come before the check of the type, since typeof null is 'object'. An unset choice, be
      // it 0 or an empty text, is sent as null.
      if (initial === null) return [name, value || null];
      if (typeof initial === 'number') return [name, numberOf(value as number)];
      return [name, name.endsWith('Time') ? sentTime(value as string) : value];
    }),
  ) as TrainingBatchData;
}
