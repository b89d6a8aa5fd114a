/*
 * Gives administrators the learning paths of their tenant as table rows and carries out actions on
 * them. Both list routes walk the tenant's path store, filter it and map what is left with rowOf,
 * one by name and type, the other through fitsPath. The action route changes the stored paths
 * themselves, so the next listing shows the result without any further step.
 */
import { fitsPath } from '#demo-server/subjects/learning-paths/find-paths';
import { pathsOf, type StoredPath, usersOf } from '#demo-server/subjects/learning-paths/path-store';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Call, Subject, Tenant } from '#demo-server/world';
import type {
  AdminPathRow,
  PathAction,
  PathActionRequest,
  PathActionResult,
  PathSearch,
} from '#protocol/learning-path-admin/learning-paths';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';

const pages = [
  page('blendedlearningpath/list', 'Learning paths', 'Learning paths'),
  page('masterlearningpath/list', 'Learning paths', 'Master paths'),
  page('learningpath/list', 'Learning paths', 'Assessment paths'),
  page('searchlp', 'Learning paths', 'Assign learning paths by spreadsheet'),
];

const rowOf = ({ id, isActive, name, steps, type }: StoredPath): AdminPathRow => ({
  ID: id,
  Name: name,
  LearningPathType: type,
  Active_Flag: Number(isActive),
  NoOfSteps: steps.length,
});

function listPaths({ body, query, tenant }: Call): AdminPathRow[] {
  // The search must bring a Name, even an empty one, which every path's name includes.
  const name = (body as PathSearch).Name.toLowerCase();
  // Type narrows the list only when it is MASTER. Then types MASTER and Assessment remain, the
  // latter also with spaces around it, so " Assessment" passes and BLENDED doesn't.
  const isWanted = ({ type }: StoredPath) =>
    query.get('Type') !== 'MASTER' || type === 'MASTER' || type.trim() === 'Assessment';
  return [...pathsOf(tenant).values()]
    .filter((path) => path.name.toLowerCase().includes(name) && isWanted(path))
    .map(rowOf);
}

/** Acts on a path. One that users have can't be deactivated or deleted. */
function act(tenant: Tenant, path: StoredPath, action: PathAction): string {
  // Activating comes before the look at users, so a path that is in use can still be switched on.
  if (action === 'ACTIVE') {
    path.isActive = true;
    return 'LEARNINGPATHACTIVE';
  }
  if (usersOf(tenant, path)) return 'LEARNINGPATHMAPED';
  // Deleting takes effect at once, so with "7,7" the second 7 finds no path and adds no result.
  if (action === 'DELETE') pathsOf(tenant).delete(path.id);
  else path.isActive = false;
  return action === 'DELETE' ? 'LEARNINGPATHDELETED' : 'LEARNINGPATHDEACTIVE';
}

function change({ body, tenant }: Call): PathActionResult[] {
  const { Action, LearningPathIDs } = body as PathActionRequest;
  // Ids that match no path are left out, so there can be fewer results than ids. With "501,x" the
  // x becomes NaN and only 501 can be answered.
  return LearningPathIDs.split(',').flatMap((id) => {
    const path = pathsOf(tenant).get(Number(id));
    if (!path) return [];
    const AssignmentCount = usersOf(tenant, path);
    return { LearningPathIDs: id, Response: act(tenant, path, Action), AssignmentCount };
  });
}

const isDeletion = ({ body }: Call) => (body as PathActionRequest).Action === 'DELETE';

export const pathLists: Subject = {
  pages,
  administrators: {
    [`POST ${AdminLearningPath.getLearningPathList}`]: listPaths,
    [`POST ${AdminLearningPath.blended.lpListFilters}`]: ({ body, tenant }) =>
      [...pathsOf(tenant).values()]
        .filter((path) => fitsPath(tenant, path, body as Readonly<Record<string, string>>))
        .map(rowOf),
    // The right depends on the body, so the handler is put together anew for each call.
    [`POST ${AdminLearningPath.blended.actionLearningPath}`]: (call) =>
      onPages(isDeletion(call) ? 'delete' : 'edit', pages, change)(call),
  },
};
