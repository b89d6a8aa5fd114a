/*
 * Judges a draft of a batch and returns its faults as data: the field, the place in a list and a
 * message key. `batchFaults` goes through the form from top to bottom, asks `offers` which parts
 * the template shows, and calls `sessionFaults` for each session. Days and times are joined by
 * `moment` into text that can be compared directly. The draft is only read, and one fault doesn't
 * keep the others from being found.
 */
import { type BatchDraft, sentTime, type SessionDraft } from './batch-draft';

/** Whether the batch's template has a section, or a field of it. */
export type Offers = (block: string, field?: string) => boolean;

export interface BatchFault {
  readonly field: keyof BatchDraft;
  /** The place of the faulty row in its list. */
  readonly row?: number;
  /**
   * The field within that row, such as `sessionStartDate` or `orgEmail`.
   */
  readonly part?: string;
  readonly message: string;
  /** The session's number for the message. */
  readonly number?: number;
}

/**
 * With the year first, as in 2026-03-09, the order of the texts is the order in time. If the day
 * or the time is missing the result is empty, and callers then skip the comparison.
 */
const moment = (day: string, time: string) => (day && time ? `${day} ${sentTime(time)}` : '');

/** The faults in a session's time. It can't begin before the one before has ended. */
export function sessionFaults(sessions: readonly SessionDraft[], at: number): BatchFault[] {
  const session = sessions[at];
  if (!session) return [];
  const start = moment(session.sessionStartDate, session.sessionStartTime);
  const end = moment(session.sessionEndDate, session.sessionEndTime);
  // The first session has none before it, which leaves `lastEnd` empty. Others are compared with
  // their direct neighbour only.
  const before = sessions[at - 1];
  const lastEnd = before ? moment(before.sessionEndDate, before.sessionEndTime) : '';
  const faults: BatchFault[] = [];
  const add = (part: keyof SessionDraft, message: string) =>
    faults.push({ field: 'sessions', row: at, part, message, number: at + 1 });
  if (start && lastEnd && lastEnd >= start)
    add('sessionStartDate', 'STARTTIMECANTLASSTHANSESSONENDTIME');
  // Equal moments are a fault too, so a session needs some length.
  if (start && end && end <= start) add('sessionEndDate', 'SESSIONENDDATECANTLESSTHANSTARTDATE');
  return faults;
}

/**
 * Wants one @ and a dot somewhere after it, so 'rosa' and 'rosa@quay' both fail.
 */
export const mailShape = /^[^\s@;<>]+@[^\s@;<>]+\.[^\s@;<>]+$/;
const isMail = (text: string) => mailShape.test(text);

/**
 * Keeps the names of those fields that hold text. The others turn into `never` and drop out of the
 * union, so the table below can't name a field that isn't text.
 */
type TextField = {
  [Field in keyof BatchDraft]: BatchDraft[Field] extends string ? Field : never;
}[keyof BatchDraft];
type Moment = readonly [day: TextField, time: TextField];

/** The moments of a batch, each with the one that it ends, if there is one. */
const moments: readonly {
  readonly start?: Moment;
  readonly end: Moment;
  /**
   * Without this function a moment is judged under every template.
   */
  readonly isShown?: (batch: BatchDraft, offers: Offers) => boolean;
}[] = [
  {
    start: ['trainingAcceptStartDate', 'trainingAcceptStartTime'],
    end: ['trainingAcceptEndDate', 'trainingAcceptEndTime'],
  },
  {
    start: ['selfNominationStartDate', 'selfNominationStartTime'],
    end: ['selfNominationEndDate', 'selfNominationEndTime'],
    isShown: ({ selfNomination }, offers) => selfNomination && offers('Enroll', 'Can User Enroll'),
  },
  {
    start: ['sendNominationStartDate', 'sendNominationStartTime'],
    end: ['sendNominationEndDate', 'sendNominationEndTime'],
    isShown: ({ sendNomination }, offers) =>
      sendNomination && offers('Nominate', 'Can Manager Nominate'),
  },
  { end: ['trainingClosureDate', 'trainingClosureTime'] },
  {
    end: ['waitingList_Rejection_Date', 'waitingList_Rejection_Time'],
    isShown: (_, offers) => offers('Seating Capacity', 'Waiting List Rejection DateTime'),
  },
];

