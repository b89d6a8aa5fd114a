import { crc32 } from 'node:zlib';
import type { MenuPage } from '#demo-server/world';
import type { MenuStructureNode } from '#protocol/tenant-settings/paths';

type Stored = Omit<MenuStructureNode, 'DomainID' | 'HasChildrens' | 'childrens'>;
/** An entry of the administration's menu; the tree follows from the parents. */
export type MenuEntry = { -readonly [Field in keyof Stored]: Stored[Field] };

/** The folders of the menu, in their order. One without pages doesn't show. */
export const folders = {
  Tenant: { id: 1 },
  'Home page': { id: 7, above: 'Tenant' },
  People: { id: 2 },
  Audiences: { id: 3 },
  Courses: { id: 4 },
  Library: { id: 5 },
  'Learning paths': { id: 6 },
  Assessments: { id: 8 },
  'Classroom training': { id: 9 },
  Venues: { id: 10, above: 'Classroom training' },
  Surveys: { id: 11 },
  Competencies: { id: 12 },
  'On-the-job training': { id: 13 },
  Reports: { id: 14 },
  'Course reports': { id: 15, above: 'Reports' },
  'Learning path reports': { id: 16, above: 'Reports' },
  'Assessment reports': { id: 17, above: 'Reports' },
  'Training reports': { id: 18, above: 'Reports' },
  Communication: { id: 19 },
  Templates: { id: 20, above: 'Communication' },
  Badges: { id: 21 },
  'Support desk': { id: 22 },
  'Product requests': { id: 23 },
  'Fittings calculator': { id: 24 },
  Coaching: { id: 25 },
} as const satisfies Readonly<Record<string, Folder>>;

export type FolderName = keyof typeof folders;

interface Folder {
  readonly id: number;
  readonly above?: string;
}

const folderOf = (name: string): Folder => folders[name as FolderName];

/**
 * A page of the administration with its place in the menu. The entry's id is made from the address,
 * except for the first pages, whose ids are fixed.
 */
export function page(
  address: string,
  folder: FolderName,
  name: string,
  more: Partial<Pick<MenuPage, 'id' | 'files'>> = {},
): MenuPage {
  return { id: 10_000 + (crc32(address) % 9_990_000), address, folder, name, ...more };
}

/** The first menu of every tenant: all pages in their folders. The folders come first. */
export function demoMenu(pages: readonly MenuPage[]): MenuEntry[] {
  const used = new Set<string | undefined>(
    pages.flatMap(({ folder }) => [folder, folderOf(folder).above]),
  );
  const rows = [
    ...pages.map(({ id, folder, name, address }) => ({ id, above: folder, name, address })),
    ...Object.entries<Folder>(folders)
      .filter(([name]) => used.has(name))
      .map(([name, { id, above }]) => ({ id, above, name, address: '' })),
  ];
  const menu: MenuEntry[] = [];
  for (const { id, above, name, address } of rows) {
    const ParentID = above ? folderOf(above).id : 0;
    const twin = menu.find((entry) => entry.MenuStructureID === id);
    if (twin) throw new Error(`"${name}" and "${twin.DisplayName}" have the same id`);
    menu.push({
      MenuStructureID: id,
      ParentID,
      DisplayName: name,
      DisplayOrder: menu.filter((entry) => entry.ParentID === ParentID).length + 1,
      Description: '',
      PageUrl: address,
      ImagePath: '',
      ActiveFlag: true,
    });
  }
  return menu;
}
