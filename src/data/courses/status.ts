/** What can be said of anything one learns, answers or attends. */
export type Progress = 'done' | 'begun' | 'open' | 'missed';

export interface Status {
  /** The progress; null for an unknown word. */
  readonly progress: Progress | null;
  /** The text that says so. */
  readonly text: string;
}

const meanings: Readonly<Record<string, readonly [Progress, string]>> = {
  completed: ['done', 'COMPLETED'],
  pass: ['done', 'PASS'],
  passed: ['done', 'PASS'],
  attended: ['done', 'ATTENDED'],
  accepted: ['done', 'ACCEPTED'],
  inprogress: ['begun', 'IN_PROGRESS'],
  incomplete: ['begun', 'IN_PROGRESS'],
  notstarted: ['open', 'NOT_STARTED'],
  notattempted: ['open', 'Not Attempted'],
  noresponse: ['open', 'No Response'],
  cancelled: ['open', 'CANCELLED'],
  fail: ['missed', 'FAIL'],
  failed: ['missed', 'FAILED'],
  notattended: ['missed', 'Not Attended'],
  rejected: ['missed', 'DECLINED'],
};

/**
 * What the server's word means, however it is spelt: for courses, learning paths, assessments,
 * trainings and reports. "Equivalent completed" counts as completed only in some editions.
 */
export function readStatus(status = '', countsEquivalent = true): Status {
  const word = status.toLowerCase().replace(/\s/g, '');
  const known = meanings[word];
  if (known) return { progress: known[0], text: known[1] };
  const isDone = countsEquivalent && /^(?!in|not).+(complete|pass)/.test(word);
  return isDone ? { progress: 'done', text: 'COMPLETED' } : { progress: null, text: status };
}

/** Whether it counts as done only because the learner has done something equivalent. */
export function countsByAnother(status = ''): boolean {
  return /^equivalent/i.test(status.trim());
}
