import { perTenant } from '#demo-server/memory';
import type { Account, Tenant } from '#demo-server/world';

/** When somebody has answered a notice, by the keys of `answerKey`. */
export const answersOf = perTenant((tenant) => new Map(demoAnswers(tenant)));

/**
 * The key of an answer. `time` distinguishes the answers to a notice that comes at every sign-in.
 */
export function answerKey({ person }: Account, splashID: number, time: number | '' = ''): string {
  return `${person.id} ${splashID} ${time}`;
}

/** For each region, how many people have answered how many notices. */
const answered: Readonly<Record<string, readonly [people: number, pages: number]>> = {
  North: [30, 3],
  Overseas: [15, 2],
  South: [5, 1],
};

/** Earlier answers at the largest company, enough for several pages of a report. */
function* demoAnswers({ kind, staff }: Tenant): Generator<[string, number]> {
  if (kind !== 'b2b') return;
  for (const [region, [people, pages]] of Object.entries(answered)) {
    const own = staff.filter(({ person }) =>
      person.UserMasters.some(({ UserMasterData_Name }) => UserMasterData_Name === region),
    );
    for (const [i, account] of own.slice(0, people).entries()) {
      for (let splashID = 1; splashID <= pages; splashID += 1)
        yield [answerKey(account, splashID), Date.UTC(2026, 2, 2 + (i % 25), 6 + splashID, i)];
    }
  }
}
