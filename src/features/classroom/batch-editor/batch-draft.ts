/*
 * Turns a stored batch into the values that the editor's form works with, and defines their types.
 * `readBatch` is the way in: it first brings the members of the record to the right types, then
 * reads sessions, trainers, organisers, addresses and documents into lists as the page shows them.
 * Stored values may be missing or of another type, so the small helpers turn what they can't use
 * into an empty text, an empty list or a default. A copy goes the same way, but loses its ids and
 * its trainers.
 */
import {
  type BatchTiming,
  type BatchTrainer,
  newBatch,
  noOrganiser,
  type Organiser,
  type StoredBatch,
  type TrainerAnswer,
  type TrainerPriority,
  type TrainingBatchData,
  type UploadedDocument,
} from '#protocol/classroom/batches';
import { storedDay } from '#protocol/dates';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';

/** The people for whom a document is. */
export type Side = 'User' | 'Trainer';

/** A trainer of a session, in the server's words. */
export interface TrainerDraft extends BatchTrainer {
  readonly trainerName: string;
  readonly trainerType: TrainerPriority;
  readonly trainerStatus: TrainerAnswer;
  readonly rejectionReason: string;
}

/** A session in the form. Days are written "2026-03-09", times "09:00". */
export interface SessionDraft {
  /**
   * 0 for a session that isn't stored yet, which includes the sessions of a copy.
   */
  timing_ID: number;
  sessionName: string;
  sessionStartDate: string;
  sessionStartTime: string;
  sessionEndDate: string;
  sessionEndTime: string;
  attendanceBeforeHours: string;
  attendanceAfterHours: string;
  isPreAssessment: boolean;
  isPostAssessment: boolean;
  /** Ids of assessments; 0 where none is chosen yet. */
  preAssessments: number[];
  postAssessments: number[];
  batchTrainer: readonly TrainerDraft[];
}

/**
 * The members of the record that the draft leaves out or holds in another shape. Omitting them
 * only affects the type: `readBatch` spreads the whole record, so those it doesn't replace are
 * still in the object at run time.
 */
type Lists =
  | 'batchPostAssessmentData'
  | 'batchPreAssessmentData'
  | 'batchTiming'
  | 'generalDocuments'
  | 'managerFeedback'
  | 'orgDetails'
  | 'trainingDocuments';

/** The values of the editor. Most are as in the record, but lists are as the page shows them. */
export interface BatchDraft extends Omit<TrainingBatchData, Lists> {
  sessions: SessionDraft[];
  preAssessments: number[];
  postAssessments: number[];
  organisers: Organiser[];
  managerFeedback: { form: number; period: string }[];
  toEmailAdd: ReadonlySet<string>;
  ccEmailAdd: ReadonlySet<string>;
  documents: readonly UploadedDocument[];
  /** Ids of documents in the library. */
  libraryDocuments: Readonly<Record<Side, ReadonlySet<string>>>;
  /** Chosen files that aren't added to the batch yet. */
  files: Record<Side, File | string>;
}

export type BatchMode = 'new' | 'modify' | 'copy';

/**
 * A function and not a constant, so that each new session has its own arrays. Both ticks are on
 * with the id 0, meaning that a choice is offered but none is made.
 */
export const newSession = (): SessionDraft => ({
  timing_ID: 0,
  sessionName: '',
  sessionStartDate: '',
  sessionStartTime: '',
  sessionEndDate: '',
  sessionEndTime: '',
  attendanceBeforeHours: '',
  attendanceAfterHours: '',
  isPreAssessment: true,
  isPostAssessment: true,
  preAssessments: [0],
  postAssessments: [0],
  batchTrainer: [],
});

/**
 * Null, undefined, booleans and objects become ""; the number 5 becomes "5".
 */
const text = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : '';

export const formDay = (value: unknown) => storedDay(text(value));

/**
 * A time such as "9:00", "02:30 PM" or "2026-03-09T14:30:00" with 24 hours. Seconds show only if
 * there are any.
 */
export const formTime = (value: unknown) => {
  // The hour must be followed by a colon, so in "2026-03-09T14:30:00" the date is passed over and
  // the match starts at 14.
  const found = /(\d\d?)(:\d\d)(:\d\d)?\s*([AP]\.?M)?/i.exec(text(value));
  if (!found) return '';
  const [, hour, minutes = '', seconds = '', half = ''] = found;
  // The remainder turns 12 into 0 before the afternoon's 12 is added: "12:15 AM" gives 00:15,
  // "12:15 PM" gives 12:15 and "02:30 PM" gives 14:30.
  const hours = half ? (Number(hour) % 12) + (/^p/i.test(half) ? 12 : 0) : Number(hour);
  return String(hours).padStart(2, '0') + minutes + (seconds === ':00' ? '' : seconds);
};

