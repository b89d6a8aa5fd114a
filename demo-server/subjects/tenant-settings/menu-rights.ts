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

/** What each of the user's profiles allows on an entry of the administration's menu. */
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

/** Whether one of the user's profiles allows this on the entry. */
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

/** For what learners and administrators ask alike, and are told differently. */
export const maySee = (pages: readonly MenuPage[], call: Call) => mayDoOn('view', pages, call);

/** Gives the reply only to those who may do this on one of the pages that ask for it. */
export function onPages(right: Right, pages: readonly MenuPage[], reply: Reply): Reply {
  return (call) => {
    if (!mayDoOn(right, pages, call)) throw new Refusal();
    return reply(call);
  };
}

/** Changes what the tenant's profiles allow on the menu. */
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
