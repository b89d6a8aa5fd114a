import type { CourseStatusUpdate, ScormUserKeyValues } from '#protocol/course-run/scorm';
import { isFinal } from '#protocol/course-run/scorm-attempt';

/** Local storage, or what stands for it. */
export type TextStore = Pick<Storage, 'getItem' | 'setItem' | 'removeItem'>;

/** Who learned, as records and signatures name him. */
export interface Learner {
  readonly domainID: string;
  readonly userCode: string;
}

/** What describes the attempt whose progress waits. */
export const contextKeys = [
  'courseId',
  'courseName',
  'APIError',
  'lesson_status',
  'lesson_score',
  'communicationid',
  'courseLaunchEnvironment',
] as const;
export type Context = Readonly<Partial<Record<(typeof contextKeys)[number], string>>>;

/**
 * Progress that the server doesn't have yet: a whole record, single values, or the status of a
 * course without values.
 */
export interface Waiting {
  readonly kind: 'record' | 'values' | 'status';
  readonly owner: Learner;
  /** The stored text; only what equals it has been sent. */
  readonly text: string;
  readonly context: Context;
}

/** What was sent. A record names its learner and attempt itself; other texts need theirs. */
type Sent = Pick<Waiting, 'kind' | 'text'> | Waiting;

/** Where course windows leave what the server didn't take. */
const places = { record: 'UserKeyValues', values: 'pending_SCORM_data' } as const;
const queueKey = 'waitingProgress';
const ownerKey = 'pendingProgressOwner';

/** Single values name nobody: this keeps with them who was signed in. */
export function labelValues(storage: TextStore, learner: Learner): void {
  if (!storage.getItem(places.values)) storage.removeItem(ownerKey);
  else if (!storage.getItem(ownerKey)) storage.setItem(ownerKey, JSON.stringify(learner));
}

/** All that waits for this learner, single values first: a whole record is newer. */
export function waitingFor(storage: TextStore, learner: Learner): Waiting[] {
  const all = [...readQueue(storage), ...readPlaces(storage, learner)];
  return (['values', 'record', 'status'] as const).flatMap((kind) =>
    all.filter((waiting) => waiting.kind === kind && isSame(waiting.owner, learner)),
  );
}

/**
 * Makes room for this learner and, where one is named, for this attempt: what other learners and
 * attempts left moves into the queue. Whoever writes the places calls it before.
 */
export function setAsideOthers(
  storage: TextStore,
  learner: Learner,
  communicationID?: string | number,
): void {
  for (const waiting of readPlaces(storage, learner)) {
    const isOther = communicationID && String(communicationID) !== attemptOf(waiting);
    if (isSame(waiting.owner, learner) && !isOther) continue;
    enqueue(storage, waiting);
    emptyPlace(storage, waiting);
  }
  labelValues(storage, learner);
}

/**
 * Keeps the record of an attempt that runs, in place of what it kept before. What another window
 * has left there meanwhile moves into the queue.
 */
export function keepRecord(
  storage: TextStore,
  learner: Learner,
  text: string,
  before: string,
): void {
  const present = storage.getItem(places.record) ?? '';
  if (text && present === text) return;
  if (present !== before) {
    if (before) drop(storage, { kind: 'record', text: before });
    for (const waiting of readPlaces(storage, learner)) {
      if (waiting.kind === 'record') enqueue(storage, waiting);
    }
  }
  storage.setItem(places.record, text);
}

/** The learner's records of this attempt that the server doesn't have yet, oldest first. */
export function takeRecords(
  storage: TextStore,
  learner: Learner,
  communicationID: string | number,
): ScormUserKeyValues[] {
  const left = waitingFor(storage, learner).filter(
    (waiting) => waiting.kind === 'record' && attemptOf(waiting) === String(communicationID),
  );
  for (const waiting of left) drop(storage, waiting);
  return left
    .map(({ text }) => JSON.parse(text) as Partial<ScormUserKeyValues>)
    .filter((record): record is ScormUserKeyValues => record.obj !== undefined);
}

/**
 * Adds what has no place of its own, such as the status of a film that was watched. It replaces
 * older news of the same thing, but never those of its completion. False where these stay alone.
 */
export function enqueue(storage: TextStore, waiting: Waiting): boolean {
  const news = newsOf(waiting);
  const queue = readQueue(storage).map((one) => ({ one, ...newsOf(one) }));
  const older = queue.filter(
    ({ one, thing }) => thing !== '' && thing === news.thing && isSame(one.owner, waiting.owner),
  );
  const isDone = !isFinal(news.status) && older.some(({ status }) => isFinal(status));
  if (isDone && waiting.kind === 'status') return false;
  const kept = isDone ? queue : queue.filter((one) => !older.includes(one));
  writeQueue(storage, [...kept.map(({ one }) => one), waiting]);
  return true;
}

