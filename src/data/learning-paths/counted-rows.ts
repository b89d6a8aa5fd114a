import { firstValueFrom } from 'rxjs';
import { ask } from '#core/asked-for';
import { isOn } from '#protocol/is-on';
import type { LearningPathDetailsRow } from '#protocol/learning-paths/paths';
import { numberOf } from '#protocol/number-of';
import type { LearningPathService, PathNewsBody } from './learning-path.service';
import { readSteps } from './path-steps';

type Rows = readonly LearningPathDetailsRow[];

interface CountedRows {
  readonly rows: Rows;
  /** Whether the service has counted the steps just now. */
  readonly isCountedAnew: boolean;
}

/**
 * Loads a path's steps. If some may lack only feedback, the service counts them anew first: an older
 * count doesn't tell whether that was given meanwhile.
 */
export async function loadCounted(
  paths: LearningPathService,
  domainID: number | string,
  pathID: number | string,
  isCountedAnew: boolean,
  body?: PathNewsBody,
): Promise<CountedRows> {
  const load = async () => (await ask(paths.getLearningPathDetails(domainID, pathID))) ?? [];
  const rows = await load();
  if (isCountedAnew || !maySomeLackFeedback(rows)) return { rows, isCountedAnew };
  try {
    const count = paths.updateStatus(domainID, pathID, 'Percentage', 'ELEARNING', 0, body);
    await firstValueFrom(count);
    return { rows: await load(), isCountedAnew: true };
  } catch (error) {
    console.warn('The path was not counted anew:', error);
    return { rows, isCountedAnew };
  }
}

function maySomeLackFeedback(rows: Rows): boolean {
  const { IsEnrolled, IsManagerApprove } = rows[0] ?? {};
  const isJoined = isOn(IsEnrolled) || isOn(IsManagerApprove);
  return isJoined && readSteps(rows, countedIn(rows), true).some((step) => step.lacksFeedback);
}

/** Tells by a step's number whether the service counts it as done. */
export function countedIn(rows: Rows): (number: number) => boolean {
  const share = numberOf(rows[0]?.Percentage);
  return (number) => Math.floor((number / rows.length) * 100) <= share;
}
