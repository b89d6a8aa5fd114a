/*
 * Finds assessments whose learners have used up their attempts, and unlocks them. Locks come from
 * two sources: for accounts that can sign in they follow from real attempts, while for other
 * colleagues they are entries in a set kept per tenant. lockedFor joins both into pairs of account
 * and assessment, and both requests start from it. Searching turns the pairs into rows and filters
 * them; unlocking changes the attempts and the set, so that the next search no longer finds the
 * pair.
 */
import { perTenant } from '#demo-server/memory';
import {
  assessmentFilter,
  fitsAll,
  type Wanted,
} from '#demo-server/subjects/assessments/assessment-facts';
import { availability, ownAssessments } from '#demo-server/subjects/assessments/assessments';
import { attemptsAt, attemptsTaken, shownScore } from '#demo-server/subjects/assessments/attempts';
import type { DemoAssessment } from '#demo-server/subjects/assessments/demo-assessments';
import { recordFor } from '#demo-server/subjects/assessments/editor';
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { publishedOf } from '#demo-server/subjects/courses/published';
import { userOf } from '#demo-server/subjects/reports/reports';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { findUsers } from '#demo-server/subjects/users/find-users';
import type { Account, Call, Subject, Tenant } from '#demo-server/world';
import { UnlockAssessment } from '#protocol/assessments/paths';
import {
  type LockedAssessmentRecord,
  type LockedAssessmentReply,
  unlocked,
  type UnlockRequest,
} from '#protocol/assessments/unlocking';
import { isOn } from '#protocol/is-on';

const pages = [page('assessment/unlock', 'Assessments', 'Unlock assessments')];

/**
 * Names one person's hold on one assessment, such as '14-72' for person 14 and assessment 72. The
 * same text goes out in the rows, comes back in the request to unlock and is the entry in the set
 * of locked staff, so its form must agree in all three places.
 */
const idOf = ({ person }: Account, { id }: DemoAssessment) => `${person.id}-${id}`;

/** Assessments that colleagues of the demo have used up: one each, and the first colleague two. */
const lockedStaffOf = perTenant((tenant: Tenant): Set<string> => {
  const [goods, crane] = [72, 73];
  const hasNoDepartment = ({ person }: Account) =>
    !person.UserMasters.some(({ UserMaster_Name }) => UserMaster_Name === 'Department');
  // One colleague without a department is included on purpose if there is one, so that the lists
  // also show a person who lacks that entry.
  const alone = tenant.staff.find(hasNoDepartment);
  // With that colleague 16 others are taken, without him 17, so the number of people is the same
  // either way if there are enough staff.
  const others = tenant.staff.filter((one) => one !== alone).slice(0, alone ? 16 : 17);
  const [first] = others;
  return new Set([
    ...[...others, ...(alone ? [alone] : [])].map(({ person }) => `${person.id}-${goods}`),
    ...(first ? [`${first.person.id}-${crane}`] : []),
  ]);
});

interface Locked {
  readonly account: Account;
  readonly assessment: DemoAssessment;
}

/** The assessments that these users can't take any more. */
function lockedFor(call: Call, accounts: readonly Account[]): Locked[] {
  const { tenant } = call;
  const staff = lockedStaffOf(tenant);
  // Membership goes by object identity, so the accounts passed in must be the very objects that
  // the tenant holds.
  const signsIn = new Set(tenant.accounts);
  return accounts.flatMap((account) => {
    // The call is copied with the account in question, because ownAssessments and availability
    // judge the account of the call and not a separate argument.
    const own = signsIn.has(account)
      ? ownAssessments({ ...call, account }).filter(
          (one) => availability({ ...call, account }, one) === 'Locked',
        )
      : publishedAssessments(tenant).all.filter((one) => staff.has(idOf(account, one)));
    return own.map((assessment) => ({ account, assessment }));
  });
}

