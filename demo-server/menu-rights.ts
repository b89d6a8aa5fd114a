import { adminRows } from '#demo-server/menus';
import { type Call, Refusal, type Subject } from '#demo-server/world';
import { common, type MenuRole } from '#protocol/tenants';

type Reply = (call: Call) => unknown;
type Right = 'view' | 'edit' | 'delete';

/** What each of the user's profiles allows on an entry of the administration's menu. */
export function rolesOn(menuStructureID: number, { tenant, account }: Call): MenuRole[] {
  return tenant.authorities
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

/** Gives the reply only to those who may do this on one of the pages that ask for it. */
export function onPages(right: Right, pages: readonly string[], reply: Reply): Reply {
  return (call) => {
    const entries = adminRows().filter(({ PageUrl }) => pages.includes(PageUrl ?? ''));
    const roles = entries.flatMap(({ Ref_MenuStructure_ID: id }) => rolesOn(id, call));
    if (!roles.some((role) => allows(role, right))) throw new Refusal();
    return reply(call);
  };
}

function allows({ allowEdit, allowView, allowDelete }: MenuRole, right: Right): boolean {
  const rights = { edit: allowEdit, view: allowEdit || allowView, delete: allowDelete };
  return Boolean(rights[right]);
}

export const menuRights: Subject = {
  administrators: {
    [`GET ${common.getUserMenuRoles}`]: (call) =>
      rolesOn(Number(call.query.get('MenuStructureID')), call),
  },
};
