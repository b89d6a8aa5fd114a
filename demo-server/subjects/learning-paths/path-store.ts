import { perTenant } from '#demo-server/memory';
import { assignmentsOf, withdrawnOf } from '#demo-server/subjects/assignment/assignments';
import { enrolmentsOf } from '#demo-server/subjects/courses/enrolments';
import {
  type DemoPath,
  demoPaths,
  type DemoStep,
} from '#demo-server/subjects/learning-paths/demo-paths';
import type { Call, Tenant } from '#demo-server/world';
import { assessmentPath } from '#demo-server/subjects/learning-paths/demo-assessment-path';
import type { StoredAssessmentPath } from '#protocol/learning-path-admin/assessment-paths';
import type { StoredLearningPath } from '#protocol/learning-path-admin/path-records';

/** A path, for administrators and learners alike. */
export interface StoredPath extends DemoPath {
  readonly type: string;
  readonly topicID: number;
  isActive: boolean;
  /** The record that its editor has saved. */
  readonly record?: StoredLearningPath;
  /** The record that the editor for paths of assessments has saved. */
  readonly assessments?: StoredAssessmentPath;
}

const trades = ['Crane', 'Forklift', 'Lashing', 'Gate', 'Reefer', 'Rail'];
const levels = ['first steps', 'by day', 'by night', 'in the rain'];
const years = [2022, 2023, 2024, 2025, 2026];

/** 120 paths that nobody has until they are assigned. */
const masters = trades.flatMap((trade, t) =>
  levels.flatMap((level, l) =>
    years.map((year, y): StoredPath => {
      const place = (t * levels.length + l) * years.length + y;
      return {
        id: 7000 + place,
        name: `${trade}, ${level}, ${year}`,
        isMaster: true,
        isGivenOnly: true,
        ...(place === 1 && { users: 12 }),
        type: place === 2 ? ' Assessment ' : 'MASTER',
        topicID: [1, 11, 2][t % 3] ?? 1,
        isActive: place % 9 !== 3,
        steps: [
          ['ELEARNING', 105, 'Completed'],
          ['ELEARNING', 106, 'Completed'],
          ...(l % 2 ? [['ASSESSMENT', 61, 'PASSED'] as const] : []),
        ],
      };
    }),
  ),
);

/** A path of assessments, each with dates of its own. */
const ofAssessments: StoredPath = {
  id: 530,
  name: 'Three tests for the yard',
  isGivenOnly: true,
  users: 4,
  type: 'ASSESSMENT',
  topicID: 1,
  isActive: true,
  steps: [
    ['ASSESSMENT', 61, 'PASSED'],
    ['ASSESSMENT', 75, 'PASSED'],
    ['ASSESSMENT', 76, 'PASSED'],
  ],
};

/**
 * Paths for administrators who edit them: a long one, one with all kinds of steps, and one with a
 * path in it. Nobody has them yet.
 */
const forEditors: readonly StoredPath[] = [
  {
    id: 520,
    name: 'A month on every quay',
    isGivenOnly: true,
    type: 'BLENDED',
    topicID: 1,
    isActive: true,
    steps: Array.from({ length: 30 }, (_, i): DemoStep => {
      if (i % 10 === 4) return ['TMS', 31, 'Present'];
      if (i % 3 === 2) return ['ASSESSMENT', 61 + (i % 2), 'Passed'];
      return ['ELEARNING', 105 + (i % 5), i % 2 ? 'Completed' : 'Completed,Passed'];
    }),
  },
  {
    id: 521,
    name: 'The whole harbour',
    isGivenOnly: true,
    isMaster: true,
    type: 'MASTER',
    topicID: 1,
    isActive: true,
    steps: [
      ['ELEARNING', 105, 'Completed'],
      ['LEARNINGPATH', 502, '75'],
    ],
  },
  {
    id: 522,
    name: 'Yearly quay check',
    users: 12,
    isGivenOnly: true,
    type: 'ASSESSMENT',
    topicID: 2,
    isActive: true,
    steps: [
      ['ASSESSMENT', 61, 'Passed'],
      ['ASSESSMENT', 62, 'Passed'],
      ['ASSESSMENT', 67, 'Passed'],
    ],
    assessments: assessmentPath,
  },
  {
    id: 523,
    name: 'R&D, basics',
    isGivenOnly: true,
    type: 'BLENDED',
    topicID: 1,
    isActive: true,
    steps: [['ELEARNING', 105, 'Completed']],
  },
];

/** All paths of a tenant by id. */
export const pathsOf = perTenant(
  () =>
    new Map<number, StoredPath>(
      [
        { ...ofAssessments },
        ...demoPaths.map((path) => {
          const type = path.isMaster ? 'MASTER' : 'BLENDED';
          return { ...path, type, topicID: 1, isActive: true };
        }),
        ...[...masters, ...forEditors].map((path) => ({ ...path })),
      ].map((path) => [path.id, path]),
    ),
);

/** The paths with this object that the user has by assignment or by joining. */
export function givenPathsWith(
  tenant: Tenant,
  userCode: string,
  kind: DemoStep[0],
  id: number,
): readonly StoredPath[] {
  const person = tenant.accounts.find((one) => one.person.UserCode === userCode)?.person;
  return [...pathsOf(tenant).values()].filter(
    (path) =>
      path.steps.some((step) => step[0] === kind && step[1] === id) &&
      (assignmentsOf(tenant).has(`${userCode} LearningPathIDs ${path.id}`) ||
        enrolmentsOf(tenant).has(`${person?.id} path ${path.id}`)),
  );
}

/** Whether the user has the object by such a path. */
export function isOnGivenPath(...asked: Parameters<typeof givenPathsWith>): boolean {
  return givenPathsWith(...asked).length > 0;
}

/**
 * The ids of the paths with this object, as its record names them: those of the demo (`own`), and
 * those that the learner was given or has joined since.
 */
export function pathIDs(
  { account, tenant }: Pick<Call, 'account' | 'tenant'>,
  kind: DemoStep[0],
  id: number,
  own = '',
): string {
  const given = givenPathsWith(tenant, account?.person.UserCode ?? '', kind, id);
  const ids = [...own.split(/,\s*/), ...given.map((path) => String(path.id))];
  return [...new Set(ids)].filter(Boolean).join(', ');
}

/** How many users have the path. */
export function usersOf(tenant: Tenant, { id, isGivenOnly, isOffered, users = 0 }: StoredPath) {
  const end = ` LearningPathIDs ${id}`;
  const ending = (all: ReadonlySet<string>) => [...all].filter((one) => one.endsWith(end)).length;
  const everybody = isGivenOnly || isOffered ? 0 : tenant.accounts.length;
  return (
    users + Math.max(0, everybody - ending(withdrawnOf(tenant))) + ending(assignmentsOf(tenant))
  );
}

/** Adds the learner to a path, unless it is full. */
export function joinPath(
  { account, tenant }: Call,
  pathID: number,
  enrolments: Set<string>,
): string {
  const path = pathsOf(tenant).get(pathID);
  if (!path?.isOffered || !account) return 'MODULENOTFOUND';
  const own = `${account.person.id} path ${pathID}`;
  const taken = [...enrolments].filter((key) => key.endsWith(` path ${pathID}`)).length;
  if (!enrolments.has(own) && taken >= (path.places ?? Infinity)) return 'ENROLLATTEMPTSEXCEEDED';
  enrolments.add(own);
  return 'MODULEENROLLED';
}
