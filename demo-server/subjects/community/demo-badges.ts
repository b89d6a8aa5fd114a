import { codeOf } from '#demo-server/subjects/audiences/modules';
import type { BadgeConditionBody } from '#protocol/community/badge-rules';
import { wordyMoment } from '#protocol/dates';

interface Badge {
  readonly code: string;
  readonly name: string;
  readonly type: 'Normal' | 'Progressive';
  readonly picture: string;
  /** The stages, which are earned one after another. */
  readonly stages: readonly { readonly code: string; readonly name: string }[];
}

const plain = (code: string, name: string, picture: string): Badge => ({
  code,
  name,
  type: 'Normal',
  picture,
  stages: [],
});

/** All badges. The client has no page that adds others. */
export const badges: readonly Badge[] = [
  plain('B-BIRD', 'Early bird', 'talk'),
  plain('B-FIRE', 'Fire warden', 'extinguisher'),
  {
    code: 'B-CRANE',
    name: 'Crane spotter',
    type: 'Progressive',
    picture: 'crane',
    stages: ['Bronze', 'Silver', 'Gold'].map((name, i) => ({ code: `S-${i + 1}`, name })),
  },
];

export interface StoredCondition {
  readonly code: string;
  readonly sent: BadgeConditionBody;
  /** The stage that it leads to; "" for none. */
  stage: string;
}

/**
 * People for whom a rule is: those with a value in the user masters, or a single one by his code.
 */
export interface Target {
  readonly id: number;
  readonly value?: number;
  readonly userCode?: string;
}

export interface StoredBadgeRule {
  readonly code: string;
  name: string;
  isActive: boolean;
  start: string;
  end: string;
  badge: string;
  conditions: StoredCondition[];
  targets: Target[];
}

const courses = (domainID: number, count: number): BadgeConditionBody => ({
  Ref_Domain_ID: domainID,
  Rule_Code: '',
  NumberofActivities: String(count),
  MinimumCriteria: '',
  Activity_Codes: 'COMPLETED',
  AssignmentModule_Code: codeOf('COURSE'),
  ObjectIDs: '',
  AllCourses: 1,
});

/** The people of the demo's rules: everybody in the regions, and the demo's learner. */
const targets: readonly Target[] = [
  { id: 1, value: 101 },
  { id: 2, value: 102 },
  { id: 3, userCode: 'learner' },
];

/** Three rules: for a plain badge, for one with stages, and one that has ended. */
export function demoBadgeRules(domainID: number): StoredBadgeRule[] {
  const rule = (i: number, name: string, badge: string, counts: readonly number[], end = '') => ({
    code: `BR-${i}`,
    name,
    isActive: true,
    start: wordyMoment(new Date(2025, 0, 6, 8, 30)),
    end,
    badge,
    conditions: counts.map((count, place) => ({
      code: `BC-${i}${place + 1}`,
      sent: courses(domainID, count),
      stage: badge === 'B-CRANE' ? `S-${place + 1}` : '',
    })),
    targets: [...targets],
  });
  return [
    rule(1, 'First course', 'B-BIRD', [1]),
    rule(2, 'More and more courses', 'B-CRANE', [1, 2, 30]),
    rule(3, 'Fire week', 'B-FIRE', [1], wordyMoment(new Date(2026, 2, 31))),
  ];
}
