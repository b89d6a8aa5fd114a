/*
 * Names the pages that planning belongs to, and looks up a batch for callers whose rights on these
 * pages allow it.
 */
import { batchesOf, type DemoBatch } from '#demo-server/subjects/classroom/batches';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { menuOf, mayDo } from '#demo-server/subjects/tenant-settings/menu-rights';
import { type Call, Refusal } from '#demo-server/world';

export const planningPages = [
  page('classroomtraining/addmodifytraining', 'Classroom training', 'Trainings'),
  page('classroomtraining/tmsadminview', 'Classroom training', 'New training'),
];

/** The batch, if the caller may act on any; else undefined. Fails if it was deleted. */
export function plannedBatch(
  call: Call,
  right: 'edit' | 'view',
  id: unknown,
): DemoBatch | undefined {
  const addresses = planningPages.map(({ address }) => address);
  const mayPlan = menuOf(call.tenant).some(
    (entry) => addresses.includes(entry.PageUrl ?? '') && mayDo(right, entry.MenuStructureID, call),
  );
  // Rights come before the search: a caller without them gets undefined even if the batch is gone,
  // and the 404 is only for those who may plan. A right on either page is enough.
  if (!mayPlan) return undefined;
  const batch = batchesOf(call.tenant).find((one) => one.id === Number(id));
  if (!batch) throw new Refusal(404);
  return batch;
}
