/*
 * Keeps for each tenant the rows that say which module counts as which other. A row has a
 * direction, from `moduleID` to `equivalentModuleID`, and `coursesFor` decides by its approach
 * whether it also holds backwards. The editors read and replace the rows of one module at a time,
 * and each change puts a new array into the shared store object.
 */
import { perTenant } from '#demo-server/memory';
import type { Tenant } from '#demo-server/world';
import { allFlags, type EquivalenceRow } from '#protocol/learning-path-admin/equivalences';

const row = (
  moduleCode: string,
  moduleID: number,
  equivalentModuleCode: string,
  equivalentModuleID: number,
  equivalenceapproch: string,
): EquivalenceRow => ({
  moduleCode,
  moduleID,
  equivalentModuleID,
  equivalentModuleCode,
  equivalenceapproch,
  ...allFlags,
});

export const equivalencesOf = perTenant((): { rows: readonly EquivalenceRow[] } => ({
  rows: [
    row('Elearn', 108, 'Elearn', 109, 'SINGLESIDE'),
    row('Elearn', 108, 'Assessment', 61, 'SINGLESIDE'),
    row('learningpath', 502, 'learningpath', 505, 'BOTHSIDE'),
    row('topic', 2, 'category', 3, 'ALL'),
  ],
}));

/**
 * The case of the code is ignored, since rows hold both `Elearn` and `learningpath`.
 */
const isOf = (code: string, id: number) => (one: EquivalenceRow) =>
  one.moduleCode?.toLowerCase() === code.toLowerCase() && one.moduleID === id;

/** What counts as equivalent to a module, for its editor; undefined if nothing does. */
export function equivalentsOf(tenant: Tenant, code: string, id: number) {
  const equivalence = equivalencesOf(tenant).rows.filter(isOf(code, id));
  // An empty object lets a caller spread the result without setting `equivalence` to undefined.
  return equivalence.length ? { equivalence } : {};
}

/** Saves what a module's editor has set as equivalent. */
export function keepEquivalents(
  tenant: Tenant,
  moduleCode: string,
  moduleID: number,
  sent: readonly EquivalenceRow[] = [],
): void {
  const store = equivalencesOf(tenant);
  const isOwn = isOf(moduleCode, moduleID);
  const rows = sent.filter(({ equivalentModuleID }) => equivalentModuleID > 0);
  // All former rows of the module go, so an empty `sent` clears them. Its code and id overwrite
  // those in the rows, because a new path gets its id only when it is saved.
  store.rows = [
    ...store.rows.filter((one) => !isOwn(one)),
    ...rows.map((one) => ({ ...one, moduleCode, moduleID })),
  ];
}

/** The courses that count as this one, in the direction that was set for each. */
export function coursesFor(tenant: Tenant, courseID: number): number[] {
  const isCourse = (code = '') => code.toLowerCase() === 'elearn';
  return equivalencesOf(tenant).rows.flatMap((one) => {
    const { equivalentModuleID, moduleID = 0 } = one;
    if (!isCourse(one.moduleCode) || !isCourse(one.equivalentModuleCode)) return [];
    if (moduleID === courseID) return [equivalentModuleID];
    // For the row from 108 to 109 with `SINGLESIDE`, asking for 108 gives 109, but asking for 109
    // gives nothing. With another approach 109 would give 108.
    const isBack = one.equivalenceapproch !== 'SINGLESIDE' && equivalentModuleID === courseID;
    return isBack ? [moduleID] : [];
  });
}
