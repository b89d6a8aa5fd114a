import { inject } from '@angular/core';
import { BaseHelper } from '#core/base.component';
import type { EncryptedStorage } from '#core/encrypted-storage';
import { everybody, type UserSearchParams } from '#protocol/audiences/user-search';
import type { LPReportCriteria, LPUserTypeWiseCriteria } from '#protocol/reports/path-reports';

export type PathReportKind = 'org' | 'summary' | 'userTypes' | 'individual';

/** What a filter page asks for, by the word in its address. */
export interface PathFilterPlan {
  readonly kind: PathReportKind;
  readonly title: string;
  /** The report that the filters are for. */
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

/** The individual report has a page with filters of its own. */
const individual: PathFilterPlan = {
  kind: 'individual',
  title: 'LEARNINGPATHINDIVIDUALREPORT',
  next: 'reports/learningpath/lpindividual',
};

export function pathFilterPlan(type: string | null): PathFilterPlan {
  return plans[(type ?? '').trim().toUpperCase()] ?? individual;
}

const notAsked = { SearchBy: 'NA', SearchParam: 'NA', Flag: 'NA', MasterData: 'NA' } as const;

/** The report's criteria; `users` is missing until somebody has narrowed them. */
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

/** A text is looked for in names unless somebody says otherwise; names alone ask for nothing. */
function searched(users: Omit<UserSearchParams, 'FromDate' | 'ToDate'>) {
  const { SearchBy, SearchParam } = users;
  if (SearchParam) return { ...users, SearchBy: SearchBy || ('UserName' as const) };
  return { ...users, SearchBy: SearchBy === 'UserCode' ? SearchBy : ('' as const) };
}

/** Whether somebody has chosen what to search by, but not for what. */
export function lacksText({ SearchBy, SearchParam }: LPReportCriteria): boolean {
  return SearchBy !== '' && !SearchParam;
}

/** What the filter pages leave for the reports, by key. */
interface StoredCriteria {
  readonly LPREPORTPARAMS: LPReportCriteria;
  readonly LPUSERWISEASSIGNREPORT: LPUserTypeWiseCriteria;
}

/** Whoever comes without having chosen anything is led to the filters, with nothing to report on. */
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
