import { directions, type EquivalenceRow } from '#protocol/learning-path-admin/equivalences';
import type { PickedModule } from '#ui/module-picker/module-picker';

const isDocument = (code = '') => code.toLowerCase() === 'documents';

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
