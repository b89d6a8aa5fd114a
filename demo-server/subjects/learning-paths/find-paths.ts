/*
 * Decides whether a learning path passes the filters of a list page. Each filter is read by its
 * name, and a path has to pass all of them.
 */
import { groupsOf } from '#demo-server/subjects/learning-path-admin/group-store';
import type { StoredPath } from '#demo-server/subjects/learning-paths/path-store';
import type { Tenant } from '#demo-server/world';

type Filters = Readonly<Partial<Record<string, string>>>;

/**
 * Whether a path passes the filters. Nothing, "" and "All" limit nothing. Pages with lists of paths
 * send the keys of their choices, all others the texts.
 */
export function fitsPath(tenant: Tenant, path: StoredPath, filters: Filters): boolean {
  // A missing filter and "All" both become "", so the checks below know one form of no limit.
  const wanted = (name: string) => {
    const text = filters[name] ?? '';
    return text === 'All' ? '' : text;
  };
  // The filter may list several values, of which one match is enough: "1,2" accepts topic 2.
  // Passing both key and text, such as 1 and "Active", lets either kind of page match.
  const hasOne = (name: string, values: readonly unknown[]) => {
    const ids = wanted(name).split(',').filter(Boolean);
    return !ids.length || values.some((value) => ids.includes(String(value)));
  };
  const groups = groupsOf(tenant).filter(({ members }) =>
    members.some(([code, id]) => code === 'LEARNINGPATH' && id === path.id),
  );
  const { certificate, isActive, name, steps, topicID } = path;
  // Blank step limits become 0 below, which for the upper one turns into Infinity.
  return (
    name.toLowerCase().includes(wanted('LPName').toLowerCase()) &&
    hasOne('LPTopic', [topicID]) &&
    hasOne(
      'LIinLearningPath',
      steps.map(([kind]) => kind),
    ) &&
    hasOne(
      'LIGroup',
      groups.map(({ id }) => id),
    ) &&
    hasOne('LPStatus', isActive ? [1, 'Active'] : [0, 'Inactive']) &&
    hasOne('CertificateAvailable', certificate ? [1, 'Yes'] : [0, 'No']) &&
    steps.length >= Number(wanted('StepsFrom')) &&
    steps.length <= (Number(wanted('StepsTo')) || Infinity)
  );
}
