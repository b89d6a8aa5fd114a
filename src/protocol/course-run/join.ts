import { bestScore } from '#protocol/course-run/offline-run';
import type { ScormInitializeReply, ScormUserKeyValues } from '#protocol/course-run/scorm';
import { isFinal } from '#protocol/course-run/scorm-attempt';

/*
 * The server keeps one place for a learner in a course, and doesn't tell when it got it. But a device
 * knows its `base`: the places that the server can have from here. If it holds another one, he has gone
 * on elsewhere.
 */

/** How far a learner is in a course, as a record tells it. */
export type Progress = Pick<ScormUserKeyValues, 'assessmentAttempts' | 'obj'>;

const page = 'cmi.core.lesson_location';
const data = 'cmi.suspend_data';
const status = 'cmi.core.lesson_status';
const score = 'cmi.core.score.raw';

export const placeElements: readonly string[] = [page, data];

/** What the server holds, in the form of a record. */
export function progressOf(stored: ScormInitializeReply): Progress {
  const { assessmentAttempts, lesson_location, lesson_status, raw, suspend_data } = stored;
  const texts = { [page]: lesson_location, [data]: suspend_data, [status]: lesson_status };
  const all = Object.entries({ ...texts, [score]: raw });
  return {
    assessmentAttempts: Number(assessmentAttempts) || 0,
    obj: Object.fromEntries(all.map(([element, value]) => [element, String(value ?? '')])),
  };
}

/** A record in the form of the server's answer, without the rest of its values. */
export function answerOf({ assessmentAttempts, obj }: Progress): ScormInitializeReply {
  return {
    assessmentAttempts: assessmentAttempts ?? 0,
    lesson_location: obj[page] ?? '',
    lesson_status: obj[status] ?? '',
    raw: obj[score] ?? '',
    suspend_data: obj[data] ?? '',
  };
}

/**
 * By which the page where a learner is gets known again, though the server has trimmed or encoded it, or
 * made a number of it; in courses that never tell one, their data. "" where he hasn't begun.
 */
export function placeOf(obj: Progress['obj']): string {
  const at = plain(obj[page]).slice(0, 200);
  return at ? `${at};` : plain(obj[data]).slice(0, 3000); // page 1 doesn't begin page 12
}

function plain(text = ''): string {
  const isNumber = text.trim() !== '' && Number.isFinite(Number(text));
  if (isNumber) return String(Number(text));
  return text.replace(/(&#?\w+;|%[\da-f]{2}|[^\da-z])+/gi, ' ').trim();
}

/**
 * Whether the learner has gone on elsewhere. The server may have cut a course's data, so their beginning
 * is enough. Older builds have stored no base: then nobody knows.
 */
export function hasGoneOn({ obj }: Progress, base?: readonly string[]): boolean {
  const place = placeOf(obj);
  return place !== '' && base !== undefined && !base.some((one) => one.startsWith(place));
}

/** The record with the place from there. */
export function movedTo<Ours extends Progress>(there: Progress, ours: Ours): Ours {
  const place = { [page]: there.obj[page] ?? '', [data]: there.obj[data] ?? '' };
  return { ...ours, obj: { ...ours.obj, ...place } };
}

/**
 * Joins what this device tells with what is known elsewhere. A completion and the better score stay in
 * any case; the place is theirs if the learner has gone on there.
 */
export function join<Ours extends Progress>(
  ours: Ours,
  theirs: Progress,
  base?: readonly string[],
): Ours {
  const isTheirs = hasGoneOn(theirs, base);
  const here = isTheirs ? movedTo(theirs, ours).obj : ours.obj;
  const there = theirs.obj;
  const [told = '', known = ''] = [here[status], there[status]];
  const staysKnown = isFinal(known) || !told || (isTheirs && !isFinal(told));
  return {
    ...ours,
    assessmentAttempts: Math.max(ours.assessmentAttempts ?? 0, theirs.assessmentAttempts ?? 0),
    obj: {
      ...here,
      [status]: staysKnown ? known : told,
      [score]: String(bestScore(here[score], there[score])),
    },
  };
}

/** Whether a record tells of a place or result that the server doesn't have yet. */
export function isNews(record: Progress, there: Progress): boolean {
  const told = ({ obj }: Progress) => [placeOf(obj), obj[status], obj[score]].join('|');
  return told(record) !== told(there);
}
