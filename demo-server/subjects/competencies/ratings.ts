/*
 * Keeps the levels that learners give themselves and those that managers give their team, for each
 * tenant. Reading a rating goes through ratingFor, which limits callers to themselves and their
 * team. Changing one also goes through openRating, which works out whether the caller acts as
 * learner or manager and refuses once that side has submitted. Storing changes only the current
 * levels, while submitting closes the side and copies its levels into the history. The two sides
 * are closed independently of each other.
 */
import { perTenant } from '#demo-server/memory';
import { everybody } from '#demo-server/subjects/classroom/batches';
import { inDays } from '#demo-server/days';
import { frameworkOf } from '#demo-server/subjects/competencies/framework';
import { teamOf } from '#demo-server/subjects/reports/learner-records';
import { type Call, Refusal, type Subject, type Tenant } from '#demo-server/world';
import { User_Competency } from '#protocol/competencies/paths';
import type {
  RatedCompetency,
  RatingHistoryRow,
  TeamMemberRow,
  UserCompetencyRecord,
} from '#protocol/competencies/ratings';

type Rater = 'user' | 'manager';

interface Rating {
  /** The level of each competency, as the learner and his manager have rated it. */
  readonly levels: Readonly<Record<Rater, Map<string, string>>>;
  /**
   * A rater in this set can neither store nor submit again, as openRating refuses him.
   */
  readonly submitted: Set<Rater>;
  /**
   * Filled only on submission, with the names of competencies and levels as they are then, not
   * their codes.
   */
  readonly history: RatingHistoryRow[];
}

/** The competencies that everybody is rated in. One of them has no levels. */
const neededBy = (tenant: Tenant) => frameworkOf(tenant).competencies.slice(0, 13);

/**
 * Joins the mappings of one competency with the names of the levels. The order of the mappings is
 * kept, and the seeds pick levels by their place in it. A competency without mappings gives an
 * empty list; a missing code or name becomes an empty string.
 */
function levelsOf(tenant: Tenant, code: string) {
  const { mappings, proficiencies } = frameworkOf(tenant);
  const names = new Map(
    proficiencies.map(({ Proficiency_Code, Proficiency_Name }) => [
      Proficiency_Code,
      Proficiency_Name,
    ]),
  );
  return mappings
    .filter(({ Competency_Code }) => Competency_Code === code)
    .map(({ Proficiency_Code }) => ({
      Proficiency_Code: Proficiency_Code ?? '',
      Proficiency_Name: names.get(Proficiency_Code ?? '') ?? '',
    }));
}

/** How many competencies a user and his manager have rated at first, and who has submitted that. */
const seeds: Readonly<Record<string, { rated: number; managed?: number; by?: readonly Rater[] }>> =
  {
    learner: { rated: 8 },
    veteran: { rated: 13, managed: 13, by: ['user', 'manager'] },
    E00001: { rated: 13, by: ['user'] },
  };

/** The ratings, by the code that links a user to his competencies. */
const ratingsOf = perTenant((tenant): ReadonlyMap<string, Rating> => {
  const needed = neededBy(tenant);
  // Rates the first `count` competencies with the level at index `at`. A competency that has no
  // level there is dropped, so the map can be smaller than `count`: if one of 8 has no levels, 7
  // entries remain.
  const first = (count: number, at: number) =>
    new Map(
      needed.slice(0, count).flatMap(({ Competency_Code: code }) => {
        const level = levelsOf(tenant, code)[at];
        return level ? [[code, level.Proficiency_Code] as const] : [];
      }),
    );
  return new Map(
    everybody(tenant).map(({ person }) => {
      // Somebody without a seed still gets an entry, with empty maps and nothing submitted.
      // Without it, ratingFor would refuse him his own page.
      const { by = [], managed = 0, rated = 0 } = seeds[person.UserCode] ?? {};
      const levels = { user: first(rated, 1), manager: first(managed, 0) };
      const rating: Rating = { levels, submitted: new Set(by), history: [] };
      // The levels must be complete before this loop, because remember copies them into the
      // history.
      for (const rater of by)
        remember(
          tenant,
          rating,
          rater,
          rater === 'user' ? person.full_name : 'Tomas Okafor',
          rater === 'user' ? -20 : -10,
        );
      // The key is the UCMMCode, which the queries send, while the seeds are looked up by
      // UserCode.
      return [person.UCMMCode, rating];
    }),
  );
});

/**
 * Adds a history row for each competency that this rater has given a level, all with the same
 * time. The levels themselves stay as they are.
 */
function remember(tenant: Tenant, rating: Rating, rater: Rater, Rated_By: string, days = 0): void {
  const Rated_DateTime = inDays(days).toISOString();
  for (const { Competency_Code, Competency_Name } of neededBy(tenant)) {
    const code = rating.levels[rater].get(Competency_Code);
    // Without a rating the code is undefined, which equals no level because levelsOf gives
    // strings. Such a competency is skipped.
    const level = levelsOf(tenant, Competency_Code).find((one) => one.Proficiency_Code === code);
    if (!level) continue;
    const { Proficiency_Name } = level;
    rating.history.push({ Competency_Name, Proficiency_Name, Rated_By, Rated_DateTime });
  }
}

