import type { ScormInitializeReply, ScormUserKeyValues } from '#protocol/course-run/scorm';
import { scoreOf } from '#protocol/number-of';

/** An attempt at a course, as it stands; every change makes a new one. */
export interface ScormAttempt {
  readonly domainID: string;
  readonly userCode: string;
  readonly courseID: string;
  readonly communicationID: string | number | undefined;
  readonly userCourseDetailsID: string | number | undefined;
  /** Data elements in the order in which they came. */
  readonly values: Readonly<Record<string, string>>;
  /** Status and score when the course opened. */
  readonly oldCourseStatus: string;
  readonly oldScore: string;
  /** Status and score that the server has. */
  readonly status: string;
  readonly score: string;
  /** Status and score that the course has set since. */
  readonly newStatus: string;
  readonly newScore: string | undefined;
  readonly attempts: number;
  /** "resume" where the learner left a place or data, else "ab-initio". */
  readonly entry: 'resume' | 'ab-initio';
}

interface Learner {
  readonly id: string | number;
  readonly name: string;
  readonly domainID: string | number;
  readonly userCode: string;
}

/**
 * Begins an attempt with what the server has stored of it. Without that the course runs all the
 * same, but nothing of it can reach the server.
 */
export function openAttempt(
  learner: Learner,
  courseID: string | number,
  stored: ScormInitializeReply | undefined,
): ScormAttempt {
  const text = (value: string | number | null | undefined) => String(value ?? '');
  const status = text(stored?.lesson_status);
  const score = text(stored?.raw);
  const attempts = Number(stored?.assessmentAttempts) || 0;
  const isBegun = text(stored?.lesson_location) || text(stored?.suspend_data);
  return {
    domainID: String(learner.domainID),
    userCode: learner.userCode,
    courseID: String(courseID),
    communicationID: stored?.communicationid ?? undefined,
    userCourseDetailsID: stored?.userCourseDetailsID ?? undefined,
    values: {
      'cmi.suspend_data': text(stored?.suspend_data),
      'cmi.core.student_id': stored ? String(learner.id) : '',
      'cmi.core.student_name': stored ? learner.name : '',
      'cmi.core.score.raw': score,
      'cmi.core.lesson_status': status,
      'cmi.core.lesson_mode': '',
      'cmi.core.credit': text(stored?.credit),
      'cmi.core.lesson_location': text(stored?.lesson_location),
    },
    oldCourseStatus: status,
    oldScore: score,
    status,
    score,
    newStatus: '',
    newScore: undefined,
    attempts,
    entry: isBegun ? 'resume' : 'ab-initio',
  };
}

/** Continues an attempt with what an earlier window has left, and the server doesn't have yet. */
export function takeUp(
  attempt: ScormAttempt,
  left: Pick<ScormUserKeyValues, 'assessmentAttempts' | 'obj'>,
): ScormAttempt {
  // A package that begins anew empties its place and data; no status or score means none yet.
  const emptied = ['cmi.core.lesson_location', 'cmi.suspend_data'];
  // The session time isn't taken over: it belongs to the earlier window.
  const values = Object.entries(left.obj).filter(
    ([element, value]) =>
      (value !== '' || emptied.includes(element)) && element !== 'cmi.core.session_time',
  );
  const next = values.reduce(
    (one, [element, value]) => storeValue(one, element, value).attempt,
    attempt,
  );
  const isBegun = next.values['cmi.core.lesson_location'] || next.values['cmi.suspend_data'];
  return {
    ...next,
    attempts: Math.max(attempt.attempts, Number(left.assessmentAttempts) || 0),
    entry: isBegun ? 'resume' : 'ab-initio',
  };
}

/** Completed or passed; such a status is never overwritten. */
export function isFinal(status: string): boolean {
  return /^[cp][a-z0-9.,$;]+$/i.test(status);
}

export interface Stored {
  readonly attempt: ScormAttempt;
  /** Whether the server should hear of it at once. */
  readonly isUrgent: boolean;
}

/** What the attempt is after the course has set a value. */
export function storeValue(attempt: ScormAttempt, element: string, value: string): Stored {
  if (attempt.values[element] === value) return { attempt, isUrgent: false }; // nothing new
  let next = attempt;
  if (element === 'cmi.core.lesson_status') {
    if (isFinal(attempt.status) || isFinal(attempt.newStatus)) return { attempt, isUrgent: false };
    if (value !== attempt.status) next = { ...next, newStatus: value };
  }
  if (element === 'cmi.core.score.raw') {
    const isKnown = [attempt.score, attempt.newScore].some((known) => isSameScore(value, known));
    if (!isKnown) next = { ...next, newScore: value, attempts: attempt.attempts + 1 };
  }
  const isUrgent = next !== attempt;
  return { attempt: { ...next, values: { ...next.values, [element]: value } }, isUrgent };
}

/** What the attempt is after the server has taken these values: all, or those of some time ago. */
export function confirmAttempt(attempt: ScormAttempt, sent = attempt.values): ScormAttempt {
  const { newScore, newStatus } = attempt;
  const { 'cmi.core.lesson_status': status = '', 'cmi.core.score.raw': score = '' } = sent;
  return {
    ...attempt,
    // This window may have sent the record of another one, in which the course was completed.
    ...(isFinal(status) && { values: { ...attempt.values, 'cmi.core.lesson_status': status } }),
    status,
    newStatus: newStatus === status ? '' : newStatus,
    score,
    newScore: newScore === score ? undefined : newScore,
  };
}

/** The record that is stored and posted. */
export function attemptRecord(attempt: ScormAttempt): ScormUserKeyValues {
  return {
    domainid: attempt.domainID,
    userCode: attempt.userCode,
    courseID: attempt.courseID,
    communicationid: attempt.communicationID,
    userCourseDetailsID: attempt.userCourseDetailsID,
    score: attempt.oldScore,
    assessmentAttempts: attempt.attempts,
    oldCourseStatus: attempt.oldCourseStatus,
    obj: attempt.values,
    interactionid: '',
  };
}

/** Whether the server knows the attempt; without that nothing can be sent. */
export function isKnownToServer(attempt: ScormAttempt): boolean {
  return Boolean(Number(attempt.communicationID));
}

export function isSameScore(score: string, known: string | undefined): boolean {
  if (score === known) return true;
  return Boolean(known?.trim()) && score.trim() !== '' && scoreOf(score) === scoreOf(known);
}

/** Values that courses set whenever they close, even if the learner did nothing. */
const bookkeeping = ['cmi.core.session_time', 'cmi.core.exit'];

/** Whether a course has set nothing but such values since it had those `before`. */
export function isSameButTime(
  values: ScormAttempt['values'],
  before: ScormAttempt['values'],
): boolean {
  return Object.keys(values).every(
    (element) => bookkeeping.includes(element) || values[element] === before[element],
  );
}
