import { perTenant } from '#demo-server/memory';

/** Something in a group: its kind as the server writes it, and its id. */
export type Member = readonly [code: 'ELEARN' | 'ASSESSMENT' | 'LEARNINGPATH' | 'DOCUMENT', number];

export interface DemoGroup {
  readonly id: number;
  name: string;
  description: string;
  isActive: boolean;
  members: readonly Member[];
  /** Whether users have it; then it stays. */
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
      ['ELEARN', 901], // switched off by now
      ['LEARNINGPATH', 502],
    ],
  },
]);
