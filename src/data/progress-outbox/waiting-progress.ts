import type { ScormUserKeyValues } from '#protocol/scorm';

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

/** Progress that the server doesn't have yet: a whole record, or single values. */
export interface Waiting {
  readonly kind: 'record' | 'values';
  readonly owner: Learner;
  /** The stored text; only what equals it has been sent. */
  readonly text: string;
  readonly context: Context;
}

/** Where course windows leave what the server didn't take. */
const places = { record: 'UserKeyValues', values: 'pending_SCORM_data' } as const;
const queueKey = 'waitingProgress';
const ownerKey = 'pendingProgressOwner';

/** Single values name nobody: this keeps with them who was signed in. */
export function labelValues(learner: Learner): void {
  const waits = localStorage.getItem(places.values);
  if (waits && !localStorage.getItem(ownerKey)) {
    localStorage.setItem(ownerKey, JSON.stringify(learner));
  }
}

/** All that waits for this learner, single values first: a whole record is newer. */
export function waitingFor(learner: Learner): Waiting[] {
  const all = [...readQueue(), ...readPlaces(learner)];
  return (['values', 'record'] as const).flatMap((kind) =>
    all.filter((waiting) => waiting.kind === kind && isSame(waiting.owner, learner)),
  );
}

/** Makes room for this learner's courses: what others left moves into the queue. */
export function setAsideOthers(learner: Learner): void {
  for (const waiting of readPlaces(learner)) {
    if (isSame(waiting.owner, learner)) continue;
    writeQueue([...readQueue(), waiting]);
    emptyPlace(waiting);
  }
}

/** Drops what was sent, wherever it lies, unless something newer stands there by now. */
export function drop(sent: Waiting): void {
  writeQueue(readQueue().filter((waiting) => waiting.text !== sent.text));
  emptyPlace(sent);
}

/** Keeps only some of the single values that were tried. */
export function replaceValues(sent: Waiting, text: string): Waiting {
  const left = { ...sent, text };
  writeQueue(readQueue().map((waiting) => (waiting.text === sent.text ? left : waiting)));
  if (localStorage.getItem(places.values) === sent.text) localStorage.setItem(places.values, text);
  return left;
}

/** Empties the description of an attempt once nothing of it waits, as far as it is unchanged. */
export function dropContext({ context }: Waiting): void {
  if (Object.values(places).some((key) => localStorage.getItem(key))) return;
  for (const key of contextKeys) {
    if (key === 'courseLaunchEnvironment') continue;
    if ((localStorage.getItem(key) ?? '') === (context[key] ?? '')) localStorage.setItem(key, '');
  }
}

function emptyPlace({ kind, text }: Waiting): void {
  if (localStorage.getItem(places[kind]) !== text) return;
  localStorage.setItem(places[kind], '');
  if (kind === 'values') localStorage.removeItem(ownerKey);
}

function readPlaces(present: Learner): Waiting[] {
  const context = Object.fromEntries(
    contextKeys.map((key) => [key, localStorage.getItem(key) ?? '']),
  );
  const found: Waiting[] = [];
  const values = localStorage.getItem(places.values);
  if (values) {
    const owner = (parse(localStorage.getItem(ownerKey)) as Learner | null) ?? present;
    found.push({ kind: 'values', owner, text: values, context });
  }
  const record = localStorage.getItem(places.record);
  if (record) {
    const { domainid = present.domainID, userCode = present.userCode } =
      (parse(record) as Partial<ScormUserKeyValues> | null) ?? {};
    const owner = { domainID: String(domainid), userCode };
    found.push({ kind: 'record', owner, text: record, context });
  }
  return found;
}

function readQueue(): Waiting[] {
  return (parse(localStorage.getItem(queueKey)) as Waiting[] | null) ?? [];
}

function writeQueue(queue: readonly Waiting[]): void {
  if (queue.length) localStorage.setItem(queueKey, JSON.stringify(queue));
  else localStorage.removeItem(queueKey);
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
