import {
  choicesOverLatest,
  knownAgain,
  overLatest,
  rowsOverLatest,
} from '#ui/edit-form/over-latest';
import { equivalentsOverLatest } from '#ui/equivalence-approach/equivalence-rows';
import { managersOverLatest } from '#ui/manager-feedback/manager-feedback';
import type { BatchDraft, SessionDraft, TrainerDraft } from './batch-draft';

/** A trainer's answer belongs to what he was asked. */
const answerParts = ['trainerStatus', 'rejectionReason', 'trainerType', 'isAutoAccept'] as const;

const trainerOver = (entered: TrainerDraft, opened: TrainerDraft, latest: TrainerDraft) =>
  overLatest(entered, opened, latest, answerParts);

/** The times when something is open or ends, by how their members begin. */
const windows = [
  'trainingAccept',
  'selfNomination',
  'sendNomination',
  'trainingClosure',
  'waitingList_',
];

/** A window's days and times come from one person, and with them whether it is open at all. */
const windowsOf = (batch: BatchDraft) =>
  windows.map((start) =>
    (Object.keys(batch) as (keyof BatchDraft)[]).filter((name) => name.startsWith(start)),
  );

/** Days and times have to fit one another, so they all come from the same person. */
const momentsOf = <Values extends object>(values: Values) =>
  (Object.keys(values) as (keyof Values)[]).filter((name) => /(Date|Time)$/.test(String(name)));

type Linked = Pick<BatchDraft, 'postAssessments' | 'preAssessments'>;

/** The assessments of a session or the whole batch. */
function assessmentsOver(entered: Linked, opened: Linked, latest: Linked): Linked {
  const idsIn = (name: keyof Linked) =>
    choicesOverLatest(entered[name], opened[name], latest[name], 0);
  return { preAssessments: idsIn('preAssessments'), postAssessments: idsIn('postAssessments') };
}

const isAny = (assessments: readonly number[]) => assessments.some(Boolean);

/** Whoever changes the whole batch's assessments also says whether it has any. */
const linkParts = ['isLinkBatchAssess', 'preAssessments', 'postAssessments'] as const;

/** Assessments before or after a session are switched on if it has any. */
function sessionOver(entered: SessionDraft, opened: SessionDraft, latest: SessionDraft) {
  const session = overLatest(entered, opened, latest, momentsOf(entered));
  const linked = assessmentsOver(entered, opened, latest);
  return {
    ...session,
    ...linked,
    isPreAssessment: session.isPreAssessment || isAny(linked.preAssessments),
    isPostAssessment: session.isPostAssessment || isAny(linked.postAssessments),
    batchTrainer: rowsOverLatest(
      entered.batchTrainer,
      opened.batchTrainer,
      latest.batchTrainer,
      ({ trainer_ID }) => trainer_ID,
      trainerOver,
    ),
  };
}

/** New sessions with their ids, if a save has stored them though its answer got lost. */
function withIDs(
  entered: readonly SessionDraft[],
  opened: readonly SessionDraft[],
  latest: readonly SessionDraft[],
): SessionDraft[] {
  const known = new Set(opened.map(({ timing_ID }) => timing_ID));
  const added = latest.filter(({ timing_ID }) => !known.has(timing_ID));
  const look = (session: SessionDraft) =>
    JSON.stringify([session.sessionName, ...momentsOf(session).map((name) => session[name])]);
  return knownAgain(
    entered,
    added,
    (session, one) => !session.timing_ID && look(session) === look(one),
    (session, { timing_ID }) => ({ ...session, timing_ID }),
  );
}

/** A batch as colleagues and its trainers have left it, with what was changed in the form. */
export function batchOverLatest(
  entered: BatchDraft,
  opened: BatchDraft,
  latest: BatchDraft,
): BatchDraft {
  const [own, before, now] = [entered, opened, latest].map((one) => one.libraryDocuments);
  const stored = new Set(latest.sessions.map(({ timing_ID }) => timing_ID));
  const batch = overLatest(entered, opened, latest, ...windowsOf(entered), linkParts);
  const linked = assessmentsOver(entered, opened, latest);
  // A stored batch may have assessments that are switched off.
  const isOn = (name: 'isBatchPostAssess' | 'isBatchPreAssess', assessments: readonly number[]) =>
    batch[name] || (isAny(assessments) && (entered[name] || latest[name]));
  const sessions = rowsOverLatest(
    withIDs(entered.sessions, opened.sessions, latest.sessions),
    opened.sessions,
    latest.sessions,
    ({ timing_ID }) => timing_ID,
    sessionOver,
    // One that a colleague has deleted, but that was changed here, is added anew.
  ).map((one) => (stored.has(one.timing_ID) ? one : { ...one, timing_ID: 0 }));
  return {
    ...batch,
    ...linked,
    isBatchPreAssess: isOn('isBatchPreAssess', linked.preAssessments),
    isBatchPostAssess: isOn('isBatchPostAssess', linked.postAssessments),
    isLinkAssessment:
      batch.isLinkAssessment ||
      [...(batch.isLinkBatchAssess ? [linked] : []), ...sessions].some((one) =>
        isAny([...one.preAssessments, ...one.postAssessments]),
      ),
    ...(entered.equivalence !== opened.equivalence && {
      equivalence: equivalentsOverLatest(
        entered.equivalence,
        opened.equivalence,
        latest.equivalence,
      ),
    }),
    ...(own && before && now && { libraryDocuments: overLatest(own, before, now) }),
    managerFeedback: managersOverLatest(
      entered.managerFeedback,
      opened.managerFeedback,
      latest.managerFeedback,
    ),
    organisers: rowsOverLatest(
      entered.organisers,
      opened.organisers,
      latest.organisers,
      ({ orgEmail, orgName }) => orgName || orgEmail,
    ),
    documents: rowsOverLatest(
      entered.documents,
      opened.documents,
      latest.documents,
      ({ post_TrainingDoc, pre_TrainingDoc, userOrTrainer }) =>
        [pre_TrainingDoc, post_TrainingDoc, userOrTrainer].join('|'),
    ),
    sessions,
  };
}