function rowOf(call: Call, { account, assessment }: Locked): LockedAssessmentRecord {
  const { tenant } = call;
  const record = recordFor(tenant, assessment);
  // Colleagues from the set may have no attempts on record. The row then shows the limit of the
  // assessment as the number of attempts, or 1 if it has no limit.
  const own = attemptsAt({ ...call, account }, assessment);
  return {
    Ref_User_ID: account.person.id,
    AssessmentAssignIDs: idOf(account, assessment),
    AssessmentName: assessment.name,
    AssesmentAttempt: attemptsTaken(own) || (assessment.attempts ?? 1),
    AssesmentScore: shownScore(assessment, own.scores),
    AssessmentActive: isOn(record.isActive) ? 1 : 0,
    AssessmentLevel: record.level ?? null,
    AssessmentLock: 1,
    AssessmentMandatory: isOn(record.isMandatory) ? 1 : 0,
    AssessmentSequenceName: 'ALL',
    AssessmentStatus: 'Failed',
    DueDate: '2026/12/31',
    ExpiryComment: '-',
    LastAccessedDate: '2026/05/28',
    OverdueCount: 0,
    Ref_Assessment_ID: assessment.id,
    TopicName: publishedOf(tenant).topics.find(({ id }) => id === record.topicID)?.name ?? '',
  };
}

/**
 * Filters in two stages. The assessment and the user are checked first, on the pairs; score,
 * attempts, status and days are checked on the finished rows, so that the filter sees the same
 * figures as the administrator.
 */
function find(call: Call): LockedAssessmentReply {
  const { body, tenant } = call;
  const wanted = body as Wanted;
  const fits = assessmentFilter(tenant, wanted);
  const accounts = findUsers(tenant, wanted);
  const lockedAssessment = lockedFor(call, accounts)
    .filter(({ assessment }) => fits(assessment))
    .map((one) => ({ one, row: rowOf(call, one) }))
    .filter(({ one, row }) =>
      fitsAll(wanted, {
        lists: { UserAssessmentStatus: [row.AssessmentStatus] },
        numbers: {
          OverdueCount: Number(row.OverdueCount),
          TimeSpent: 12,
          Attempts: Number(row.AssesmentAttempt),
          Score: Number(row.AssesmentScore),
        },
        days: {
          AccessDate: row.LastAccessedDate ?? '',
          AssignedDate: '2026/01/05',
          StartDate: recordFor(tenant, one.assessment).startDateTime ?? '',
          DueDate: row.DueDate ?? '',
          ExpiryDate: row.DueDate ?? '',
        },
      }),
    )
    .map(({ row }) => row);
  // Users without a row left after filtering are dropped, so each user in the reply has at least
  // one locked assessment. Their master data goes out flat, one entry for each master of each
  // person.
  const found = new Set(lockedAssessment.map(({ Ref_User_ID }) => Ref_User_ID));
  const users = accounts.filter(({ person }) => found.has(person.id));
  return {
    users: users.map(userOf),
    userMasters: users.flatMap(({ person }) =>
      person.UserMasters.map(({ UserMaster_Name, UserMasterData_Name }) => ({
        Ref_User_ID: person.id,
        MasterName: UserMaster_Name,
        UserMaster: UserMasterData_Name,
      })),
    ),
    lockedAssessment,
  };
}

/** Unlocks assessments: attempts so far don't count any more. */
function unlock(call: Call): string {
  const { AssessmentAssignIDs } = call.body as UnlockRequest;
  const ids = new Set(AssessmentAssignIDs.split(','));
  const everybody = [...call.tenant.accounts, ...call.tenant.staff];
  // Only pairs that are locked at this moment are chosen. Ids in the request that are unknown or
  // already unlocked are passed over, and the others are still unlocked.
  const chosen = lockedFor(call, everybody).filter(({ account, assessment }) =>
    ids.has(idOf(account, assessment)),
  );
  if (!chosen.length) return 'None of these assessments is locked';
  for (const { account, assessment } of chosen) {
    const own = attemptsAt({ ...call, account }, assessment);
    // The number of started attempts stays as it is; forgiven catches up with it, so only later
    // attempts can raise the difference between the two.
    own.forgiven = own.started;
    // For colleagues from the set this removal is what lifts the lock. For accounts that sign in
    // there is normally nothing to remove, so both steps can run for every pair.
    lockedStaffOf(call.tenant).delete(idOf(account, assessment));
  }
  return unlocked;
}

/** Assessments whose learners have no attempts left, and how they are unlocked. */
export const lockedAssessments: Subject = {
  pages,
  administrators: {
    [`POST ${UnlockAssessment.locked}`]: find,
    [`POST ${UnlockAssessment.unlockAssess}`]: onPages('edit', pages, unlock),
  },
};
