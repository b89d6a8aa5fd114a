import {
  directions,
  type EquivalenceListRow,
  type EquivalenceRow,
} from '#protocol/learning-path-admin/equivalences';
import { overLatest, rowsOverLatest } from '#ui/edit-form/over-latest';
import { flagNames, readEquivalents, tickedRows } from '#ui/equivalence-approach/equivalence-rows';
import { moduleKinds } from '#ui/module-picker/module-kinds';
import type { PickedModule } from '#ui/module-picker/module-picker';
import { readPicked } from '#ui/module-picker/picked-modules';

const isDocument = (code = '') => code.toLowerCase() === 'documents';

/** The word for a direction's code. */
export function wordOf(approach: string): string {
  return directions.find(({ code }) => code === approach)?.word ?? approach;
}

/** The equivalents of a listed module as the list hands them over, with the direction's word. */
export function handedOver(domainID: number, row: EquivalenceListRow): EquivalenceRow[] {
  const { equivalentModule, moduleCode, moduleID, moduleName } = row;
  return (equivalentModule ?? []).map((one) => ({
    domainID,
    moduleCode,
    moduleName,
    moduleID,
    equivalentModuleID: one.equivalentModuleID,
    equivalentModuleCode: one.equivalentModuleCode,
    equivalenceapproch: wordOf(row.equivalenceapproch),
    ...Object.fromEntries(flagNames.map((flag) => [flag, one[flag] ?? row[flag]])),
  }));
}

export const moduleOf = (row: Pick<EquivalenceRow, 'moduleCode' | 'moduleID'>) =>
  `${row.moduleCode} ${row.moduleID}`;

/** Replaces the words for directions, which the list hands over, by their codes. */
export function withCodes(rows: readonly EquivalenceRow[]): EquivalenceRow[] {
  return rows.map((row) => {
    const known = directions.find(({ word }) => word === row.equivalenceapproch);
    return known ? { ...row, equivalenceapproch: known.code } : row;
  });
}

/**
 * A row for each module with each of its equivalents. Stored documents have no list to choose from,
 * so they stay on both sides.
 */
export function equivalencePairs(
  domainID: number,
  modules: readonly PickedModule[],
  equivalents: readonly EquivalenceRow[],
  stored: readonly EquivalenceRow[],
): EquivalenceRow[] {
  const once = <Row>(rows: readonly Row[], id: (row: Row) => unknown) => [
    ...new Map(rows.map((row) => [id(row), row])).values(),
  ];
  const own = [
    ...modules.map(({ id, kind }) => ({ moduleCode: kind.code, moduleID: id })),
    ...once(
      stored.filter(({ moduleCode }) => isDocument(moduleCode)),
      ({ moduleID }) => moduleID,
    ).map(({ moduleID = 0 }) => ({ moduleCode: 'documents', moduleID })),
  ];
  const direction = equivalents[0]?.equivalenceapproch;
  const others = [
    ...equivalents,
    ...once(
      stored.filter(({ equivalentModuleCode }) => isDocument(equivalentModuleCode)),
      ({ equivalentModuleID }) => equivalentModuleID,
    ).map((row) => ({ ...row, ...(direction && { equivalenceapproch: direction }) })),
  ];
  return own.flatMap((module) =>
    others.map((row) => ({
      domainID,
      ...module,
      equivalentModuleID: row.equivalentModuleID,
      equivalentModuleCode: row.equivalentModuleCode,
      equivalenceapproch: row.equivalenceapproch,
      equivalentToElearn: row.equivalentToElearn ?? true,
      equivalentToAssessment: row.equivalentToAssessment ?? true,
      equivalentToLearningPath: row.equivalentToLearningPath ?? true,
      equivalentToTrainingBatch: row.equivalentToTrainingBatch ?? true,
    })),
  );
}

/** Stored rows as the page saves them when nothing is changed. */
export function storedPairs(domainID: number, rows: readonly EquivalenceRow[]): EquivalenceRow[] {
  const pickedIn = (code: keyof EquivalenceRow, id: keyof EquivalenceRow) => {
    const picked = readPicked(rows, code, id);
    return moduleKinds.flatMap((kind): PickedModule[] =>
      kind.load ? [...(picked[kind.key]?.ids ?? [])].map((one) => ({ kind, id: Number(one) })) : [],
    );
  };
  const equivalents = pickedIn('equivalentModuleCode', 'equivalentModuleID');
  return equivalencePairs(
    domainID,
    pickedIn('moduleCode', 'moduleID'),
    tickedRows(readEquivalents(rows), equivalents),
    rows,
  );
}

/**
 * What a save sends when colleagues may have changed the pairs since. All have the same direction;
 * a module that was taken out here keeps what is stored.
 */
export function pairsOverLatest(
  entered: readonly EquivalenceRow[],
  opened: readonly EquivalenceRow[],
  latest: readonly EquivalenceRow[],
): EquivalenceRow[] {
  const idOf = (row: EquivalenceRow) =>
    [moduleOf(row), row.equivalentModuleCode, row.equivalentModuleID].join(' ');
  const direction = ([row]: readonly EquivalenceRow[]) => ({
    equivalenceapproch: row?.equivalenceapproch ?? '',
  });
  const own = new Set(entered.map(moduleOf));
  const { equivalenceapproch } = overLatest(
    direction(entered),
    direction(opened),
    direction(latest),
  );
  return rowsOverLatest(entered, opened, latest, idOf)
    .filter((row) => own.has(moduleOf(row)))
    .map((row) => ({ ...row, equivalenceapproch }));
}
