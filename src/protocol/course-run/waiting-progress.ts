import type {
  CourseStatusUpdate,
  ScormInitializeReply,
  ScormParameterValue,
  ScormUserKeyValues,
} from '#protocol/course-run/scorm';
import {
  answerOf,
  isNews,
  join,
  placeOf,
  type Progress,
  progressOf,
} from '#protocol/course-run/join';
import { isFinal } from '#protocol/course-run/scorm-attempt';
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
   * Only records: the places that this one already takes into account. If the server has any other, he has
   * gone on elsewhere, see `hasGoneOn`. First comes the one that the server last told or accepted.
   */
  readonly base?: readonly string[];
  /** Only records: until when the learner was surely here, and not at another device. */
  readonly hereAt?: number;
}

/** An entry of local storage: the newest progress of one attempt, until the server has accepted it. */
export interface Waiting extends News, Entry {
  readonly text: string;
  /** Posts that have failed, for whatever reason, since the server last accepted one. */
  readonly refusals: number;
  /** Whether the server itself has refused the last post, maybe for good. */
  readonly isRefused?: boolean;
  /** Whether the learner knows that. */
  readonly isTold?: boolean;
  /** Whether this very text has been reported by mail. */
  readonly isReported: boolean;
  /** Whether the server has opened another attempt for this course since. */
  readonly isSuperseded?: boolean;
  /**
   * Only results of quizzes: whether it wasn't sent, since the learner had passed elsewhere meanwhile.
   */
  readonly isLeftOut?: boolean;
  /** Only records: what the server has accepted last. */
  readonly reached?: ScormInitializeReply;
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

/**
 * Stores new progress, joined with the older progress of the same attempt, or with `replaces` in place
 * of that. `isSafe` turns out false if the device could store it nowhere.
 */
export function keep(
  news: News,
  replaces = false,
): { readonly waiting: Waiting; readonly isSafe: Promise<boolean> } {
  const name = nameOf(news);
  const there = readEntry(name);
  if (there?.text && there.text === news.text && news.kind !== 'paths') {
    return { waiting: there, isSafe: Promise.resolve(true) };
  }
  const text = there?.text && !replaces ? joined(there, news.text) : news.text;
  const base = news.base && [...new Set([...news.base, ...(there?.base ?? [])])];
  const waiting: Waiting = {
    ...news,
    text,
    ...(base && { base }),
    name,
    at: nextAt(name),
    refusals: there?.refusals ?? 0,
    isReported: false,
    ...(there?.reached && { reached: there.reached }),
  };
  // First the plain key, then the entry: else another window could take the key's old text for new
  // progress in between.
  if (news.kind === 'record') tell(places.record, text);
  return { waiting, isSafe: writeEntry(waiting) };
}

/** Stores an entry that another window hands over, which had no room for it in local storage. */
export function takeOver(waiting: Waiting): void {
  if (!isNewer(waiting, readEntry(waiting.name))) return;
  void writeEntry(waiting);
}

/**
 * Copies a record out of a phone's course window, whose storage is its own; `last` is the one copied before.
 * What only the app knows, such as a completion, is joined with it, and waits on. False for nothing new.
 */
export function copyEntry(entry: Waiting, last?: Waiting): boolean {
  const there = readEntry(entry.name);
  const isOthers = there?.text && there.at !== last?.at;
  if (!isNewer(entry, there) || (isOthers && !entry.text)) return false;
  const text = isOthers ? joined(there, entry.text) : entry.text;
  const at = text === entry.text ? entry.at : entry.at + 1; // once the window has sent its own, this waits on
  // The window may post something newer. So the app asks before it sends the copy, whose place only counts
  // if the server still has the one that the window last knew of.
  const copied: Waiting = { ...entry, text, at, hereAt: 0, base: entry.base?.slice(0, 1) };
  void writeEntry(copied);
  tell(places.record, text);
  return true;
}

/**
 * Called when an entry needn't be sent any more: the server has accepted it, or another entry tells the same.
 * Newer progress stays.
 */
export function accept(sent: Waiting): void {
  const there = readEntry(sent.name);
  changePlace(sent.text, '');
  if (there && (there.at > sent.at || (there.at === sent.at && there.text !== sent.text))) {
    if (there.text && there.refusals) note(there, { refusals: 0 });
    return;
  }
  const record = sent.kind === 'record' ? progressIn(sent.text) : undefined;
  const accepted: Waiting = {
    ...sent,
    text: '',
    context: {},
    refusals: 0,
    isReported: false,
    ...(there?.isLeftOut && { isLeftOut: true }),
    ...(record && { reached: answerOf(record), base: [placeOf(record.obj)] }),
  };
  void writeEntry(accepted);
}

/** How far a record says that the learner is; undefined for a text that is none. */
function progressIn(text: string): ScormUserKeyValues | undefined {
  const record = parse(text) as Partial<ScormUserKeyValues> | null;
  return record?.obj && (record as ScormUserKeyValues);
}

/** What this device knows of an attempt: what waits, or else what the server has accepted last. */
export function reachedIn({ reached, text }: Waiting): Progress | undefined {
  return text ? progressIn(text) : reached && progressOf(reached);
}

/**
 * Joins a waiting record with what the server holds by now. `isLeft` tells that its window has closed: that
 * has mostly sent it by then, and nobody heard the answer.
 */
export function catchUp(
  name: string,
  stored: ScormInitializeReply | undefined,
  isLeft = false,
): void {
  const waiting = readEntry(name);
  const record = progressIn(waiting?.text ?? '');
  // Another attempt, or none if he has lost the course, says nothing about this one.
  const isSame = String(stored?.communicationid) === String(waiting?.of);
  if (!waiting || !record || !stored || !isSame) return;
  const there = progressOf(stored);
  const joined = join(record, there, waiting.base);
  const base = waiting.base && [placeOf(there.obj), ...waiting.base];
  const change = { text: JSON.stringify(joined), hereAt: Date.now(), ...(base && { base }) };
  const next = note(waiting, change);
  if (isLeft && !next.refusals && !isNews(joined, there)) accept(next);
}

/**
 * Whether a record has waited for minutes, or comes from a window to which its learner has just come
 * back. Before it is sent, the server has to tell where he is by now.
 */
export function isLate({ hereAt }: Pick<News, 'hereAt'>): boolean {
  return hereAt !== undefined && Math.abs(Date.now() - hereAt) > 2 * 60_000;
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
  if (change.text) changePlace(waiting.text, change.text);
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
  const changes = ({ text }: Waiting, after: Waiting) => changePlace(text, after.text);
  return recoverEntries<Waiting>(`${start}/`, { changes, late });
}

/** Whether newer progress lacks a completion that an older entry has. */
function isLowered({ text: older }: Waiting, newer: string): boolean {
  return isFinal(statusIn(older)) && !isFinal(statusIn(newer));
}

/** Joins older and newer progress: a completion and the better score stay, single values add up. */
function joined(there: Waiting, newer: string): string {
  const { kind, text: older } = there;
  if (kind === 'values') return JSON.stringify(Object.assign({}, parse(older), parse(newer)));
  const [before, after] = [older, newer].map(progressIn);
  if (kind === 'record' && before && after) return JSON.stringify(join(after, before));
  return isLowered(there, newer) ? older : newer;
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
