import { bestScore } from '#protocol/course-run/offline-run';
import { isPlaying } from '#protocol/course-run/playing';
import { changePlace } from '#protocol/course-run/progress-places';
import type { ScormInitializeReply, ScormUserKeyValues } from '#protocol/course-run/scorm';
import { isFinal, isSameScore } from '#protocol/course-run/scorm-attempt';
import {
  courseOf,
  isWaiting,
  keep,
  type News,
  note,
  parse,
  type Reached,
  reachedIn,
  readEntry,
  type Waiting,
} from '#protocol/course-run/waiting-progress';
import { scoreOf } from '#protocol/number-of';
import { md5Base64 } from '#protocol/signing/encryption';

/*
 * A learner may go on elsewhere while this device still has something to send. The server tells no
 * times, but a device knows which places the server can have from it: any other is newer.
 */

const minute = 60_000;
/** Milliseconds after his last step in which a learner will hardly go on at another device. */
export const soon = 90_000;

/** How a learner stood in a course shortly before. */
export interface Earlier extends Required<Pick<News, 'hasStayed' | 'learntAt' | 'placedAt'>> {
  readonly at: number;
  /** When the window in which he had gone on last heard what the server holds. */
  readonly heardAt?: number;
  readonly location?: string;
  /** Where he had gone on by then, in another window or on another device. */
  readonly there?: ScormInitializeReply;
}

/**
 * Whether the learner's last step in a record is longer ago than `time`. Where the clock was set
 * back, it may also seem to lie in the future.
 */
function isPast({ learntAt = 0 }: Pick<Waiting, 'learntAt'>, time: number): boolean {
  return Math.abs(Date.now() - learntAt) >= time;
}

/** Whether he may have gone on at another device since his last step. */
export function mayBeElsewhere(one: Pick<Waiting, 'learntAt'>): boolean {
  return isPast(one, soon);
}

/**
 * Whether what the server holds may be newer than a record. A learner who has just turned a page here
 * is newer here, whatever it holds. One who has only opened the course may have continued on another
 * device since.
 */
export function mayBeOlder(one: Pick<Waiting, 'hasStayed' | 'learntAt'>): boolean {
  return one.hasStayed === true || mayBeElsewhere(one);
}

/** Whether a window last heard so long ago what the server holds that it may be behind by now. */
export function hasSlept(heardAt = Date.now()): boolean {
  return Math.abs(Date.now() - heardAt) > 10 * minute;
}

/**
 * Asks what the server holds, if the learner may have continued on another device since this record
 * was made. While the course is still open here, the score from there counts only with a completion:
 * a better one may be that of an earlier attempt, and would count as a new one with every save.
 */
export async function askIfElsewhere(
  waiting: Waiting,
  ask: () => Promise<ScormInitializeReply | undefined>,
  /** Whether the course is closing, though it still counts as open. */
  isLast = false,
): Promise<ScormInitializeReply | undefined> {
  const isBack = hasSlept(waiting.heardAt); // he may have been elsewhere before he came back
  if (!waiting.known || !(isBack || mayBeElsewhere(waiting))) return undefined;
  const isOver = isLast || isBack || isPast(waiting, 10 * minute);
  const isHere = !isOver && (await isPlaying(courseOf(waiting)));
  const stored = await ask();
  if (!isHere || !stored) return stored;
  const isDoneThere = isFinal(stored.lesson_status ?? '');
  const isNews = isDoneThere && !isFinal(reachedIn(waiting.text).status ?? '');
  return isNews ? stored : { ...stored, raw: '' };
}

/** Puts a record's values into the form of the server's answer, so that the two can be compared. */
export function answerOf({ obj = {} }: Partial<ScormUserKeyValues>): ScormInitializeReply {
  return {
    lesson_location: obj['cmi.core.lesson_location'],
    lesson_status: obj['cmi.core.lesson_status'],
    raw: obj['cmi.core.score.raw'],
    suspend_data: obj['cmi.suspend_data'],
  };
}

/** The place in such an answer, as courses set it. */
export function valuesOf({ lesson_location, suspend_data }: ScormInitializeReply) {
  return {
    'cmi.core.lesson_location': lesson_location ?? '',
    'cmi.suspend_data': suspend_data ?? '',
  };
}

