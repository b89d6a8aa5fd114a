import { perTenant } from '#demo-server/memory';
import type { Tenant } from '#demo-server/world';

export interface Category {
  readonly id: number;
  readonly parent: number;
  readonly name: string;
  readonly description: string;
  readonly isActive: boolean;
}

const category = (id: number, parent: number, name: string, description = ''): Category => ({
  id,
  parent,
  name,
  description,
  isActive: true,
});

/** All categories. Two have the same name, in different places. */
export const categoriesOf = perTenant((): { all: readonly Category[] } => ({
  all: [
    category(1, 0, 'Safety', 'What keeps people whole.'),
    category(2, 1, 'Fire', 'What burns, and what puts it out.'),
    category(3, 2, 'Extinguishers'),
    category(4, 1, 'Loads'),
    category(5, 0, 'Signals', 'How people hear and see one another.'),
    category(6, 5, 'Fire', 'Flares and beacons.'),
    category(7, 0, 'Office'),
  ],
}));

/** The names from the top down to a category. */
export function categoryPath(tenant: Tenant, id: number): string[] {
  const known = categoriesOf(tenant).all.find((one) => one.id === id);
  return known ? [...categoryPath(tenant, known.parent), known.name] : [];
}

/** The id of the category at the end of a path. Missing ones on the way are added. */
export function categoryAt(tenant: Tenant, path: readonly string[]): number {
  const kept = categoriesOf(tenant);
  return path.reduce((parent, name) => {
    const known = kept.all.find((one) => one.parent === parent && one.name === name);
    if (known) return known.id;
    const id = nextID(kept.all);
    kept.all = [...kept.all, category(id, parent, name)];
    return id;
  }, 0);
}

export const nextID = (all: readonly Category[]) => Math.max(0, ...all.map(({ id }) => id)) + 1;