/**
 * Adds the seconds that `formTime` left out: "09:00" becomes "09:00:00". A text that already has
 * seconds, or is empty, stays as it is.
 */
export const sentTime = (time: string) => (/^\d\d:\d\d$/.test(time) ? `${time}:00` : time);

/**
 * The record with members of the right types, since the server may write them otherwise. An id of 0
 * means none.
 */
function typed(record: StoredBatch): TrainingBatchData {
  const own = structuredClone(newBatch); // a copy, since forms mark the rows of its lists
  // The members of `newBatch` decide which names are kept and, by the type of their initial value,
  // how each is converted. Members that it doesn't have are dropped from the record.
  const members = Object.entries(own).map(([name, initial]): [string, unknown] => {
    // Null counts as missing, so the initial value steps in; 0, false and "" are kept.
    const value = record[name as keyof StoredBatch] ?? initial;
    if (typeof initial === 'boolean') return [name, isOn(value)];
    if (typeof initial === 'number') return [name, numberOf(value as number)];
    // A member that starts as null holds an id or nothing, so a stored 0 becomes null again.
    if (initial === null) return [name, numberOf((value ?? 0) as number) || null];
    return [name, typeof initial === 'string' ? text(value) : value];
  });
  return Object.fromEntries(members) as TrainingBatchData;
}

/** The record with days and times as the form needs them. */
function withFormMoments(batch: TrainingBatchData): TrainingBatchData {
  // Goes by the end of the name: a new member ending in "Date" or "Time" is converted without
  // further code.
  const members = Object.entries<unknown>(batch).map(([name, value]) => {
    if (name.endsWith('Date')) return [name, formDay(value)];
    return [name, name.endsWith('Time') ? formTime(value) : value];
  });
  return Object.fromEntries(members) as TrainingBatchData;
}

/** The whole numbers in a text that is joined by ",". */
const idsIn = (ids: unknown) =>
  text(ids)
    .split(',')
    .filter((id) => /^\s*\d+\s*$/.test(id))
    .map(Number);

/**
 * The form needs at least one row to choose in, so an empty list becomes a single 0.
 */
const orFirst = (ids: readonly number[]) => (ids.length ? [...ids] : [0]);
/**
 * "0" and "" aren't links, but "0,62" is.
 */
const isLinked = (ids: unknown) => idsIn(ids).some((id) => id > 0);

/**
 * Translates the stored words into the codes of the form. The type is compared in capitals, and a
 * word other than PRIMARY and SECONDARY gives "3".
 */
function readTrainer(stored: BatchTrainer): TrainerDraft {
  const type = text(stored.trainerType).toUpperCase();
  // These words must match exactly; others, and an empty status, count as no response.
  const answers: Readonly<Record<string, TrainerAnswer>> = {
    Accepted: 'ACCEPT',
    Rejected: 'REJECT',
    Cancelled: 'CANCEL',
  };
  const trainerStatus = answers[text(stored.trainerStatus)] ?? 'No Response';
  const reason = text(stored.rejectionReason);
  // A reason is kept only with a refusal or cancellation, and "-" stands for none.
  const hasReason = trainerStatus === 'REJECT' || trainerStatus === 'CANCEL';
  return {
    trainer_ID: numberOf(stored.trainer_ID),
    trainerName: text(stored.trainerName),
    trainerType: type === 'PRIMARY' ? '1' : type === 'SECONDARY' ? '2' : '3',
    trainerStatus,
    rejectionReason: hasReason && reason !== '-' ? reason : '',
    noTrainerAccept: numberOf(stored.noTrainerAccept ?? 0),
    isAutoAccept: isOn(stored.isAutoAccept),
    isTrainerHide: isOn(stored.isTrainerHide),
  };
}

/**
 * A copied session keeps its days, times and assessments, but gets the id 0 and no trainers, so
 * their answers to the old batch don't carry over. Trainers whose id is 0 are left out in either
 * case. The two ticks are derived from the ids: "0" leaves a tick off, though the list still has
 * its one row.
 */
