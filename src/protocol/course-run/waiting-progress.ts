import { copy, nextMoment, restore } from '#protocol/course-run/lasting-copy';
import type { CourseStatusUpdate, ScormUserKeyValues } from '#protocol/course-run/scorm';
import { isFinal } from '#protocol/course-run/scorm-attempt';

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
  /** How often the server has refused it in a row. */
  readonly refusals?: number;
  /** Somebody has been told by mail; it waits all the same. */
  readonly isReported?: boolean;
}

declare global {
  interface Window {
    /** A course window hands over what it has left. False where nobody can take it. */
    takeProgress?: (waiting: Waiting) => boolean;
  }
}

/** What lies in storage under a key of its own, since windows can't share a list. */
interface Entry extends Waiting {
  readonly at: number;
}

/**
 * Where course windows leave what the server doesn't have. A record stands there beside its entry;
 * one that differs from its entry was left later, by a window that writes no entries.
 */
const places = { record: 'UserKeyValues', values: 'pending_SCORM_data' } as const;
/** Entries' keys begin like this; older versions kept a list under the word itself. */
const entryWord = 'waitingProgress';
const ownerKey = 'pendingProgressOwner';
const lessonStatus = 'cmi.core.lesson_status';

/** Single values name nobody: this keeps with them who was signed in. */
export function labelValues(storage: Storage, learner: Learner): void {
  if (!storage.getItem(places.values)) storage.removeItem(ownerKey);
  else if (!storage.getItem(ownerKey)) storage.setItem(ownerKey, JSON.stringify(learner));
}

/** All that waits for this learner, single values first: a whole record is newer. */
export function waitingFor(storage: Storage, learner: Learner): Waiting[] {
  const record = enqueueRecord(storage, learner);
  const values = readPlaces(storage, learner).filter(({ kind }) => kind === 'values');
  const all = [...readEntries(storage), ...(record ? [record] : []), ...values];
  return (['values', 'record', 'status'] as const).flatMap((kind) =>
    all.filter((waiting) => waiting.kind === kind && isSame(waiting.owner, learner)),
  );
}

/**
 * Makes room for this learner and, where one is named, for this attempt: what other learners and
 * attempts left gets an entry. Whoever writes the places calls it before.
 */
export function setAsideOthers(
  storage: Storage,
  learner: Learner,
  communicationID?: string | number,
): void {
  for (const waiting of readPlaces(storage, learner)) {
    const isOther = communicationID && String(communicationID) !== attemptOf(waiting);
    if (isSame(waiting.owner, learner) && !isOther) continue;
    if (waiting.kind === 'values') enqueue(storage, waiting);
    else if (enqueueRecord(storage, learner)) continue; // there is no room for it elsewhere
    emptyPlace(storage, waiting);
  }
  labelValues(storage, learner);
}

/** Keeps the record of an attempt that runs, in place of what it kept before. */
export function keepRecord(storage: Storage, learner: Learner, text: string): void {
  const key = keyOf({ kind: 'record', owner: learner, text, context: {} });
  if (readEntry(storage, key)?.text === text) return;
  const other = enqueueRecord(storage, learner);
  if (other && keyOf(other) !== key) throw new Error('No room for a second record');
  storage.setItem(places.record, text);
  enqueueRecord(storage, learner);
}

/**
 * The record in its place gets its entry, unless it has it. Answers one for which there is no room.
 * A course that was once done stays done.
 */
function enqueueRecord(storage: Storage, present: Learner): Waiting | undefined {
  const record = readPlaces(storage, present).find(({ kind }) => kind === 'record');
  const older = record && readEntry(storage, keyOf(record));
  if (!record || older?.text === record.text) return undefined;
  const isDone = older && isFinal(statusOf(older)) && !isFinal(statusOf(record));
  const text = isDone ? withStatus(record.text, statusOf(older)) : record.text;
  try {
    put(storage, { ...record, text });
    if (isDone) storage.setItem(places.record, text);
    return undefined;
  } catch (error) {
    console.error(error);
    return record;
  }
}

function withStatus(text: string, status: string): string {
  const record = parse(text) as ScormUserKeyValues;
  return JSON.stringify({ ...record, obj: { ...record.obj, [lessonStatus]: status } });
}

/** What another window has just kept of this attempt. */
export function recordIn(
  { key, newValue }: StorageEvent,
  owner: Learner,
  communicationid: string | number,
): ScormUserKeyValues | null {
  const text = JSON.stringify({ communicationid });
  if (key !== keyOf({ kind: 'record', owner, text, context: {} })) return null;
  const entry = parse(newValue) as Entry | null;
  return entry && (parse(entry.text) as ScormUserKeyValues | null);
}

/** The learner's record of this attempt that the server doesn't have yet. */
export function takeRecord(
  storage: Storage,
  learner: Learner,
  communicationID: string | number,
): ScormUserKeyValues | undefined {
  const left = waitingFor(storage, learner).find(
    (waiting) => waiting.kind === 'record' && attemptOf(waiting) === String(communicationID),
  );
  if (!left) return undefined;
  const record = parse(left.text) as Partial<ScormUserKeyValues> | null;
  return record?.obj && (record as ScormUserKeyValues);
}