/** The rating of the caller or of somebody in his team. Refuses others. */
function ratingFor({ account, tenant }: Call, code: string | null): Rating {
  // The account can be undefined, and so can entries of this list. That lets nobody in, because
  // the next line wants a code that isn't empty before it searches the list.
  const seen = [account, ...teamOf(tenant, account)].map((one) => one?.person.UCMMCode);
  const rating = code && seen.includes(code) ? ratingsOf(tenant).get(code) : undefined;
  if (!rating) throw new Refusal();
  return rating;
}

function tell(call: Call): UserCompetencyRecord {
  const { query, tenant } = call;
  // This check comes before anything is read, so a stranger's code ends in a refusal. Competencies
  // without a rating are sent with an empty code.
  const { levels, submitted } = ratingFor(call, query.get(userCode));
  return {
    Competencies: neededBy(tenant).map(({ Competency_Code, Competency_Name }) => ({
      Competency_Code,
      Competency_Name,
      Self_Proficiency_Code: levels.user.get(Competency_Code) ?? '',
      Manager_Proficiency_Code: levels.manager.get(Competency_Code) ?? '',
      Proficiencies: levelsOf(tenant, Competency_Code),
    })),
    Is_User_Submit: submitted.has('user'),
    Is_Manager_Submit: submitted.has('manager'),
  };
}

/**
 * The function above already uses one of these names. That works because it runs only when a
 * request comes in, after the whole module has been evaluated.
 */
const [userCode, managerCode] = [
  'user_Competency_Master_Mapping_Code',
  'Manager_Competency_Master_Mapping_Code',
];

/** The rating that the caller may change: his own, or that of his team, unless it was submitted. */
function openRating(call: Call): { readonly rating: Rating; readonly rater: Rater } {
  const { account, query } = call;
  // The text 'null' in the manager's parameter means that a learner rates himself. If the
  // parameter is missing, the result is a real null, so the caller counts as a manager and then
  // fails the check of his own code.
  const rater = query.get(managerCode) === 'null' ? 'user' : 'manager';
  const own = account?.person.UCMMCode;
  // The code sent for the acting side has to be the caller's own, so nobody can act in another's
  // name.
  const isHimself = query.get(rater === 'user' ? userCode : managerCode) === own;
  // Keeps a manager from rating himself as his own manager by sending his code in both parameters.
  const isOther = rater === 'user' || query.get(userCode) !== own;
  const rating = ratingFor(call, query.get(userCode));
  if (!isHimself || !isOther || rating.submitted.has(rater)) throw new Refusal();
  return { rating, rater };
}

function store(call: Call): string {
  const { rater, rating } = openRating(call);
  for (const sent of call.body as readonly RatedCompetency[]) {
    const { Competency_Code: code, Manager_Proficiency_Code, Self_Proficiency_Code } = sent;
    // Only the level of the caller's side is taken. The other one may be in the row but is
    // ignored.
    const level = rater === 'user' ? Self_Proficiency_Code : Manager_Proficiency_Code;
    // The level must be one of those mapped to this competency, so a competency without levels
    // can't be rated at all.
    const isKnown = levelsOf(call.tenant, code).some((one) => one.Proficiency_Code === level);
    if (!isKnown) throw new Refusal(400);
    // The fallback only satisfies the type: an undefined level has been refused above.
    rating.levels[rater].set(code, level ?? '');
  }
  return 'Saved';
}

/**
 * Competencies without a level don't block the submission; they are just absent from the history.
 * As openRating refuses a second one, each side adds its rows to the history once.
 */
function submit(call: Call): string {
  const { rater, rating } = openRating(call);
  rating.submitted.add(rater);
  remember(call.tenant, rating, rater, call.account?.person.full_name ?? '');
  return 'The rating was submitted.';
}

/** The caller's team. One member has no values in the user masters. */
const team = ({ account, query, tenant }: Call): TeamMemberRow[] => {
  // Without an account this compares null or a text with undefined and refuses, so the lines below
  // run only for a signed-in caller who asks for his own team.
  if (query.get('UCMM_Code') !== account?.person.UCMMCode) throw new Refusal();
  return teamOf(tenant, account).map(({ person }) => ({
    Ref_User_ID: person.id,
    UserName: person.full_name,
    UCCM_Code: person.UCMMCode,
    ...(person.UserCode !== 'E00002' && {
      Masters: person.UserMasters.map(({ UserMasterData_Name, UserMaster_Name }) => ({
        MasterName: UserMaster_Name,
        MasterData: UserMasterData_Name,
      })),
    }),
  }));
};

export const ratings: Subject = {
  users: {
    [`GET ${User_Competency.User_Competencies}`]: tell,
    [`GET ${User_Competency.ManagerTeamList}`]: team,
    // Passes the same check as the rating itself, so a manager can read the history of his team
    // but not of others.
    [`GET ${User_Competency.GetUserHistoryList}`]: (call) =>
      ratingFor(call, call.query.get('UCMM_Code')).history,
    [`POST ${User_Competency.AddUser_Competencies}`]: store,
    [`POST ${User_Competency.UserCompetenciesSubmit}`]: submit,
  },
};
