import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import type { DomainRow } from '#protocol/tenant-settings/paths';

/** Whether this tenant may edit records that all tenants share. */
export function isParent(domains: readonly DomainRow[], domainID: number): boolean {
  return domains.some(
    (row) => numberOf(row.Ref_Domain_ID) === domainID && isOn(row.IsGlobalParent),
  );
}