/** Whether exactly this text still waits. */
export function isWaiting(storage: TextStore, sent: Sent): boolean {
  return isInPlace(storage, sent) || readQueue(storage).some((waiting) => isThat(waiting, sent));
}

/** Drops what was sent, wherever it lies, unless something newer stands there by now. */
export function drop(storage: TextStore, sent: Sent): void {
  writeQueue(
    storage,
    readQueue(storage).filter((waiting) => !isThat(waiting, sent)),
  );
  if (isInPlace(storage, sent)) emptyPlace(storage, sent);
}

/** Keeps only some of the single values that were tried. */
export function replaceValues(storage: TextStore, sent: Waiting, text: string): Waiting {
  const left = { ...sent, text };
  writeQueue(
    storage,
    readQueue(storage).map((waiting) => (isThat(waiting, sent) ? left : waiting)),
  );
  if (isInPlace(storage, sent)) storage.setItem(places.values, text);
  return left;
}

/** Empties the description of an attempt once nothing of it waits, as far as it is unchanged. */
export function dropContext(storage: TextStore, { context }: Waiting): void {
  if (Object.values(places).some((key) => storage.getItem(key))) return;
  for (const key of contextKeys) {
    if (key === 'courseLaunchEnvironment') continue;
    if ((storage.getItem(key) ?? '') === (context[key] ?? '')) storage.setItem(key, '');
  }
}

/** The attempt's id on the server. */
export function attemptOf({ context, kind, text }: Waiting): string {
  if (kind !== 'record') return context.communicationid ?? '';
  return String((parse(text) as Partial<ScormUserKeyValues> | null)?.communicationid ?? '');
}

/** What a text is about, as far as a newer one can replace it, and the status that it tells. */
function newsOf(waiting: Waiting): { readonly thing: string; readonly status: string } {
  if (waiting.kind === 'status') {
    const { Course_Status = '', CourseID = '' } =
      (parse(waiting.text) as Partial<CourseStatusUpdate> | null) ?? {};
    return { thing: CourseID ? `course ${CourseID}` : '', status: Course_Status };
  }
  const attempt = waiting.kind === 'record' && attemptOf(waiting);
  const record = parse(waiting.text) as Partial<ScormUserKeyValues> | null;
  const status = record?.obj?.['cmi.core.lesson_status'] ?? '';
  return { thing: attempt ? `attempt ${attempt}` : '', status };
}

/** Two learners, or two attempts, may leave the same single values: "completed" is a common one. */
function isThat(waiting: Waiting, sent: Sent): boolean {
  if (waiting.kind !== sent.kind || waiting.text !== sent.text) return false;
  if (!('owner' in sent)) return true;
  return isSame(waiting.owner, sent.owner) && attemptOf(waiting) === attemptOf(sent);
}

function isInPlace(storage: TextStore, sent: Sent): boolean {
  const { owner = { domainID: '', userCode: '' } } = sent as Partial<Waiting>;
  return readPlaces(storage, owner).some((waiting) => isThat(waiting, sent));
}

function emptyPlace(storage: TextStore, { kind }: Sent): void {
  if (kind === 'status') return;
  storage.setItem(places[kind], '');
  if (kind === 'values') storage.removeItem(ownerKey);
}

function readPlaces(storage: TextStore, present: Learner): Waiting[] {
  const context = Object.fromEntries(contextKeys.map((key) => [key, storage.getItem(key) ?? '']));
  const found: Waiting[] = [];
  const values = storage.getItem(places.values);
  if (values) {
    const owner = (parse(storage.getItem(ownerKey)) as Learner | null) ?? present;
    found.push({ kind: 'values', owner, text: values, context });
  }
  const record = storage.getItem(places.record);
  if (record) {
    const { domainid = present.domainID, userCode = present.userCode } =
      (parse(record) as Partial<ScormUserKeyValues> | null) ?? {};
    const owner = { domainID: String(domainid), userCode };
    found.push({ kind: 'record', owner, text: record, context });
  }
  return found;
}

function readQueue(storage: TextStore): Waiting[] {
  return (parse(storage.getItem(queueKey)) as Waiting[] | null) ?? [];
}

function writeQueue(storage: TextStore, queue: readonly Waiting[]): void {
  if (queue.length) storage.setItem(queueKey, JSON.stringify(queue));
  else storage.removeItem(queueKey);
}

function isSame(one: Learner, other: Learner): boolean {
  return one.domainID === other.domainID && one.userCode === other.userCode;
}

/** Null for nothing, and for a text that is no JSON. */
export function parse(text: string | null): unknown {
  try {
    return text ? JSON.parse(text) : null;
  } catch {
    return null;
  }
}
