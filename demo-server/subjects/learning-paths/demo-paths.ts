import { inDays } from '#demo-server/days';
import { dayText } from '#protocol/dates';

export interface DemoPath {
  readonly id: number;
  readonly name: string;
  readonly about?: string;
  readonly expires?: string;
  readonly steps: readonly (readonly [
    kind: 'ELEARNING' | 'ASSESSMENT' | 'TMS' | 'LEARNINGPATH',
    id: number,
    condition: string,
  ])[];
  /** Whether the catalogue offers it, so that only those have it who join. */
  readonly isOffered?: boolean;
  /** Whether only those have it to whom it was assigned. */
  readonly isGivenOnly?: boolean;
  /** How many other users have it. */
  readonly users?: number;
  /** Whether its steps open on its own page. */
  readonly isMaster?: boolean;
  /** How many people may join; any number by default. */
  readonly places?: number;
  /** Whether the learner has completed something equivalent. */
  readonly isEquivalent?: boolean;
  /** The id of the path's certificate. */
  readonly certificate?: string;
  readonly form?: number;
}

export type DemoStep = DemoPath['steps'][number];

export const demoPaths: readonly DemoPath[] = [
  {
    id: 501,
    name: 'New at the terminal',
    steps: [
      ['ELEARNING', 101, 'COMPLETED'],
      ['ELEARNING', 102, 'IN PROGRESS,COMPLETED'],
      ['TMS', 31, 'ABSENT/PRESENT'],
      ['ASSESSMENT', 61, 'PASSED'],
    ],
  },
  {
    id: 502,
    name: 'Safe loads',
    expires: `${dayText(inDays(20))}T00:00:00`,
    certificate: 'Certificates/safe-loads.pdf',
    form: 4,
    steps: [['ELEARNING', 101, 'COMPLETED']],
  },
  {
    id: 503,
    name: 'For trainers',
    isOffered: true,
    steps: [
      ['ELEARNING', 111, 'COMPLETED'],
      ['ELEARNING', 102, 'COMPLETED'],
      ['ASSESSMENT', 74, 'PASSED'],
    ],
  },
  {
    id: 504,
    name: 'Pilot boat',
    isOffered: true,
    places: 0,
    steps: [['ELEARNING', 106, 'COMPLETED']],
  },
  {
    id: 510,
    name: 'Foreman of a shift',
    isOffered: true,
    isMaster: true,
    steps: [
      ['ELEARNING', 105, 'Completed'],
      ['ELEARNING', 106, 'Completed'],
    ],
  },
  {
    id: 516,
    name: 'In your own words',
    isOffered: true,
    isMaster: true,
    form: 4,
    steps: [
      ['ELEARNING', 107, 'Feedback submitted'],
      ['ELEARNING', 106, 'Completed'],
      ['ELEARNING', 105, 'Completed'],
    ],
  },
  {
    id: 505,
    name: 'Yard basics',
    about: 'Whoever has done “First days in the yard” needn’t do this one.',
    isEquivalent: true,
    steps: [
      ['ELEARNING', 104, 'COMPLETED'],
      ['ELEARNING', 105, 'COMPLETED, PASSED'],
    ],
  },
  {
    id: 506,
    name: 'Lashing as it was',
    expires: '2024-06-30T00:00:00',
    steps: [['ELEARNING', 104, 'COMPLETED']],
  },
  {
    id: 507,
    name: 'Before the audit',
    expires: 'today',
    steps: [['ELEARNING', 108, 'COMPLETED']],
  },
  {
    id: 508,
    name: 'A year on the quay',
    steps: Array.from({ length: 50 }, (_, i): DemoStep => {
      return ['ELEARNING', [105, 106, 107, 108, 109][i % 5] ?? 105, 'COMPLETED'];
    }),
  },
  {
    id: 509,
    name: 'Signals, day and night',
    steps: [
      ['ASSESSMENT', 75, 'PASSED'],
      ['ASSESSMENT', 76, 'PASSED'],
      ['ELEARNING', 107, 'COMPLETED'],
    ],
  },
];

/** A very long list of paths, which one user has. */
export const manyPaths: readonly DemoPath[] = Array.from({ length: 500 }, (_, i) => ({
  id: 6000 + i,
  name: `Toolbox talk ${i + 1}`,
  steps: [['ELEARNING', 105, 'COMPLETED']],
}));