/** The faults of the form, in the order of its fields. Hidden ones don't count. */
export function batchFaults(batch: BatchDraft, offers: Offers): BatchFault[] {
  const faults: BatchFault[] = [];
  // Takes any value and looks only at whether it is truthy, so 0, null and an empty text all count
  // as missing.
  const check = (isRight: unknown, field: keyof BatchDraft, message: string) => {
    if (!isRight) faults.push({ field, message });
  };
  const details = (field: string) => offers('Training Details', field);
  if (details('Batch Name')) check(batch.training_ID, 'training_ID', 'BATCH_NAME_MISSING');
  // Not tied to the template, unlike the name above: a category is always needed, as is the
  // language.
  check(batch.categoryID, 'categoryID', 'BATCH_CATEGORY_MISSING');
  if (batch.isLinkedWithPrevious && details('Link With Previous training'))
    check(batch.prev_Training_ID, 'prev_Training_ID', 'BATCH_PREVIOUS_MISSING');
  check(batch.language_ID, 'language_ID', 'BATCH_LANGUAGE_MISSING');

  for (const [at, session] of batch.sessions.entries()) {
    const needed = [
      ['sessionName', 'SESSION_NAME_MISSING'],
      ['sessionStartDate', 'SESSION_START_DAY_MISSING'],
      ['sessionStartTime', 'SESSION_START_TIME_MISSING'],
      ['sessionEndDate', 'SESSION_END_DAY_MISSING'],
      ['sessionEndTime', 'SESSION_END_TIME_MISSING'],
    ] as const;
    // A text of nothing but spaces counts as missing.
    const missing = needed.filter(([part]) => !session[part].trim());
    // An incomplete moment is reported here as missing and skipped by `sessionFaults`, so it isn't
    // blamed twice.
    faults.push(
      ...missing.map(([part, message]) => ({
        field: 'sessions' as const,
        row: at,
        part,
        message,
        number: at + 1,
      })),
      ...sessionFaults(batch.sessions, at),
    );
  }

  if (offers('Seating Capacity'))
    check(Number(batch.capacity) > 0, 'capacity', 'BATCH_SEATS_MISSING');

  for (const { start, end, isShown } of moments) {
    // Compares with false because the result is undefined for entries without `isShown`, and those
    // must go on.
    if (isShown?.(batch, offers) === false) continue;
    const [opens, closes] = [start, end].map((one) => {
      if (!one) return '';
      const [day, time] = one;
      const [onDay, atTime] = [batch[day], batch[time]];
      // Day and time belong together: 09:00 without a day is a fault, but leaving both empty is
      // allowed.
      check(onDay || !atTime, day, 'BATCH_DAY_MISSING');
      check(atTime || !onDay, time, 'BATCH_TIME_MISSING');
      return moment(onDay, atTime);
    });
    // Judged only when both ends are complete. A window that closes at the moment it opens is a
    // fault as well, shown at the closing day.
    check(!opens || !closes || opens < closes, end[0], 'BATCH_WINDOW_REVERSED');
  }

  if (batch.isCertAvailable && offers('Certificate', 'Certificate Available'))
    check(batch.certificate_ID, 'certificate_ID', 'BATCH_CERTIFICATE_MISSING');
  for (const name of ['toEmailAdd', 'ccEmailAdd'] as const) {
    const isShown =
      name === 'toEmailAdd' ? offers('Send Report') : offers('Send Report', 'Send ReportCC');
    // An empty list passes, so a report needs no address, but one wrong address is enough for a
    // fault.
    if (isShown) check([...batch[name]].every(isMail), name, 'BATCH_MAIL_WRONG');
  }
  for (const [row, { orgEmail }] of batch.organisers.entries()) {
    // The address is optional, and spaces around it are ignored.
    const isRight = !orgEmail.trim() || isMail(orgEmail.trim());
    if (!isRight)
      faults.push({ field: 'organisers', row, part: 'orgEmail', message: 'BATCH_MAIL_WRONG' });
  }
  return faults;
}
