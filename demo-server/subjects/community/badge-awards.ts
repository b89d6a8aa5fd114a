/*
 * Works out which badges an account has earned, anew at each call and without storing anything.
 * Finished courses are collected from earlier achievements and from the tenant's attempts, and
 * sorted by day. For each active rule that is meant for the account, the courses within its period
 * are tested against its conditions, and the days on which these were met decide on the award.
 */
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
import { dayFirst, readableDay } from '#protocol/dates';
import type { BadgeRow } from '#protocol/home/accomplishments';

interface Finished {
  readonly courseID: string;
  readonly score: number;
  readonly day: Date;
}

function finishedCourses(tenant: Tenant, account: Account): Finished[] {
  const { person } = account;
  // Earlier achievements come without a course here, so their courseID is "". They count where a
  // condition is on all courses.
  const past = achievedBefore({ account, tenant }).flatMap(([, type, text, score]) => {
    const day = dayFirst(text);
    return type === 'LMS' && day ? [{ courseID: '', score: Number(score), day }] : [];
  });
  const own = [...attemptsOf(tenant)].flatMap(([key, { completed, score, status }]) => {
    // The key of an attempt is the user's id and the course's id with a space between them.
    // Attempts without a readable day are left out, since the order depends on it.
    const [userID, courseID = ''] = key.split(' ');
    const day = dayFirst(completed);
    const isOwn = userID === String(person.id) && status === 'Completed';
    return isOwn && day ? [{ courseID, score: score ?? 0, day }] : [];
  });
  return [...past, ...own];
}

/** Whether a rule is for somebody. A value that ends in 00 means people without a value. */
function isMeant({ person }: Account, { userCode, value = 0 }: Target): boolean {
  if (userCode) return userCode.toLowerCase() === person.UserCode.toLowerCase();
  // 305 asks for somebody who has the value 305. 300 leaves no remainder, so it asks for somebody
  // with no value at all for master 3.
  return value % 100
    ? person.UserMasters.some((one) => one.Ref_UserMasterData_ID === value)
    : !person.UserMasters.some((one) => one.Ref_UserMaster_ID === value / 100);
}

/** The day on which somebody met a condition. Only conditions on courses are checked here. */
function metOn(sent: BadgeConditionBody, finished: readonly Finished[]): Date | undefined {
  const { Activity_Codes, AllCourses, AssignmentModule_Code, MinimumCriteria } = sent;
  const isOnCourses = AssignmentModule_Code === codeOf('COURSE');
  if (!isOnCourses || !Activity_Codes.split(',').includes('COMPLETED')) return undefined;
  const named = sent.ObjectIDs.split(',');
  const counted = finished.filter(
    ({ courseID, score }) =>
      (AllCourses === 1 || named.includes(courseID)) && score >= (Number(MinimumCriteria) || 0),
  );
  // The courses are in order of day, so for 3 activities the third one, at index 2, gives the day.
  // With fewer courses this is undefined: not met.
  return counted[Number(sent.NumberofActivities) - 1]?.day;
}

/**
 * A missing start or end leaves that side open, and the limits themselves count.
 */
const isWithin = (day: Date, { start, end }: StoredBadgeRule) =>
  (!start || day >= new Date(start)) && (!end || day <= new Date(end));

/** The badges that somebody has earned by courses, with the stages that he has reached. */
export function earnedBadges(tenant: Tenant, account: Account): BadgeRow[] {
  // metOn relies on this order; the filters after it keep it.
  const finished = finishedCourses(tenant, account).toSorted(
    (a, b) => Number(a.day) - Number(b.day),
  );
  return badgeRulesOf(tenant).flatMap((rule): BadgeRow[] => {
    const badge = badges.find(({ code }) => code === rule.badge);
    const isFor = rule.targets.some((target) => isMeant(account, target));
    if (!badge || !rule.isActive || !isFor) return [];
    const counted = finished.filter(({ day }) => isWithin(day, rule));
    const met = rule.conditions.map(({ sent, stage }) => ({ stage, day: metOn(sent, counted) }));
    const award = (BadgeName: string, days: readonly (Date | undefined)[]): BadgeRow[] => {
      const [last] = days.map(Number).sort((a, b) => b - a);
      // The award is dated by the condition met last: with days 3 and 10 May it is 10 May. One
      // unmet condition prevents it, and so does an empty list, where last is undefined.
      if (!last || days.includes(undefined)) return [];
      const AchievedOn = readableDay(new Date(last), 0);
      return [{ BadgeName, BadgeImage: `assets/demo/${badge.picture}.svg`, AchievedOn }];
    };
    if (!badge.stages.length)
      return award(
        badge.name,
        met.map(({ day }) => day),
      );
    // Each stage looks at its own conditions, so one stage can be reached without another.
    // Conditions without a stage count for none.
    return badge.stages.flatMap(({ code, name }) => {
      const own = met.filter(({ stage }) => stage === code);
      return award(
        `${badge.name}: ${name}`,
        own.map(({ day }) => day),
      );
    });
  });
}
