import { inDays } from '#demo-server/days';
import { perTenant } from '#demo-server/memory';
import type { AssignedKind } from '#demo-server/subjects/assignment/assignments';
import type { Call } from '#demo-server/world';
import type { ObjectsToUser } from '#protocol/audiences/assignment';
import { dayText } from '#protocol/dates';

/** The first day of an assignment, the day it is due, and its last one, each as 2026-03-09. */
export interface Ends {
  readonly start?: string;
  readonly due?: string;
  readonly expiry?: string;
}

/** These days, by the assignments' texts. */
export const allEndsOf = perTenant(() => new Map<string, Ends>());

/** The days that were set when something was assigned to the learner. */
export function endsOf({ account, tenant }: Call, kind: AssignedKind, id: number): Ends {
  return allEndsOf(tenant).get(`${account?.person.UserCode} ${kind} ${id}`) ?? {};
}

/**
 * A day from a request, which has either a number of days from now or a moment, such as "Mar 05
 * 2031 11:59 PM".
 */
function endOf(days: number | string, moment: string): string | undefined {
  if (Number(days)) return dayText(inDays(Number(days)));
  return moment ? dayText(new Date(moment)) : undefined;
}

export function sentEnds(sent: ObjectsToUser): Ends {
  return {
    due: endOf(sent.DueDays, sent.DueDateTime),
    expiry: endOf(sent.ExipryInDays, sent.ExipryDateTime),
  };
}
