import { codeOf } from '#demo-server/subjects/audiences/modules';
import { badgeRulesOf } from '#demo-server/subjects/community/badge-rules';
import {
  badges,
  type StoredBadgeRule,
  type Target,
} from '#demo-server/subjects/community/demo-badges';
import { attemptsOf } from '#demo-server/subjects/courses/courses';
import { achievedBefore } from '#demo-server/subjects/home/achieved-before';
import type { Account, Tenant } from '#demo-server/world';
import type { BadgeConditionBody } from '#protocol/community/badge-rules';
import { dayFirst } from '#protocol/dates';
import type { BadgeRow } from '#protocol/home/accomplishments';

interface Finished {
  readonly courseID: string;
  readonly score: number;
  readonly day: Date;
}

function finishedCourses(tenant: Tenant, account: Account): Finished[] {
  const { person } = account;
  const past = achievedBefore(account).flatMap(([, type, text, score]) => {
    const day = dayFirst(text);
    return type === 'LMS' && day ? [{ courseID: '', score: Number(score), day }] : [];
  });
  const own = [...attemptsOf(tenant)].flatMap(([key, { completed, score, status }]) => {
    const [userID, courseID = ''] = key.split(' ');
    const day = dayFirst(completed);
    const isOwn = userID === String(person.id) && status === 'Completed';
    return isOwn && day ? [{ courseID, score: score ?? 0, day }] : [];
  });
  return [...past, ...own];
}

/** A value that ends in 00 stands for people without one. */
function isMeant({ person }: Account, { userCode, value = 0 }: Target): boolean {
  if (userCode) return userCode.toLowerCase() === person.UserCode.toLowerCase();
  return value % 100
    ? person.UserMasters.some((one) => one.Ref_UserMasterData_ID === value)
    : !person.UserMasters.some((one) => one.Ref_UserMaster_ID === value / 100);
}

/** Only courses award badges here; other conditions are stored. */
function isMet(sent: BadgeConditionBody, finished: readonly Finished[]): boolean {
  const { Activity_Codes, AllCourses, AssignmentModule_Code, MinimumCriteria } = sent;
  const isOnCourses = AssignmentModule_Code === codeOf('COURSE');
  if (!isOnCourses || !Activity_Codes.split(',').includes('COMPLETED')) return false;
  const named = sent.ObjectIDs.split(',');
  const counted = finished.filter(
    ({ courseID, score }) =>
      (AllCourses === 1 || named.includes(courseID)) && score >= (Number(MinimumCriteria) || 0),
  );
  return counted.length >= Number(sent.NumberofActivities);
}

const isWithin = (day: Date, { start, end }: StoredBadgeRule) =>
  (!start || day >= new Date(start)) && (!end || day <= new Date(end));

/** What somebody has earned by his courses: a badge, or as many of its stages as he has reached. */
export function earnedBadges(tenant: Tenant, account: Account): BadgeRow[] {
  const finished = finishedCourses(tenant, account);
  return badgeRulesOf(tenant).flatMap((rule): BadgeRow[] => {
    const badge = badges.find(({ code }) => code === rule.badge);
    const isFor = rule.targets.some((target) => isMeant(account, target));
    if (!badge || !rule.isActive || !isFor || !rule.conditions.length) return [];
    const counted = finished.filter(({ day }) => isWithin(day, rule));
    const met = rule.conditions.filter(({ sent }) => isMet(sent, counted));
    const BadgeImage = `assets/demo/${badge.picture}.svg`;
    if (!badge.stages.length)
      return met.length === rule.conditions.length ? [{ BadgeName: badge.name, BadgeImage }] : [];
    return badge.stages
      .filter(({ code }) => met.some(({ stage }) => stage === code))
      .map(({ name }) => ({ BadgeName: `${badge.name}: ${name}`, BadgeImage }));
  });
}
