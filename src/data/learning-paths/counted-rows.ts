import { firstValueFrom, timeout } from 'rxjs';
import { ask } from '#core/asked-for';
import type { LearningPathDetailsRow } from '#protocol/learning-paths/paths';
import { numberOf } from '#protocol/number-of';
import { hasJoined } from './has-joined';
import type { LearningPathService, PathNewsBody } from './learning-path.service';
import { coversSteps, readSteps } from './path-steps';

/** Milliseconds that a page waits for a new count. */
const patience = 10_000;

type Rows = readonly LearningPathDetailsRow[];

interface WantedPath {
  readonly domainID: number | string;
  readonly pathID: number | string;
  /** Whether the service has counted the steps right before. */
  readonly isCountedAnew?: boolean;
  /** What the request to count them carries. */
  readonly body?: PathNewsBody;
}

interface CountedRows {
  readonly rows: Rows;
  /** Whether the service has counted the steps just now. */
  readonly isCountedAnew: boolean;
  /** Whether it should have, but failed: its last count is the best that is known. */
  readonly hasFailed?: boolean;
}

/**
 * Loads a path's steps. If more of them may be done than the service has counted, it counts them anew,
 * and they load again: feedback may have been given since, or an inner path completed.
 */
export async function loadCounted(
  paths: LearningPathService,
  { body, domainID, isCountedAnew = false, pathID }: WantedPath,
): Promise<CountedRows> {
  const load = async () => (await ask(paths.getLearningPathDetails(domainID, pathID))) ?? [];
  const rows = await load();
  if (isCountedAnew || !mayMoreBeDone(rows)) return { rows, isCountedAnew };
  try {
    const count = paths.updateStatus(domainID, pathID, 'Percentage', 'ELEARNING', 0, body);
    await firstValueFrom(count.pipe(timeout(patience)));
    return { rows: await load(), isCountedAnew: true };
  } catch (error) {
    console.warn('The path was not counted anew:', error);
    return { rows: withoutNewSteps(rows), isCountedAnew, hasFailed: true };
  }
}

/**
 * The service's last count may be from before steps were added. Courses and assessments tell themselves
 * whether they are done, so the path can't be further than that.
 */
function withoutNewSteps(rows: Rows): Rows {
  const done = readSteps(rows).filter((step) => step.isDone || !step.kind || step.kind === 'TMS');
  const most = Math.round((done.length / rows.length) * 100);
  return rows.map((row) => ({ ...row, Percentage: Math.min(numberOf(row.Percentage), most) }));
}

function mayMoreBeDone(rows: Rows): boolean {
  const [path] = rows; // each row tells of the path, too
  if (!path || !hasJoined(path)) return false;
  // Of inner paths, which have no kind, only a new count tells whether they are done.
  return readSteps(rows, coveredIn(rows), true).some((step) => step.lacksFeedback || !step.kind);
}

/** Returns a function that tells by a step's number whether the path's progress covers it. */
export function coveredIn(rows: Rows): (number: number) => boolean {
  const percent = numberOf(rows[0]?.Percentage);
  return (number) => coversSteps(percent, number, rows.length);
}
