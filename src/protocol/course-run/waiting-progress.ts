import type {
  CourseStatusUpdate,
  ScormParameterValue,
  ScormUserKeyValues,
} from '#protocol/course-run/scorm';
import { bestScore } from '#protocol/course-run/offline-run';
import { isFinal, isSameScore } from '#protocol/course-run/scorm-attempt';
import { changePlace, type Context, places, tell } from '#protocol/course-run/progress-places';
import {
  type Entry,
  entryNames,
  nextAt,
  parse,
  recoverEntries,
  readEntry as readStored,
  writeEntry,
} from '#protocol/course-run/entries';
import { isNewer } from '#protocol/course-run/lasting-copy';

/** Who learned, as records and signatures name him. */
export interface Learner {
  readonly domainID: string;
  readonly userCode: string;
}

export function isSame(one: Learner, other: Learner | null): boolean {
  return one.userCode === other?.userCode && one.domainID === other.domainID;
}

/** Progress that a course has brought. */
export interface News {
  /**
   * "record": all values of an attempt. "values": single ones. "status": that of a film or file,
   * which has no values. "assessment": the result of a quiz. "paths": a step has ended, and its
   * learning paths have to count anew.
   */
  readonly kind: 'record' | 'values' | 'status' | 'assessment' | 'paths';
  readonly owner: Learner;
  /**
   * The attempt's id on the server, for a status the course's; else a name that nothing else has.
   */
  readonly of: string | number;
  readonly text: string;
  readonly context: Context;
  /**
   * Only records: marks of all places in the course that the server can have from this device. If
   * it holds another one, the learner has gone on elsewhere.
   */
  readonly known?: readonly string[];
  /** Only records: when the learner last did something in the course, by this device's clock. */
  readonly learntAt?: number;
  /** Only records: when the window last heard what the server holds of the attempt. */
  readonly heardAt?: number;
  /** Only records: whether the learner is still where he was when the course opened. */
  readonly hasStayed?: boolean;
  /** Only records: when the learner was last known to be at this place. */
  readonly placedAt?: number;
  /** Only records: the score that the server has had, so that it is an earlier try's. */
  readonly scoreBefore?: string | undefined;
  /** Only records: when the course last told a new status or score. */
  readonly toldAt?: number;
}

export interface Reached {
  readonly attempts?: number;
  readonly status?: string;
  readonly score?: string;
  readonly location?: string;
  readonly data?: string;
}

/** An entry of local storage: the newest progress of one attempt, until the server has accepted it. */
export interface Waiting extends News, Entry {
  readonly text: string;
  /** Posts that the server has refused since it last accepted one. */
  readonly refusals: number;
  /** Whether the server itself has refused the last post, maybe for good. */
  readonly isRefused?: boolean;
  /** Whether the learner knows that. */
  readonly isTold?: boolean;
  /**
   * Only records: how many questions about the learner's place the server has left unanswered since
   * the last post. A refusal counts for several, and so does one that a result waits for: the newer
   * it is, the more.
   */
  readonly untold?: number;
  /** Only records: how many have failed otherwise while a new result waited for the answer. */
  readonly failed?: number;
  /** Only records: how often this one has left for the server. */
  readonly sent?: number;
  /** Whether this very text has been reported by mail. */
  readonly isReported: boolean;
  /** Whether the server has opened another attempt for this course since. */
  readonly isSuperseded?: boolean;
  /**
   * Only results of quizzes: whether it wasn't sent, since the learner had passed elsewhere meanwhile.
   */
  readonly isLeftOut?: boolean;
  /** Only records: what the server has accepted last. */
  readonly reached?: Reached;
}

/** How the keys of these entries begin. `clearStorage` spares them. */
const start = 'waitingProgress';
export function nameOf({ kind, of, owner }: Pick<News, 'kind' | 'of' | 'owner'>): string {
  return [start, owner.domainID, owner.userCode, kind, of].join('/');
}

/** Whether a key of local storage names waiting progress. */
export function isEntry(key: string | null): boolean {
  return key?.startsWith(`${start}/`) ?? false;
}

/** The entry as it stands; its text is "" once the server has accepted it. */
export function readEntry(name: string): Waiting | undefined {
  return readStored(name) as Waiting | undefined;
}

interface KeepOptions {
  /** Whether the plain key shows the progress, too, to the page that follows the course. */
  readonly isShown?: boolean;
  /** The entry that this window wrote last. What others have left is joined with the new values. */
  readonly last?: Waiting;
}

