/*
 * Lists and saves equivalences between modules of all kinds. The store has a row for each pair;
 * `listRows` gathers these by module and adds names, and `save` replaces them by module. Both rely
 * on `keyOf` to tell which rows belong to the same module, as does the check that no module is
 * paired with itself.
 */
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { batchesOf } from '#demo-server/subjects/classroom/batches';
import { trainingNamesOf } from '#demo-server/subjects/classroom/masters';
import { listsOf } from '#demo-server/subjects/course-admin/name-lists';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { equivalencesOf } from '#demo-server/subjects/learning-path-admin/equivalence-store';
import { pathsOf } from '#demo-server/subjects/learning-paths/path-store';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject, Tenant } from '#demo-server/world';
import {
  allFlags,
  type EquivalenceListRow,
  type EquivalenceRow,
} from '#protocol/learning-path-admin/equivalences';
import { equivalence } from '#protocol/learning-path-admin/paths';

/**
 * The list and the editor are kept apart because each handler asks for a right on its own page: to
 * view the one, to edit the other.
 */
const list = [page('equivalencelist', 'Learning paths', 'Equivalences')];
const editor = [page('equivalence', 'Learning paths', 'New equivalence')];

function nameOf(tenant: Tenant, code: string, id: number): string {
  const published = publishedOf(tenant);
  const named: Readonly<Record<string, readonly { readonly id: number; readonly name: string }[]>> =
    {
      assessment: publishedAssessments(tenant).all,
      category: listsOf(tenant).categories,
      elearn: [...published.courses.values()].map(({ seen }) => seen),
      learningpath: [...pathsOf(tenant).values()],
      topic: published.topics,
      training: batchesOf(tenant),
      trainingname: trainingNamesOf(tenant),
    };
  // Names are looked up at each call and not stored with the rows. An unknown code or id gives an
  // empty name.
  return named[code.toLowerCase()]?.find((one) => one.id === id)?.name ?? '';
}

/**
 * `Elearn` with 108 becomes `elearn 108`, so rows that differ only in the case of the code belong
 * to one module.
 */
const keyOf = ({ moduleCode = '', moduleID }: EquivalenceRow) =>
  `${moduleCode.toLowerCase()} ${moduleID}`;

/** The rows for the list, one for each module. They are saved one for each pair. */
function listRows({ tenant }: Call): EquivalenceListRow[] {
  const groups = Map.groupBy(equivalencesOf(tenant).rows, keyOf);
  // Sorted as text, which puts `elearn 1000` before `elearn 108`.
  const inOrder = [...groups].toSorted(([one], [other]) => one.localeCompare(other));
  return inOrder.flatMap(([, rows]) => {
    const [first] = rows;
    if (!first) return [];
    // The first row speaks for the whole module: its flags and its approach are the ones listed,
    // and the approaches of the later rows are left out.
    const { domainID: _, equivalentModuleCode, equivalentModuleID, ...module } = first;
    const { moduleCode = '', moduleID = 0 } = module;
    return {
      ...allFlags,
      ...module,
      moduleCode,
      moduleID,
      moduleName: nameOf(tenant, moduleCode, moduleID),
      equivalentModule: rows.map(
        ({ domainID: _domain, equivalenceapproch: _approach, moduleCode: _code, ...row }) => row,
      ),
    };
  });
}

const isOwn = (row: EquivalenceRow) =>
  keyOf(row) === `${row.equivalentModuleCode.toLowerCase()} ${row.equivalentModuleID}`;

/** Replaces the equivalences of each module in the request. No module is equivalent to itself. */
function save({ body, tenant }: Call): string {
  const sent = (body as { readonly equivalence: readonly EquivalenceRow[] }).equivalence;
  // One such row refuses the whole request before anything is stored.
  if (sent.some(isOwn)) return 'Error: a module counts for itself';
  const named = new Set(sent.map(keyOf));
  const store = equivalencesOf(tenant);
  // Only modules named in the request lose their old rows: sending two rows for `topic 2` replaces
  // its single one and leaves `elearn 108` alone. An empty request changes nothing, so unlike
  // `keepEquivalents` this can't clear a module.
  store.rows = [...store.rows.filter((row) => !named.has(keyOf(row))), ...sent];
  return 'SUCCESS';
}

export const equivalences: Subject = {
  pages: [...list, ...editor],
  administrators: {
    [`POST ${equivalence.getequivalence}`]: onPages('view', list, listRows),
    [`POST ${equivalence.addmodifyequivalence}`]: onPages('edit', editor, save),
  },
};
