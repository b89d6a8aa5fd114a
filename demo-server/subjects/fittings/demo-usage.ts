/*
 * Supplies sample events for a tenant's reports, tied to the accounts with the codes dealer and
 * colleague. Times are counted back from the moment when the lists are built, so the events don't
 * grow old with the code.
 */
import { perTenant } from '#demo-server/memory';
import type { CalculatorEvent, ShopReport } from '#demo-server/subjects/fittings/store';

const day = 86_400_000;

interface Usage {
  readonly usages: CalculatorEvent[];
  readonly shopReports: ShopReport[];
}

/** What users did before the demo: much by one dealer, one thing by his colleague. */
export const demoUsage = perTenant(({ accounts }): Usage => {
  const idOf = (code: string) => accounts.find(({ person }) => person.UserCode === code)?.person.id;
  const [dealer, colleague] = [idOf('dealer'), idOf('colleague')];
  // Both accounts are needed. If one is missing, both lists are empty, so no event belongs to an
  // unknown user.
  if (!dealer || !colleague) return { usages: [], shopReports: [] };
  const event = (userID: number, calculator: string, platform: string, age: number) => {
    // The age is in days: 3 gives a time 259,200,000 milliseconds ago.
    return { userID, calculator, platform, time: Date.now() - age * day };
  };
  return {
    usages: [
      event(dealer, 'DASQUE', 'Web Browser', 40),
      event(dealer, 'DASQUE', 'Web Browser', 3),
      event(dealer, 'VELMORA Selector', 'iOS', 2),
      event(colleague, 'Norlin drawers', 'Android', 9),
    ],
    shopReports: [
      {
        ...event(dealer, 'DASQUE', 'Web Browser', 3),
        articles: ['100.00001', '100.00002', '100.00099'],
        states: ['1', '1', '0'],
      },
      { ...event(dealer, 'VW Wood', 'Web Browser', 2), articles: ['400.1110'], states: ['1'] },
      {
        ...event(colleague, 'Norlin drawers', 'Android', 9),
        articles: ['300.00012'],
        states: ['1'],
      },
    ],
  };
});