/**
 * Stores new progress in place of the older progress of the same attempt, but keeps a completion
 * and a better score from there. `isSafe` turns out false if the device could store it nowhere.
 */
export function keep(
  news: News,
  { isShown = true, last }: KeepOptions = {},
): { readonly waiting: Waiting; readonly isSafe: Promise<boolean> } {
  const name = nameOf(news);
  const there = readEntry(name);
  if (there?.text && there.text === news.text && news.kind !== 'paths') {
    return { waiting: there, isSafe: Promise.resolve(true) };
  }
  const isOthers = there?.at !== last?.at || news.kind === 'record';
  const text = there?.text && isOthers ? joined(there, news.text) : news.text;
  const known = news.known && [...new Set([...(there?.known ?? []), ...news.known])];
  const scoreBefore = there?.text ? there.scoreBefore : (there?.reached?.score ?? news.scoreBefore);
  const waiting: Waiting = {
    ...news,
    text,
    ...(known && { known }),
    scoreBefore,
    name,
    at: nextAt(name),
    refusals: there?.refusals ?? 0,
    ...(there?.untold && { untold: there.untold }),
    ...(there?.failed && { failed: there.failed }),
    isReported: false,
  };
  // First the plain key, then the entry: else another window could take the key's old text for new
  // progress in between.
  const { kind } = news;
  if (isShown && (kind === 'record' || kind === 'values')) tell(places[kind], text);
  return { waiting, isSafe: writeEntry(waiting) };
}

/** Stores an entry that another window hands over, which had no room for it in local storage. */
export function takeOver(waiting: Waiting): void {
  if (!isNewer(waiting, readEntry(waiting.name))) return;
  void writeEntry(waiting);
}

/** Called when the server has accepted an entry: it no longer waits. Newer progress stays. */
export function accept(sent: Waiting): void {
  const there = readEntry(sent.name);
  changePlace(sent.kind, sent.text, '');
  if (there && (there.at > sent.at || (there.at === sent.at && there.text !== sent.text))) {
    // Another window has emptied the entry, since the server had accepted it. A `note` of this
    // window at that moment may have put the text back into local storage.
    if (!there.text) {
      void writeEntry(there);
      return;
    }
    if (there.refusals) note(there, { refusals: 0 });
    // Its window couldn't know this completion if the two had no common storage.
    if (isLowered(sent, there.text)) keep({ ...there, text: joined(sent, there.text) });
    return;
  }
  const known = (there?.known ?? sent.known)?.slice(-10); // posts that got lost may still arrive
  const accepted = {
    ...sent,
    text: '',
    context: {},
    refusals: 0,
    untold: 0,
    failed: 0,
    isReported: false,
    ...(known && { known }),
    ...(there?.isLeftOut && { isLeftOut: true }),
    ...(sent.kind === 'record' && { reached: reachedIn(sent.text) }),
  };
  void writeEntry(accepted);
}

/** What another window has reached in an attempt since this one has read or written `last`. */
export function reachedByOther(name: string, last: Waiting | undefined): Reached | undefined {
  const there = readEntry(name);
  if (!there || there.at === last?.at) return undefined;
  return there.text ? reachedIn(there.text) : there.reached;
}

/** What a record says of how far the learner is. */
export function reachedIn(text: string): Reached {
  const { assessmentAttempts: attempts, obj = {} } =
    (parse(text) as Partial<ScormUserKeyValues> | null) ?? {};
  return {
    attempts,
    status: obj['cmi.core.lesson_status'],
    score: obj['cmi.core.score.raw'],
    location: obj['cmi.core.lesson_location'],
    data: obj['cmi.suspend_data'],
  };
}

/**
 * Stores a change to a waiting entry, such as its count of refusals, unless it was accepted or
 * replaced by newer progress meanwhile.
 */
export function note(waiting: Waiting, change: Partial<Waiting>): Waiting {
  // Other windows may have noted something since this one read it.
  const there = isWaiting(waiting) ? readEntry(waiting.name) : undefined;
  const newest = there ?? waiting;
  const noted = { ...newest, ...change, noted: (newest.noted ?? 0) + 1 };
  if (!there) return noted;
  if (change.text) changePlace(waiting.kind, waiting.text, change.text);
  void writeEntry(noted);
  return noted;
}

/**
 * When a course opens: marks what waits of older attempts, which the server may refuse for good.
 */
