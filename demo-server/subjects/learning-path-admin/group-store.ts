import { perTenant } from '#demo-server/memory';

/** An object in a group: its kind in the server's words, and its id. */
export type Member = readonly [code: 'ELEARN' | 'ASSESSMENT' | 'LEARNINGPATH' | 'DOCUMENT', number];

export interface DemoGroup {
  readonly id: number;
  name: string;
  description: string;
  isActive: boolean;
  members: readonly Member[];
  /** Whether users have the group, which then can't be changed. */
  isLinked?: boolean;
}

export const groupsOf = perTenant((): DemoGroup[] => [
  {
    id: 1,
    name: 'First week',
    description: 'What everybody learns before the first shift.',
    isActive: true,
    isLinked: true,
    members: [
      ['ELEARN', 101],
      ['ELEARN', 102],
      ['ASSESSMENT', 61],
      ['LEARNINGPATH', 501],
    ],
  },
  {
    id: 2,
    name: 'Every year',
    description: 'Lapses after twelve months.',
    isActive: false,
    members: [
      ['ELEARN', 105],
      ['ELEARN', 901], // deactivated since
      ['LEARNINGPATH', 502],
    ],
  },
]);
