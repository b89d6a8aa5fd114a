import { perTenant } from '#demo-server/memory';
import type { Account, Tenant } from '#demo-server/world';

/** When pages were answered, and by whom. */
export const answersOf = perTenant((tenant) => new Map(demoAnswers(tenant)));

/** What an answer is remembered by; `time` tells apart the answers to a page for every sign-in. */
export function answerKey({ person }: Account, splashID: number, time: number | '' = ''): string {
  return `${person.id} ${splashID} ${time}`;
}

/** How many people of a region have answered how many pages. */
const answered: Readonly<Record<string, readonly [people: number, pages: number]>> = {
  North: [30, 3],
  Overseas: [15, 2],
  South: [5, 1],
};

/** The largest company's: enough for several pages of a report. */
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