function readSession(stored: Partial<BatchTiming>, isCopy: boolean): SessionDraft {
  const { post_Assessment_ID: post, pre_Assessment_ID: pre } = stored;
  const trainers = isCopy ? [] : (stored.batchTrainer ?? []);
  return {
    timing_ID: isCopy ? 0 : numberOf(stored.timing_ID),
    sessionName: text(stored.sessionName),
    sessionStartDate: formDay(stored.sessionStartDate),
    sessionStartTime: formTime(stored.sessionStartTime),
    sessionEndDate: formDay(stored.sessionEndDate),
    sessionEndTime: formTime(stored.sessionEndTime),
    attendanceBeforeHours: text(stored.attendanceBeforeHours),
    attendanceAfterHours: text(stored.attendanceAfterHours),
    isPreAssessment: isLinked(pre),
    isPostAssessment: isLinked(post),
    preAssessments: orFirst(idsIn(pre)),
    postAssessments: orFirst(idsIn(post)),
    batchTrainer: trainers.filter((one) => numberOf(one.trainer_ID)).map(readTrainer),
  };
}

/**
 * Accepts both separators and removes blanks, gaps and repetitions: "a; b,,a" gives a and b.
 */
const addresses = (joined: string) =>
  new Set(
    joined
      .split(/[,;]/)
      .map((one) => one.trim())
      .filter(Boolean),
  );

/** The form's values for a stored batch; `{}` for a new one. */
export function readBatch(stored: StoredBatch, mode: BatchMode): BatchDraft {
  // Comes first, since what follows relies on the types, for example when it calls `map` on lists.
  const batch = typed(stored);
  const isCopy = mode === 'copy';
  const sessions = batch.batchTiming.map((one) => readSession(one, isCopy));
  const { orgEmail, orgName, orgPhone } = batch;
  // Fills up missing members, then drops rows in which everything is empty. If none is left, the
  // single organiser in the record's own members takes the one row below.
  const organisers = batch.orgDetails
    .map((one) => ({ ...noOrganiser, ...one }))
    .filter((one) => Object.values(one).some(Boolean));
  // Entries without an id aren't links to the library. The ids become texts, as the sets in the
  // draft hold them.
  const linkedTo = (side: Side) =>
    new Set(
      batch.trainingDocuments
        .filter((one) => numberOf(one.trainingDocumentID ?? 0) && isFor(side, one))
        .map((one) => String(one.trainingDocumentID)),
    );
  // Ids count even where the record's ticks are off: with "61" stored for the batch, both
  // `isLinkAssessment` and `isLinkBatchAssess` come out true. Ids in a session switch on the first
  // only.
  const ofBatch = isLinked(batch.pre_AssessmentIDs) || isLinked(batch.post_AssessmentIDs);
  const ofSessions = sessions.some((one) => one.isPreAssessment || one.isPostAssessment);
  // The spread record has to stay first, because the members after it replace its values. Unless a
  // batch is modified, its id becomes 0 and its mail counts as not sent; spreading `false` adds
  // nothing.
  return {
    ...withFormMoments(batch),
    ...(mode !== 'modify' && { trainingBatchID: 0, mailSent: false }),
    trainerFeedbackFormID: batch.trainerFeedbackFormID || (batch.tainerFF_ID ?? 0),
    userFeedbackFormID: batch.userFeedbackFormID || (batch.taineeFF_ID ?? 0),
    isLinkAssessment: batch.isLinkAssessment || ofBatch || ofSessions,
    isLinkBatchAssess: batch.isLinkBatchAssess || ofBatch,
    sessions: sessions.length ? sessions : [newSession()],
    preAssessments: orFirst(idsIn(batch.pre_AssessmentIDs)),
    postAssessments: orFirst(idsIn(batch.post_AssessmentIDs)),
    organisers: organisers.length ? organisers : [{ orgName, orgEmail, orgPhone }],
    managerFeedback: batch.managerFeedback.map(({ Period, Ref_ff_ID }) => ({
      form: numberOf(Ref_ff_ID),
      period: text(Period),
    })),
    toEmailAdd: addresses(batch.sendReportToEmail),
    ccEmailAdd: addresses(batch.sendReportCCEmail),
    documents: batch.generalDocuments.filter(({ documentName }) => documentName),
    libraryDocuments: { User: linkedTo('User'), Trainer: linkedTo('Trainer') },
    files: { User: '', Trainer: '' },
  };
}

/** Whether a document is for these people. Any word but that for users means trainers. */
export const isFor = (side: Side, { userOrTrainer }: { readonly userOrTrainer?: string | null }) =>
  (text(userOrTrainer).toUpperCase() === 'USER') === (side === 'User');
