import type { ScormUserKeyValues } from '#protocol/course-run/scorm';
import { places, presentContext, tell } from '#protocol/course-run/progress-places';
import { keep, type Learner, type News, parse } from '#protocol/course-run/waiting-progress';

/** Keys of older builds: the list of all waiting progress, and whom single values belong to. */
const listKey = 'waitingProgress';
const ownerKey = 'pendingProgressOwner';

type Older = Omit<News, 'of'>;

/**
 * Moves progress that an older build has left on this device into entries, so that it gets sent.
 */
export function adoptOlder(learner: Learner): void {
  const list = parse(localStorage.getItem(listKey)) as readonly Older[] | null;
  for (const older of list ?? []) adopt(older, false);
  localStorage.removeItem(listKey);
  const label = parse(localStorage.getItem(ownerKey)) as Learner | null;
  for (const kind of ['values', 'record'] as const) {
    const text = localStorage.getItem(places[kind]);
    if (!text) continue;
    const { domainid, userCode } = (parse(text) as Partial<ScormUserKeyValues> | null) ?? {};
    const isNamed = kind === 'record' && domainid !== undefined && userCode !== undefined;
    const owner = isNamed ? { domainID: String(domainid), userCode } : (label ?? learner);
    const isKept = adopt({ kind, owner, text, context: presentContext() }, true);
    const isOwn = owner.domainID === learner.domainID && owner.userCode === learner.userCode;
    if (!isOwn || (kind === 'record' && !isKept)) tell(places[kind], '');
  }
  if (!Object.values(places).some((key) => localStorage.getItem(key))) {
    localStorage.removeItem(ownerKey);
  } else if (!label) tell(ownerKey, JSON.stringify(learner));
}

/**
 * Called when a course opens: empties the plain keys, whose progress would pass for that of the new
 * course. What older builds have left there becomes an entry first.
 */
export function clearPlaces(learner: Learner): void {
  adoptOlder(learner);
  for (const key of [...Object.values(places), ownerKey]) localStorage.removeItem(key);
}

/** Stores an older build's progress as an entry; false if it names no attempt to send it for. */
function adopt(older: Older, isShown: boolean): boolean {
  const of = attemptOf(older);
  if (!of) return false;
  keep({ ...older, of }, { isShown });
  return true;
}

function attemptOf({ context, kind, text }: Older): string {
  const { CourseID, communicationid } =
    (parse(text) as { CourseID?: string | number; communicationid?: string | number } | null) ?? {};
  if (kind === 'status') return String(CourseID ?? '');
  const isReadable = kind === 'record' && parse(text) !== null;
  const attempt = isReadable ? communicationid : context.communicationid;
  return Number(attempt) ? String(attempt) : '';
}