/** The same of what another window of this device has reached. */
export function answerOfReached(reached?: Reached): ScormInitializeReply | undefined {
  if (reached?.location === undefined) return undefined;
  const { attempts, data, location, score, status } = reached;
  return {
    assessmentAttempts: attempts,
    lesson_location: location,
    lesson_status: status,
    raw: score,
    suspend_data: data,
  };
}

/** Where a learner is in a course, and what the course remembers of him; "" where he hasn't begun. */
export function placeOf({ lesson_location, suspend_data }: ScormInitializeReply): string {
  return [lesson_location ?? '', suspend_data ?? ''].join('\n').trim(); // also of numbers
}

/** The part of a window's record that tells how far the learner is. */
export type Copied = Partial<Pick<ScormUserKeyValues, 'obj'>>;

/**
 * Whether the server lacks something of the newest record: it is still where the learner was at the
 * opening, in an older record, or in one that the window has sent between two copies. `known` has
 * the marks of those.
 */
export function isBehind(
  server: ScormInitializeReply,
  opened: ScormInitializeReply,
  records: readonly Copied[],
  known: readonly string[] = [],
): boolean {
  const copies = records.map(answerOf);
  const newest = copies.at(-1) ?? opened;
  const place = placeOf(server);
  const isOlder =
    [opened, ...copies].some((one) => placeOf(one) === place) || known.includes(markOf(server));
  if (isOlder && place !== placeOf(newest)) return true;
  if (isFinal(newest.lesson_status ?? '') && !isFinal(server.lesson_status ?? '')) return true;
  const [score, before, now] = [newest, opened, server].map(({ raw }) => String(raw ?? ''));
  if (scoreOf(score) > scoreOf(now)) return true;
  return place === placeOf(opened) && score !== before && now === before;
}

/**
 * Whether the server still lacks something of a record that it has refused, though nothing has happened
 * elsewhere since: then it holds a place from this device. An attempt that was reset has none.
 */
export function isAhead(waiting: Waiting, stored: ScormInitializeReply): boolean {
  const record = parse(waiting.text) as Copied;
  const mark = markOf(stored);
  const isFromHere = waiting.refusals > 0 && mark !== '' && withOwn(waiting).includes(mark);
  return isFromHere && isBehind(stored, answerOf(record), [record], waiting.known);
}

/**
 * Whether a learner is at another page than these values tell. The other data of a course count only
 * if it never tells its page: the server may shorten them.
 */
export function isAway(
  there: ScormInitializeReply | undefined,
  values: ScormUserKeyValues['obj'],
): boolean {
  if (!there) return false;
  const pageOf = ({ lesson_location }: ScormInitializeReply) => placeOf({ lesson_location });
  const dataOf = ({ suspend_data }: ScormInitializeReply) => placeOf({ suspend_data });
  const here = answerOf({ obj: values });
  if (pageOf(there) || pageOf(here)) return pageOf(there) !== pageOf(here);
  return !dataOf(here).startsWith(dataOf(there));
}

/** A short hash of such a place, by which two are compared; "" where he hasn't begun. */
export function markOf(stored: ScormInitializeReply): string {
  return placeOf(stored) && md5Base64(placeOf(stored));
}

/** The marks of all places that the server can have from this device once this record is sent. */
export function withOwn({ known = [], text }: Waiting): readonly string[] {
  const own = markOf(answerOf(parse(text) as Partial<ScormUserKeyValues>));
  return [...known.filter((mark) => mark !== own), own];
}

/**
 * Called before a record is sent: from now on the server may have its place from this device.
 * Questions that stay unanswered are counted anew.
 */
export function noteLeaving(waiting: Waiting): void {
  if (!waiting.known) return;
  const there = readEntry(waiting.name) ?? waiting;
  const known = withOwn({ ...there, text: waiting.text });
  note(waiting, { known, sent: (there.sent ?? 0) + 1, untold: 0, failed: 0 });
}

/**
 * Joins a waiting record with what the server holds, so that sending it undoes nothing. If the
 * learner has continued on another device, his place from there stays. The better status and score
 * stay in any case.
 */
