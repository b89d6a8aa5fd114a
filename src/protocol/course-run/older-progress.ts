import type { ScormUserKeyValues } from '#protocol/course-run/scorm';
import { places, presentContext, tell } from '#protocol/course-run/progress-places';
import { isSame, keep, type Learner, parse } from '#protocol/course-run/waiting-progress';

/**
 * Moves progress that an older build has left in the plain keys into entries, so that it gets sent.
 */
export function adoptOlder(learner: Learner): void {
  const context = presentContext();
  const { communicationid: last = '' } = context;
  const values = localStorage.getItem(places.values);
  if (values && Number(last)) {
    keep({ kind: 'values', owner: learner, of: last, text: values, context });
    tell(places.values, ''); // it doesn't name him, and somebody else may sign in next
  }
  const text = localStorage.getItem(places.record);
  if (!text) return;
  const record = parse(text) as Partial<ScormUserKeyValues> | null;
  const { communicationid: of = '' } = record ?? { communicationid: last };
  const owner = ownerIn(text, learner);
  if (Number(of)) keep({ kind: 'record', owner, of: String(of), text, context });
  if (!Number(of) || !isSame(owner, learner)) tell(places.record, '');
}

/** Whose progress a record is; by default that of the learner given. */
export function ownerIn(text: string, learner: Learner): Learner {
  const { domainid, userCode } = (parse(text) as Partial<ScormUserKeyValues> | null) ?? {};
  const isNamed = domainid !== undefined && userCode !== undefined;
  return isNamed ? { domainID: String(domainid), userCode } : learner;
}

/**
 * Called when a course opens: empties the plain keys, whose progress would pass for that of the new
 * course. What older builds have left there becomes an entry first.
 */
export function clearPlaces(learner: Learner): void {
  adoptOlder(learner);
  for (const key of Object.values(places)) localStorage.removeItem(key);
}
