import { perTenant } from '#demo-server/memory';
import { demoAuthorities } from '#demo-server/subjects/tenant-settings/demo-authorities';
import { demoMenu } from '#demo-server/subjects/tenant-settings/menu-pages';
import { type Call, type MenuPage, Refusal, type Subject, type Tenant } from '#demo-server/world';
import { common, type MenuRole } from '#protocol/tenant-settings/paths';
import type { AuthorityRecord } from '#protocol/users/paths';

type Reply = (call: Call) => unknown;
type Right = 'view' | 'edit' | 'delete';

/** The administration's menu. */
export const menuOf = perTenant(({ pages }) => demoMenu(pages));

/** The rights profiles. */
export const authoritiesOf = perTenant((tenant) =>
  demoAuthorities(tenant.domainID, menuOf(tenant)),
);

/** The rights that the caller's profiles give him on an entry of the menu. */
export function rolesOn(menuStructureID: number, { tenant, account }: Call): MenuRole[] {
  return authoritiesOf(tenant)
    .filter(({ authorityID }) => account?.authorityIDs.includes(authorityID))
    .map(({ menuStructure }) => {
      const role = menuStructure.find((one) => Number(one.menuStructureID) === menuStructureID);
      return {
        menuStructureID,
        allowEdit: Number(role?.allowEdit ?? 0),
        allowView: Number(role?.allowView ?? 0),
        allowDelete: Number(role?.allowDelete ?? 0),
      };
    });
}

/** Whether one of the caller's profiles gives him this right on the entry. */
export function mayDo(right: Right, menuStructureID: number, call: Call): boolean {
  return rolesOn(menuStructureID, call).some(({ allowEdit, allowView, allowDelete }) => {
    const rights = { edit: allowEdit, view: allowEdit || allowView, delete: allowDelete };
    return Boolean(rights[right]);
  });
}

function mayDoOn(right: Right, pages: readonly MenuPage[], call: Call): boolean {
  const entries = menuOf(call.tenant).filter(({ PageUrl }) =>
    pages.some(({ address }) => address === PageUrl),
  );
  return entries.some(({ MenuStructureID: id }) => mayDo(right, id, call));
}

/** Whether the caller may view one of these pages, for requests that learners send, too. */
export const maySee = (pages: readonly MenuPage[], call: Call) => mayDoOn('view', pages, call);

/** A reply for callers who have this right on one of the pages. Others are refused. */
export function onPages(right: Right, pages: readonly MenuPage[], reply: Reply): Reply {
  return (call) => {
    if (!mayDoOn(right, pages, call)) throw new Refusal();
    return reply(call);
  };
}

/** Changes the rights of the tenant's profiles on the menu. */
export function changeRoles(
  tenant: Tenant,
  change: (profile: AuthorityRecord) => readonly MenuRole[],
): void {
  const authorities = authoritiesOf(tenant);
  for (const [i, profile] of authorities.entries()) {
    authorities[i] = { ...profile, menuStructure: change(profile) };
  }
}

export const menuRights: Subject = {
  administrators: {
    [`GET ${common.getUserMenuRoles}`]: (call) =>
      rolesOn(Number(call.query.get('MenuStructureID')), call),
  },
};