/**
 * Adds what has no place of its own, such as the status of a film that was watched. It replaces
 * older news of the same thing, but never those of its completion. False where these stay.
 */
export function enqueue(storage: Storage, waiting: Waiting): boolean {
  const older = readEntry(storage, keyOf(waiting));
  if (
    waiting.kind === 'status' &&
    older &&
    isFinal(statusOf(older)) &&
    !isFinal(statusOf(waiting))
  ) {
    return false;
  }
  if (waiting.kind !== 'values' || !older) put(storage, waiting);
  else {
    const both = { ...Object(parse(older.text)), ...Object(parse(waiting.text)) } as object;
    put(storage, { ...waiting, text: JSON.stringify(both) });
  }
  return true;
}

/** Whether exactly this text still waits. */
export function isWaiting(storage: Storage, sent: Waiting): boolean {
  return isInPlace(storage, sent) || readEntry(storage, keyOf(sent))?.text === sent.text;
}

/** Drops what the server has accepted, wherever it lies, unless something newer stands there. */
export function drop(storage: Storage, sent: Waiting): void {
  const key = keyOf(sent);
  const entry = readEntry(storage, key);
  if (!entry || entry.text === sent.text) {
    storage.removeItem(key);
    copy({ key, at: nextMoment() });
  }
  if (isInPlace(storage, sent)) emptyPlace(storage, sent);
}

export function refusalsOf(storage: Storage, waiting: Waiting): number {
  const entry = readEntry(storage, keyOf(waiting));
  return entry?.text === waiting.text ? (entry.refusals ?? 0) : 0;
}

/** Whoever sends it next goes on from there. */
export function noteRefusals(storage: Storage, waiting: Waiting, refusals: number): void {
  const entry = readEntry(storage, keyOf(waiting));
  if (entry?.text === waiting.text) put(storage, { ...entry, refusals });
}

/** What a mail has told of leaves the windows' places, but waits on in its entry. */
export function keepReported(storage: Storage, waiting: Waiting): void {
  if (!isWaiting(storage, waiting)) return;
  const entry = readEntry(storage, keyOf(waiting));
  const kept = entry?.text === waiting.text ? entry : waiting;
  put(storage, { ...kept, isReported: true });
  if (isInPlace(storage, waiting)) emptyPlace(storage, waiting);
}

/** Keeps only some of the single values that were tried. */
export function replaceValues(storage: Storage, sent: Waiting, text: string): Waiting {
  const left = { ...sent, text };
  if (readEntry(storage, keyOf(sent))?.text === sent.text) put(storage, left);
  if (isInPlace(storage, sent)) storage.setItem(places.values, text);
  return left;
}

/** Brings back what a killed browser has lost. Whoever reads what waits calls it once before. */
export function restoreWaiting(storage: Storage): Promise<void> {
  return restore(storage, (text) => (parse(text) as Partial<Entry> | null)?.at ?? 0);
}

/** A thing's entry has the same key in each window. */
function keyOf(waiting: Waiting): string {
  const { domainID, userCode } = waiting.owner;
  const thing =
    waiting.kind === 'status'
      ? (parse(waiting.text) as Partial<CourseStatusUpdate> | null)?.CourseID
      : attemptOf(waiting);
  return [entryWord, domainID, userCode, waiting.kind, thing ?? ''].join('/');
}

function put(storage: Storage, waiting: Waiting): void {
  const key = keyOf(waiting);
  const at = nextMoment();
  const text = JSON.stringify({ ...waiting, at } satisfies Entry);
  copy({ key, at, text });
  storage.setItem(key, text);
}

function readEntry(storage: Storage, key: string): Entry | null {
  return parse(storage.getItem(key)) as Entry | null;
}

function readEntries(storage: Storage): Entry[] {
  const list = (parse(storage.getItem(entryWord)) as Waiting[] | null) ?? [];
  for (const waiting of list) enqueue(storage, waiting);
  storage.removeItem(entryWord);
  return Object.keys(storage)
    .filter((key) => key.startsWith(`${entryWord}/`))
    .flatMap((key) => readEntry(storage, key) ?? []);
}

/** Empties the description of an attempt once nothing of it waits, as far as it is unchanged. */
export function dropContext(storage: Storage, { context }: Waiting): void {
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

function statusOf({ kind, text }: Waiting): string {
  if (kind === 'status') {
    return (parse(text) as Partial<CourseStatusUpdate> | null)?.Course_Status ?? '';
  }
  return (parse(text) as Partial<ScormUserKeyValues> | null)?.obj?.[lessonStatus] ?? '';
}

/** Two learners, or two attempts, may leave the same single values: "completed" is a common one. */
function isInPlace(storage: Storage, sent: Waiting): boolean {
  return readPlaces(storage, sent.owner).some(
    (waiting) =>
      waiting.kind === sent.kind &&
      waiting.text === sent.text &&
      isSame(waiting.owner, sent.owner) &&
      attemptOf(waiting) === attemptOf(sent),
  );
}

function emptyPlace(storage: Storage, { kind }: Waiting): void {
  if (kind === 'status') return;
  storage.setItem(places[kind], '');
  if (kind === 'values') storage.removeItem(ownerKey);
}

function readPlaces(storage: Storage, present: Learner): Waiting[] {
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
