import { inject } from '@angular/core';
import { BaseHelper } from '#core/base.component';
import type { EncryptedStorage } from '#core/encrypted-storage';
import { everybody, type UserSearchParams } from '#protocol/audiences/user-search';
import type { LPReportCriteria, LPUserTypeWiseCriteria } from '#protocol/reports/path-reports';

export type PathReportKind = 'org' | 'summary' | 'userTypes' | 'individual';

/** A filter page for reports, which the word in its address stands for. */
export interface PathFilterPlan {
  readonly kind: PathReportKind;
  readonly title: string;
  /** The address of the report. */
  readonly next: string;
}

const plans: Readonly<Record<string, PathFilterPlan>> = {
  ORGREPORT: { kind: 'org', title: 'LEARNINGPATHORGREPORT', next: 'learningpathreport/orgreport' },
  SUMMARYREPORT: {
    kind: 'summary',
    title: 'LEARNINGPATHSUMMARYREPORT',
    next: 'learningpathreport/summaryreport',
  },
  USERTYPEASSIGNMENT: {
    kind: 'userTypes',
    title: 'LPUSERTYPEWISEASSIGNREPORT',
    next: 'learningpathreport/usertypewisereport',
  },
};

/** The filter page of the individual report, which has an address of its own. */
const individual: PathFilterPlan = {
  kind: 'individual',
  title: 'LEARNINGPATHINDIVIDUALREPORT',
  next: 'reports/learningpath/lpindividual',
};

export function pathFilterPlan(type: string | null): PathFilterPlan {
  return plans[(type ?? '').trim().toUpperCase()] ?? individual;
}

const notAsked = { SearchBy: 'NA', SearchParam: 'NA', Flag: 'NA', MasterData: 'NA' } as const;

/** The filters of a report. `users` is missing if none was set for them. */
export function pathCriteria(
  kind: PathReportKind,
  Ref_Domain_ID: number,
  Ref_LP_ID: string,
  users?: UserSearchParams,
): LPReportCriteria {
  const { FromDate, ToDate, ...known } = users ?? everybody;
  const { SearchBy, SearchParam, Flag, MasterData } =
    kind !== 'org' ? searched(known) : users ? known : notAsked;
  return { FromDate, ToDate, Ref_Domain_ID, Ref_LP_ID, SearchBy, SearchParam, Flag, MasterData };
}

/**
 * The search for users. A text is looked for in names by default; the choice of names without a
 * text isn't sent.
 */
function searched(users: Omit<UserSearchParams, 'FromDate' | 'ToDate'>) {
  const { SearchBy, SearchParam } = users;
  if (SearchParam) return { ...users, SearchBy: SearchBy || ('UserName' as const) };
  return { ...users, SearchBy: SearchBy === 'UserCode' ? SearchBy : ('' as const) };
}

/** Whether the user has chosen a field to search by, but typed no text. */
export function lacksText({ SearchBy, SearchParam }: LPReportCriteria): boolean {
  return SearchBy !== '' && !SearchParam;
}

/** The filters that the pages store for the reports, by their keys. */
interface StoredCriteria {
  readonly LPREPORTPARAMS: LPReportCriteria;
  readonly LPUSERWISEASSIGNREPORT: LPUserTypeWiseCriteria;
}

/**
 * The stored filters of a report. Without any, the page leads back to the filters, and its report
 * stays empty.
 */
export function criteriaOrFilters<Key extends keyof StoredCriteria>(
  key: Key,
  filters: readonly string[],
): StoredCriteria[Key] | undefined {
  const { _encryptedStorage, _navigation } = inject(BaseHelper);
  const criteria = storedCriteria(_encryptedStorage, key);
  if (!criteria) void _navigation.navigate(filters, {}, { replaceUrl: true });
  return criteria;
}

function storedCriteria<Key extends keyof StoredCriteria>(
  storage: EncryptedStorage,
  key: Key,
): StoredCriteria[Key] | undefined {
  try {
    return (
      (JSON.parse(String(storage.read(key) || 'null')) as StoredCriteria[Key] | null) ?? undefined
    );
  } catch {
    return undefined;
  }
}
