/*
 * Translates a learner's attendance at a batch into the progress entries of a learning path, one
 * for each session and in the same order.
 */
import { batchesOf } from '#demo-server/subjects/classroom/batches';
import type { Call } from '#demo-server/world';
import { dayText } from '#protocol/dates';
import type { StepProgressEntry } from '#protocol/learning-paths/paths';

/** The learner's attendance at each session of a training; none before he is invited. */
export function attendanceOf({ account, tenant }: Call, batchID: number): StepProgressEntry[] {
  const batch = batchesOf(tenant).find(({ id }) => id === batchID);
  const part = batch?.participants.get(account?.person.id ?? 0);
  if (!batch || !part) return [];
  return batch.sessions.map(({ end, timingID }) => {
    const isPresent = ['EquivalentAttended', 'Present'].includes(
      part.attendance.get(timingID) ?? '',
    );
    // A learner who is present gets 1 even before the session ends. Otherwise it is 0 once the
    // session is over and empty until then.
    const isOver = end.getTime() < Date.now();
    return {
      Attended: isPresent ? 1 : isOver ? 0 : '',
      TrainingClosureDate: isOver ? dayText(end) : '',
    };
  });
}
