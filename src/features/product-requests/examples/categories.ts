/** A category of products, with those below it. */
export interface CategoryNode {
  readonly id: number;
  readonly name: string;
  readonly children?: readonly CategoryNode[];
  /** Whether it is the category that the page is about. */
  readonly isActive?: boolean;
}

const hinges: CategoryNode = {
  id: 3,
  name: 'Hinges',
  children: [{ id: 10, name: 'Soft-close hinges', isActive: true }],
};

export const defaultCategories: readonly CategoryNode[] = [
  { id: 1, name: 'Architectural hardware' },
  {
    id: 2,
    name: 'Furniture fittings',
    children: [
      hinges,
      { id: 4, name: 'Drawers', children: [{ id: 11, name: 'Drawer runners' }] },
      { id: 5, name: 'Lifts', children: [{ id: 12, name: 'Flap stays' }] },
      { id: 6, name: 'Connectors', children: [{ id: 13, name: 'Cam fittings' }] },
    ],
  },
  { id: 14, name: 'Lighting' },
  { id: 15, name: 'Sliding doors' },
  { id: 16, name: 'Tools' },
];

/** The category of the example request, with those above it. */
export const exampleCategory: readonly CategoryNode[] = [
  { id: 2, name: 'Furniture fittings', children: [hinges] },
];