export function supersede(learner: Learner, courseID: number | string, attempt: number | string) {
  if (!Number(attempt)) return;
  for (const waiting of entriesOf(learner)) {
    const isAttempt = waiting.kind === 'record' || waiting.kind === 'values';
    const isOther = isAttempt && String(waiting.of) !== String(attempt);
    if (isOther && courseOf(waiting) === String(courseID)) note(waiting, { isSuperseded: true });
  }
}

/**
 * Whether the server will hardly take it any more, since a newer attempt has replaced its own. It
 * is still sent now and then, but no page waits for that.
 */
export function isHopeless({ isSuperseded = false, refusals }: Waiting): boolean {
  return isSuperseded && refusals > 0;
}

/** Whether this entry still has to be sent, and no newer progress has replaced it. */
export function isWaiting({ at, name }: Waiting): boolean {
  const there = readEntry(name);
  return there?.at === at && there.text !== '';
}

/**
 * All entries of a learner that have to be sent, in this order: results of assessments first, since
 * records may hang until the server tells where the learner is; single values before records, which
 * are newer; and paths last, since they count what the server has by then.
 */
export function waitingFor(learner: Learner): Waiting[] {
  const all = entriesOf(learner).filter(({ text }) => text);
  return (['assessment', 'values', 'record', 'status', 'paths'] as const).flatMap((kind) =>
    all.filter((waiting) => waiting.kind === kind),
  );
}

/** All entries of a learner, also those that the server has accepted. */
export function entriesOf(learner: Learner): Waiting[] {
  return readAll().filter(({ owner }) => isSame(owner, learner));
}

function readAll(): Waiting[] {
  return entryNames(`${start}/`).flatMap((name) => readEntry(name) ?? []);
}

/**
 * Restores entries that local storage has lost because the browser was killed. `late` is called if
 * their copies can be read only later, and this is worth another try.
 */
export function recover(late?: () => void): Promise<void> {
  const changes = ({ kind, text }: Waiting, after: Waiting) => changePlace(kind, text, after.text);
  return recoverEntries<Waiting>(`${start}/`, { changes, late });
}

/** Whether newer progress lacks a completion that an older entry has. */
function isLowered({ kind, text: older }: Waiting, newer: string): boolean {
  return kind !== 'values' && isFinal(statusIn(older)) && !isFinal(statusIn(newer));
}

/** Joins older and newer progress: a completion and the better score stay, single values add up. */
function joined(there: Waiting, newer: string): string {
  const { kind, text: older } = there;
  const [before, after] = [parse(older), parse(newer)] as (Partial<ScormUserKeyValues> | null)[];
  if (kind === 'values') return JSON.stringify({ ...before, ...after });
  if (kind !== 'record') return isLowered(there, newer) ? older : newer;
  const [scored, score] = [before, after].map((record) => record?.obj?.['cmi.core.score.raw']);
  const isNew = scored && !(score && isSameScore(scored, there.scoreBefore));
  const kept = {
    ...(isLowered(there, newer) && { 'cmi.core.lesson_status': statusIn(older) }),
    ...(isNew && { 'cmi.core.score.raw': String(bestScore(scored, score)) }),
  };
  return JSON.stringify({ ...after, obj: { ...after?.obj, ...kept } });
}

/** The id of the course that an entry belongs to; "" for quizzes and paths. */
export function courseOf({ context, kind, of, text }: Waiting): string {
  if (kind === 'assessment' || kind === 'paths') return '';
  if (kind === 'status') return String(of);
  const { courseID = context.courseId } = (parse(text) as Partial<ScormUserKeyValues> | null) ?? {};
  return courseID ?? '';
}

/** Whether it is a quiz's result; `of` is the name of an attempt, or an assessment's id. */
export function isResultOf(of: number | string, { kind, of: name }: Waiting): boolean {
  return kind === 'assessment' && `${name} `.startsWith(`${of} `);
}

function statusIn(text: string): string {
  const { Course_Status, obj } =
    (parse(text) as Partial<CourseStatusUpdate & ScormUserKeyValues> | null) ?? {};
  return Course_Status ?? obj?.['cmi.core.lesson_status'] ?? '';
}

/** Single values as the server takes them: one request each. */
export function valuesIn({ of, owner, text }: Waiting): ScormParameterValue[] {
  return Object.entries(parse(text) ?? {}).map(([parameter, value]) => ({
    domainid: Number(owner.domainID),
    communicationid: Number(of),
    parameter,
    value: String(value),
    interactionid: '',
  }));
}

export { parse };
