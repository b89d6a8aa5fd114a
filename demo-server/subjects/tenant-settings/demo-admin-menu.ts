import type { MenuStructureNode } from '#protocol/tenants/paths';

type Stored = Omit<MenuStructureNode, 'DomainID' | 'HasChildrens' | 'childrens'>;
/** An entry of the administration's menu; the tree follows from the parents. */
export type MenuEntry = { -readonly [Field in keyof Stored]: Stored[Field] };

/** A folder with what lies in it, or a page's address. */
type Plan = readonly [id: number, name: string, inside: string | readonly Plan[]];

const plans: readonly Plan[] = [
  [
    1,
    'Tenant',
    [
      [105, 'Rights profiles', 'authority/list'],
      [106, 'New rights profile', 'authority/add'],
      [107, 'Menu', 'tenant/menustructure'],
      [108, 'Modules of other tenants', 'tenant/domainmodules'],
      [109, 'Sample page', 'tenant/globaladmin'],
      [7, 'Home page', [[700, 'Banners', 'modifydeletebanner']]],
      [110, 'Archive', []],
    ],
  ],
  [100, 'Users', 'users/list'],
];

/** Every tenant begins with this menu. */
export function demoMenu(): MenuEntry[] {
  return entriesOf(plans, 0);
}

function entriesOf(siblings: readonly Plan[], ParentID: number): MenuEntry[] {
  return siblings.flatMap(([id, name, inside], i) => [
    {
      MenuStructureID: id,
      ParentID,
      DisplayName: name,
      DisplayOrder: i + 1,
      Description: '',
      PageUrl: typeof inside === 'string' ? inside : '',
      ImagePath: '',
      ActiveFlag: true,
    },
    ...(typeof inside === 'string' ? [] : entriesOf(inside, id)),
  ]);
}
