import { perTenant } from '#demo-server/memory';
import { definitionsOf } from '#demo-server/subjects/users/definitions';
import type { Call } from '#demo-server/world';
import type { UserMasterMappingRow } from '#protocol/competencies/competencies';

/** Ids of the user masters that are mapped to competencies. */
export const mappedMastersOf = perTenant(() => new Set(['3', '5', '6']));

/** The values that mean yes here, since services write it in three ways. */
const yes = [1, '1', true] as const;

export function mappedMasters({ tenant }: Call): string {
  const mapped = mappedMastersOf(tenant);
  const rows = definitionsOf(tenant)
    .definitions.filter(({ isActive, isMaster }) => isActive && isMaster)
    .map(({ id, name }, i): UserMasterMappingRow => ({
      UserMaster_Name: name,
      Ref_UserMaster_ID: Number(id) || id,
      Selected: mapped.has(id) ? (yes[i % yes.length] ?? 1) : 0,
    }));
  return JSON.stringify(rows);
}

export function mapMasters({ query, tenant }: Call): string {
  const mapped = mappedMastersOf(tenant);
  mapped.clear();
  for (const id of (query.get('CompetencyIds') ?? '').split(',')) if (id) mapped.add(id);
  return 'Masters mapped SuccessFully';
}
