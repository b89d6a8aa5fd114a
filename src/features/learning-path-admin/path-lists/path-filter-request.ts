import type { FormValue } from '#data/reports/filter-answers';
import { ReportFilterUtil } from '#data/reports/report-filter-util';
import { pathFilters, type PathFilterRequest } from '#protocol/learning-path-admin/learning-paths';

/** Filters that are sent even if the form doesn't have them. */
const always: readonly string[] = [
  'ExpiryDate',
  'LIGroup',
  'LPName',
  'LPSearchBy',
  'LPSearchValue',
  'LPStatus',
  'LPTopic',
];
/** Filters that the form leaves out. */
export const unusedFilters: readonly string[] = ['ExpiryDate', 'LPSearchBy', 'LPSearchValue'];

/** The status to send. For “All” servers want an empty one. */
const statusOf = (chosen: unknown) => (chosen === 'All' ? '' : chosen);

/** The search request for the values of a filter form. Its members keep their order. */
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
