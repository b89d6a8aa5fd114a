/*
 * Ties the paths of the competency framework to their replies, and lists that subject with the
 * others on competencies. The menu pages form three groups: masters, import sheets and the mapping
 * to user masters. Each group is listed in `pages` and also passed to `onPages` with the right
 * that a reply needs, so a new page or path belongs in the group whose rights it shares.
 */
import { importFramework, importSheets } from '#demo-server/subjects/competencies/import';
import { mapMasters, mappedMasters } from '#demo-server/subjects/competencies/master-mapping';
import {
  changedMasters,
  removedMasters,
  seenMasters,
  sharedMasters,
} from '#demo-server/subjects/competencies/masters';
import { needsAnalysis } from '#demo-server/subjects/competencies/needs-analysis';
import { onTheJob } from '#demo-server/subjects/competencies/on-the-job/subject';
import { positionSheets } from '#demo-server/subjects/competencies/position-sheets';
import { ratings } from '#demo-server/subjects/competencies/ratings';
import { trainingRequests } from '#demo-server/subjects/competencies/training-requests';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { MenuPage, Replies, Subject } from '#demo-server/world';
import { competency } from '#protocol/competencies/paths';

const masters = [
  page('competency/types', 'Competencies', 'Types of competencies'),
  page('competency/list', 'Competencies', 'Competencies'),
  page('competency/proficiencies', 'Competencies', 'Levels'),
  page('competency/mapping', 'Competencies', 'Levels of competencies'),
];
const sheets = [page('competency/import', 'Competencies', 'Import competencies')];
const mapping = [page('competency/mastermapping', 'Competencies', 'User masters')];

/**
 * Passes each reply of a group through `onPages` with the same right and pages, and keeps its path
 * as the key.
 */
const all = (right: Parameters<typeof onPages>[0], pages: readonly MenuPage[], replies: Replies) =>
  Object.fromEntries(
    Object.entries(replies).map(([path, reply]) => [path, onPages(right, pages, reply)]),
  );

/**
 * `sharedMasters` is spread without `all`, so no page right is attached to it here. The sheets go
 * into `beside`, apart from the replies for administrators. Should two groups have the same path,
 * the later one would win.
 */
const framework: Subject = {
  pages: [...masters, ...sheets, ...mapping],
  administrators: {
    ...sharedMasters,
    ...all('view', masters, seenMasters),
    ...all('edit', masters, changedMasters),
    ...all('delete', masters, removedMasters),
    [`POST ${competency.importCompetencyProficiency}`]: onPages('edit', sheets, importFramework),
    [`GET ${competency.competencyMasterMapping}`]: onPages('view', mapping, mappedMasters),
    [`POST ${competency.competencyMasterMapping}`]: onPages('edit', mapping, mapMasters),
  },
  beside: importSheets,
};

export const competencies: readonly Subject[] = [
  framework,
  needsAnalysis,
  positionSheets,
  trainingRequests,
  ratings,
  onTheJob,
];