export function caughtUp(waiting: Waiting, stored: ScormInitializeReply): Waiting {
  const { hasStayed, heardAt = 0, known, learntAt = 0, of, text } = waiting;
  const record = parse(text) as Partial<ScormUserKeyValues> | null;
  const isSame = String(stored.communicationid) === String(of); // somebody else may have signed in
  if (!isSame || !known || !record?.obj) return waiting;
  const mark = markOf(stored);
  const mayBeNewer = mayBeOlder(waiting);
  const isForeign = mark !== '' && !withOwn(waiting).includes(mark);
  const isElsewhere = isForeign && mayBeNewer;
  // Another device's place has reached the server since this one last heard from it. If most of that
  // time lay before the learner's step here, it counts as older. Later tries have to know that, too.
  const isOlder = learntAt - heardAt > Date.now() - learntAt;
  const isSettled = isForeign && (mayBeNewer || isOlder);
  const marks = isSettled ? [...known, mark] : known;
  const joined = JSON.stringify(joinedWith(stored, record, isElsewhere, waiting));
  if (joined === text) return isSettled ? note(waiting, { known: marks }) : waiting;
  if (!isWaiting(waiting)) return { ...waiting, text: joined };
  changePlace(waiting.kind, text, joined);
  const news = {
    ...waiting,
    text: joined,
    known: marks,
    hasStayed: isElsewhere || hasStayed,
    ...(isElsewhere && { placedAt: Date.now() }),
  };
  return keep(news, { isShown: false, last: waiting }).waiting;
}

/** Joins a record with what the learner has reached elsewhere since: the place from there stays. */
export function movedTo(there: ScormInitializeReply, waiting: Waiting): Waiting {
  const record = JSON.parse(waiting.text) as ScormUserKeyValues;
  const { 'cmi.core.session_time': _, ...untimed } = record.obj;
  // The server adds up the times that it is told. A record that has left has told this one.
  const hasLeft = !isWaiting(waiting) || (waiting.sent && !waiting.refusals);
  const obj = hasLeft ? untimed : record.obj;
  return { ...waiting, text: JSON.stringify(joinedWith(there, { ...record, obj }, true, waiting)) };
}

function joinedWith(
  stored: ScormInitializeReply,
  record: Partial<ScormUserKeyValues>,
  isElsewhere: boolean,
  { scoreBefore, toldAt }: Pick<Waiting, 'scoreBefore' | 'toldAt'>,
): Partial<ScormUserKeyValues> {
  const { assessmentAttempts = 0, obj = {} } = record;
  const { 'cmi.core.lesson_status': status = '', 'cmi.core.score.raw': score } = obj;
  const there = stored.lesson_status ?? '';
  // A test that he has failed only now is newer than what he did elsewhere.
  const hasFailed = /^failed$/i.test(status) && !mayBeElsewhere({ learntAt: toldAt });
  const isDoneThere = isFinal(there) || (isElsewhere && !isFinal(status) && !hasFailed);
  const scored = String(stored.raw ?? '');
  // The server counts more attempts if a score has come from another device since.
  const attemptsThere = Number(stored.assessmentAttempts) || 0;
  const isNewest = !isElsewhere && attemptsThere <= assessmentAttempts;
  const isEarlier = [record.score, scoreBefore].some((before) => isSameScore(scored, before));
  const isOurs = score && isNewest && isEarlier;
  const best = String(bestScore(score, isOurs || !scored ? undefined : scored));
  const isBetter = !isDoneThere || !isSameScore(best, scored);
  // Answers belong to their result: if the one from the other device stays, those from here go.
  const kept = Object.entries(obj).filter(
    ([element]) => !isElsewhere || isBetter || !/^cmi\.(interactions|objectives)\./.test(element),
  );
  return {
    ...record,
    assessmentAttempts: Math.max(assessmentAttempts, attemptsThere),
    obj: {
      ...Object.fromEntries(kept),
      ...(isElsewhere && valuesOf(stored)),
      'cmi.core.lesson_status': isDoneThere || !status ? there : status,
      'cmi.core.score.raw': best,
    },
  };
}
