import type { FormValue } from '#data/reports/filter-answers';
import { ReportFilterUtil } from '#data/reports/report-filter-util';
import { pathFilters, type PathFilterRequest } from '#protocol/learning-path-admin/learning-paths';

/** These are sent even when the form doesn't have them. */
const always: readonly string[] = [
  'ExpiryDate',
  'LIGroup',
  'LPName',
  'LPSearchBy',
  'LPSearchValue',
  'LPStatus',
  'LPTopic',
];
/** Nobody searches by these. */
export const unusedFilters: readonly string[] = ['ExpiryDate', 'LPSearchBy', 'LPSearchValue'];

/** Servers know no status “All”, but an empty one. */
const statusOf = (chosen: unknown) => (chosen === 'All' ? '' : chosen);

/** What a filter form asks the server for, with the members in their order. */
export function pathFilterRequest(DomainID: number, value: FormValue): PathFilterRequest {
  const said = ReportFilterUtil.transactionAndLiObjectData(value);
  const chosen: typeof said = { ...said, LPStatus: statusOf(said['LPStatus']) };
  const members = pathFilters.flatMap((name): [string, unknown][] => {
    if (unusedFilters.includes(name)) return [[name, '']];
    if (always.includes(name)) return [[name, chosen[name] ?? '']];
    return name in chosen ? [[name, chosen[name]]] : [];
  });
  return { DomainID, ...Object.fromEntries(members) };
}
