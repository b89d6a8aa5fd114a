/*
 * Builds three reports on who answered which notices: by answer, by learner and by notice. A
 * request first becomes one set of facts, in which stored answer keys are joined to the chosen
 * learners and the tenant's notices. A small function per report then turns these facts into rows.
 * The rows rely on the answers being sorted by time and on accounts and notices being the same
 * objects throughout.
 */
import { answersOf } from '#demo-server/subjects/content/splash-answers';
import type { StoredSplash } from '#demo-server/subjects/content/demo-splashes';
import { findUsers } from '#demo-server/subjects/users/find-users';
import type { Account, Call } from '#demo-server/world';
import { splashModule } from '#protocol/content/paths';

interface Answer {
  readonly account: Account;
  readonly splash: StoredSplash;
  readonly time: string;
}

/** The data of a report: the chosen learners, the notices, and their answers. */
interface Facts {
  readonly learners: readonly Account[];
  readonly splashes: readonly StoredSplash[];
  readonly answers: readonly Answer[];
}

/** The answers of learners with the query's values in the user masters, oldest first. */
function factsFor({ query, tenant }: Call, splashes: readonly StoredSplash[]): Facts {
  const learners = findUsers(tenant, { MasterDataIDs: query.get('SelectedMaster_ID') ?? '' });
  // Keyed by text because the user ID is cut out of an answer key, which is a string.
  const byID = new Map(learners.map((account) => [String(account.person.id), account]));
  const answers = [...answersOf(tenant)]
    .toSorted(([, one], [, other]) => one - other)
    .flatMap(([key, time]): Answer[] => {
      // Undoes `answerKey`: "12 5 2" gives user 12 and notice 5. The third part is dropped, so
      // answers to one notice after different sign-outs remain separate entries here.
      const [userID = '', splashID] = key.split(' ');
      const account = byID.get(userID);
      // An answer is left out if its notice is no longer stored or its user is not among the
      // chosen learners.
      const splash = splashes.find((one) => one.splashID === Number(splashID));
      // The time as the service writes it: 2026-03-09T14:05:00.
      return account && splash
        ? [{ account, splash, time: new Date(time).toISOString().slice(0, 19) }]
        : [];
    });
  return { learners, splashes, answers };
}

const nameOf = ({ person }: Account) => ({
  UserName: person.full_name,
  UserCode: person.UserCode,
});

const answerRows = ({ answers }: Facts) =>
  answers.map(({ account, splash, time }) => ({
    ...nameOf(account),
    SplashName: splash.splashName,
    SplashType: splash.splashType,
    AnsweredOn: time,
  }));

function learnerRows({ answers, splashes }: Facts) {
  // Groups by the account object and keeps the order within a group, so the last entry is the
  // latest answer. Learners without an answer get no row.
  const byLearner = Map.groupBy(answers, ({ account }) => account);
  return [...byLearner].map(([account, own]) => ({
    ...nameOf(account),
    SplashPages: splashes.filter(({ status }) => Number(status) === 1).length,
    Answered: new Set(own.map(({ splash }) => splash)).size,
    LastAnsweredOn: own.at(-1)?.time,
  }));
}

const splashRows = ({ answers, learners, splashes }: Facts) =>
  splashes.map((splash) => {
    const own = answers.filter((answer) => answer.splash === splash);
    // Counts people, not answers. As answers come from the chosen learners alone, the number can't
    // exceed theirs: with 20 learners and 8 who answered, 12 remain.
    const Answered = new Set(own.map(({ account }) => account)).size;
    return {
      SplashName: splash.splashName,
      SplashType: splash.splashType,
      Learners: learners.length,
      Answered,
      NotAnswered: learners.length - Answered,
    };
  });

/** The reports on these notices, by their paths. */
export function splashReports(splashesOf: (tenant: Call['tenant']) => readonly StoredSplash[]) {
  // The notices are fetched inside the handler, so each report sees the list as it is at that
  // request. Receiving `splashesOf` as a parameter also avoids importing splash.ts, which imports
  // this module.
  const made = (rows: (facts: Facts) => readonly object[]) => (call: Call) =>
    rows(factsFor(call, splashesOf(call.tenant)));
  return {
    [`GET ${splashModule.getSplashIndividualReport}`]: made(answerRows),
    [`GET ${splashModule.getSplashIndividualSummaryReport}`]: made(learnerRows),
    [`GET ${splashModule.getSplashOrgReport}`]: made(splashRows),
  };
}
