import { adminRows } from '#demo-server/menus';
import { type Account, Refusal, type Replies, type Subject } from '#demo-server/world';
import { common, type MenuRole } from '#protocol/tenants';

type Right = 'view' | 'edit' | 'delete';

/** What each of the user's profiles allows on an entry of the administration's menu. */
export function rolesOn({ rights }: Account, menuStructureID: number): MenuRole[] {
  return rights
    .filter(({ only }) => only?.includes(menuStructureID) ?? true)
    .map(({ allowEdit, allowView, allowDelete }) => ({
      menuStructureID,
      allowEdit,
      allowView,
      allowDelete,
    }));
}

/** Gives the reply only to those who may do this on one of the pages that ask for it. */
export function onPages(
  right: Right,
  pages: readonly string[],
  reply: Replies[string],
): Replies[string] {
  return (call) => {
    const entries = adminRows().filter(({ PageUrl }) => pages.includes(PageUrl));
    const roles = entries.flatMap(({ Ref_MenuStructure_ID: id }) =>
      call.account ? rolesOn(call.account, id) : [],
    );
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
    [`GET ${common.getUserMenuRoles}`]: ({ account, query }) =>
      account && rolesOn(account, Number(query.get('MenuStructureID'))),
  },
};
