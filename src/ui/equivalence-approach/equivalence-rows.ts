import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import {
  allFlags,
  directions,
  type EquivalenceRow,
  type EquivalentFlags,
} from '#protocol/learning-path-admin/equivalences';
import { kindOf, moduleKinds } from '../module-picker/module-kinds';
import type { PickedModule } from '../module-picker/module-picker';
import { type PickedModules, readPicked } from '../module-picker/picked-modules';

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
