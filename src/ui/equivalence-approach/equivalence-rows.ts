import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import {
  allFlags,
  directions,
  type EquivalenceRow,
  type EquivalentFlags,
} from '#protocol/learning-path-admin/equivalences';
import { overLatest } from '../edit-form/over-latest';
import { kindOf, moduleKinds } from '../module-picker/module-kinds';
import type { PickedModule } from '../module-picker/module-picker';
import { nothingPicked, type PickedModules, readPicked } from '../module-picker/picked-modules';

/** What counts for a module, and how. */
export interface Equivalents {
  readonly isEquivalence: boolean;
  readonly picked: PickedModules;
  readonly approach: string;
  /** For what a group of modules counts, by the group's key. Single modules count for all kinds. */
  readonly flags: Readonly<Partial<Record<string, EquivalentFlags>>>;
}

export const flagNames = [
  'equivalentToElearn',
  'equivalentToAssessment',
  'equivalentToLearningPath',
  'equivalentToTrainingBatch',
] as const satisfies readonly (keyof EquivalentFlags)[];

/** Reads stored rows. The first one tells whether anything counts, and in which direction. */
export function readEquivalents(rows: readonly EquivalenceRow[] = []): Equivalents {
  const [first] = rows;
  if (!first || numberOf(first.equivalentModuleID) <= 0) {
    return { isEquivalence: false, picked: {}, approach: 'SINGLESIDE', flags: {} };
  }
  const known = directions.find(({ code }) => code === first.equivalenceapproch);
  const flags = moduleKinds.flatMap(({ isGroup, key }) => {
    const last = rows.findLast((row) => kindOf(row.equivalentModuleCode)?.key === key);
    if (!isGroup || !last) return [];
    const own = flagNames.map((name) => [name, isOn(last[name] ?? true)]);
    return [[key, Object.fromEntries(own) as unknown as EquivalentFlags] as const];
  });
  return {
    isEquivalence: true,
    picked: readPicked(rows, 'equivalentModuleCode', 'equivalentModuleID'),
    approach: known?.code ?? 'ALL',
    flags: Object.fromEntries(flags),
  };
}

/** What single modules save: each kind's own ids, documents included. */
export function ownRows(
  { approach, flags, isEquivalence, picked }: Equivalents,
  moduleCode: string,
): EquivalenceRow[] {
  if (!isEquivalence) return [];
  return moduleKinds.flatMap(({ key, ownCode }) => {
    const { ids = [], isSelected = false } = picked[key] ?? {};
    return isSelected
      ? [...ids].map((id) => ({
          moduleCode,
          equivalentModuleID: Number(id),
          equivalentModuleCode: ownCode,
          equivalenceapproch: approach,
          ...(flags[key] ?? allFlags),
        }))
      : [];
  });
}

/**
 * What a single module saves when colleagues may have changed its rows since; undefined if nobody
 * has changed them here.
 */
export function equivalentsOverLatest(
  entered: readonly EquivalenceRow[] | undefined,
  opened: readonly EquivalenceRow[] = [],
  latest: readonly EquivalenceRow[] = [],
): EquivalenceRow[] | undefined {
  if (!entered) return undefined;
  const [own, before, now] = [
    readEquivalents(entered),
    readEquivalents(opened),
    readEquivalents(latest),
  ];
  const idsOf = ({ picked }: Equivalents) =>
    Object.fromEntries(moduleKinds.map(({ key }) => [key, picked[key]?.ids ?? nothingPicked.ids]));
  const ids = Object.entries(overLatest(idsOf(own), idsOf(before), idsOf(now)));
  // Whoever has taken out everything has chosen no direction.
  const chosen = own.isEquivalence ? own : now;
  const { approach } = now.isEquivalence ? overLatest(chosen, before, now) : chosen;
  return ownRows(
    {
      isEquivalence: true,
      picked: Object.fromEntries(ids.map(([key, one]) => [key, { isSelected: true, ids: one }])),
      approach,
      flags: overLatest({ ...now.flags, ...own.flags }, before.flags, {
        ...before.flags,
        ...now.flags,
      }),
    },
    (entered[0] ?? latest[0])?.moduleCode ?? '',
  );
}

/** What is ticked in the lists, for pages that know the modules themselves. */
export function tickedRows(
  { approach, flags }: Equivalents,
  modules: readonly PickedModule[],
): EquivalenceRow[] {
  return modules.map(({ id, kind }) => ({
    equivalentModuleID: id,
    equivalentModuleCode: kind.code,
    equivalenceapproch: approach,
    ...(flags[kind.key] ?? allFlags),
  }));
}
