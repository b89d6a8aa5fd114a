/*
 * Keeps 120 design centres for each tenant and lets requests list and change them. Saving one
 * centre and switching several both go through change, which puts new objects into the tenant's
 * own array, so later reads see them.
 */
import { perTenant } from '#demo-server/memory';
import { type Call, Refusal } from '#demo-server/world';
import type { DesignCenterAction, DesignCenterRecord } from '#protocol/fittings/admin';

const towns = ['Rotterdam', 'Antwerp', 'Hamburg & Bremen', 'Lyon', 'Porto', 'Gdansk', 'Malmö'];

export const centersOf = perTenant(({ domainID }): DesignCenterRecord[] =>
  Array.from({ length: 120 }, (_, i) => {
    const town = towns[i % towns.length] ?? '';
    // Index 7 starts the second round of the seven towns and gives Rotterdam 2. Every ninth centre
    // is inactive, the first being id 9.
    return {
      Ref_DesignCenter_ID: i + 1,
      Ref_Domain_ID: domainID,
      DesignCenterName: i < towns.length ? town : `${town} ${Math.floor(i / towns.length) + 1}`,
      ...(i !== 4 && { Address: `${i + 1} Quay Road, ${town}` }), // one has none
      Active: i % 9 === 8 ? 0 : 1,
    };
  }),
);

/** The design centres. Only administrators get the inactive ones. */
export function listCenters({ query, tenant }: Call): readonly DesignCenterRecord[] {
  const centers = centersOf(tenant);
  // The inactive ones come only with the exact text false; a missing parameter leaves them out.
  return query.get('ActiveOnly') === 'false' ? centers : centers.filter(({ Active }) => Active);
}

function change(call: Call, ids: readonly string[], news: Partial<DesignCenterRecord>): void {
  const centers = centersOf(call.tenant);
  const found = centers.filter((one) => ids.includes(String(one.Ref_DesignCenter_ID)));
  // Ids that don't exist are passed over as long as at least one is found.
  if (!found.length) throw new Refusal(400);
  for (const center of found) centers[centers.indexOf(center)] = { ...center, ...news };
}

export function saveCenter(call: Call): object[] {
  const { Active, Address, DesignCenterName, ...sent } = call.body as DesignCenterRecord;
  // The other fields of the request are left out, so a centre keeps its id and domain.
  const news = { Active: Number(Active), Address, DesignCenterName };
  change(call, [String(sent.Ref_DesignCenter_ID)], news);
  return [{ message: 'DESIGNCENTERUPDATED' }];
}

export function switchCenters(call: Call): object[] {
  const { Action, Ref_DesignCenter_ID: ids } = call.body as DesignCenterAction;
  // Any action other than ACTIVATE switches the centres off.
  const isOn = Action === 'ACTIVATE';
  change(call, ids.split(','), { Active: Number(isOn) });
  return [{ message: isOn ? 'DESIGNCENTERSACTIVATED' : 'DESIGNCENTERSDEACTIVATED' }];
}
