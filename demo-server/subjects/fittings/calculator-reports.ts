/*
 * Builds three reports on calculators: articles in the shop, wish lists and accesses. Each
 * consists of a source, which turns stored data into deeds, and a reply, which names the columns;
 * calculatorReport joins them with the filters that all three share. A call first narrows the
 * deeds by calculator, article, day and platform, then picks the users, and last counts the deeds
 * of those users. Demo data and what was stored while running are read together where both exist.
 */
import { report } from '#demo-server/subjects/reports/reports';
import { calculatorCodes } from '#demo-server/subjects/fittings/master-data';
import { demoUsage } from '#demo-server/subjects/fittings/demo-usage';
import { type CalculatorEvent, fittingsOf } from '#demo-server/subjects/fittings/store';
import { findUsers, isLike, isWithin } from '#demo-server/subjects/users/find-users';
import { mastersOf } from '#demo-server/subjects/users/masters';
import type { Account, Call, Tenant } from '#demo-server/world';
import type { CalculatorReportReply } from '#protocol/fittings/admin';

type Request = Readonly<Partial<Record<string, string>>>;

/** Something that a user has done with a calculator, as reports count it. */
interface Deed {
  readonly userID: number;
  readonly calculator: string;
  /**
   * Orders and wish lists set an article but no platform or time.
   */
  readonly article?: string;
  readonly platform?: string;
  readonly time?: number;
}

/**
 * Makes names comparable that differ only in spaces or case, such as "Lift up" and "LIFTUP".
 */
const bare = (text: string) => text.replace(/\s/g, '').toUpperCase();

/**
 * Whether something was done with the calculator in the request, which names its group and maybe
 * its code. Stored is the whole path.
 */
function isOfCalculator(tenant: Tenant, { CalculatorName = '' }: Request) {
  // "Lift up, VW" gives the group "LIFTUP" and the code "VW"; a group alone stands for all its
  // codes.
  const [group = '', code = ''] = CalculatorName.split(',').map(bare);
  const wanted = calculatorCodes(tenant)
    .filter(({ MappingCalCode }) => bare(MappingCalCode) === group)
    .map(({ CalculatorCode }) => bare(CalculatorCode))
    .filter((one) => !code || one === code);
  return ({ calculator }: Deed) => {
    // Only the last part of the path counts: "Doors > Lift up > VW 12" becomes "VW12", which
    // begins with the code "VW". Without a group everything passes, but a group that has no codes
    // lets nothing through.
    const name = bare(calculator.split('>').at(-1) ?? '');
    return !group || wanted.some((one) => name.startsWith(one));
  };
}

function passes({ ArticleID, DateAccessed, platformType }: Request) {
  const platforms = platformType ? platformType.split(',').map(bare) : [];
  // Empty filters let everything pass. A deed without a platform fails a filter by platform, and
  // one without a time counts as done at the start of 1970.
  return ({ article = '', platform = '', time = 0 }: Deed) =>
    (!ArticleID || isLike(article, ArticleID)) &&
    (!DateAccessed || isWithin(new Date(time).toISOString(), DateAccessed)) &&
    (!platforms.length || platforms.includes(bare(platform)));
}

/** Counts equal actions of a user as one entry. */
function counted(deeds: readonly Deed[]): { deed: Deed; count: number }[] {
  const entries = new Map<string, { deed: Deed; count: number }>();
  for (const deed of deeds) {
    const key = [deed.userID, deed.calculator, deed.article, deed.platform].join('|');
    // The time is not part of the key, so equal deeds of different days become one entry. It keeps
    // the place of the first but holds the last deed, whose day the access report then shows.
    entries.set(key, { deed, count: (entries.get(key)?.count ?? 0) + 1 });
  }
  return [...entries.values()];
}

function calculatorReport(
  deedsOf: (tenant: Tenant) => readonly Deed[],
  reply: (entries: readonly { deed: Deed; count: number }[]) => CalculatorReportReply,
) {
  // Previews take the common path for reports, without rows from here, and skip all the filters
  // below.
  const preview = report(() => []);
  return (call: Call) => {
    const { tenant } = call;
    const request = call.body as Request;
    if (request['ReportType'] === 'PREVIEW') return preview(call);
    const deeds = deedsOf(tenant).filter(isOfCalculator(tenant, request)).filter(passes(request));
    // Taken after the filters, so "Yes" finds users with a deed that fits the request, not with
    // just any deed.
    const active = new Set(deeds.map(({ userID }) => userID));
    const flag = request['Flag'] ?? 'All';
    // A missing flag means "All", and any value other than "All" and "Yes" works as "No".
    const users = findUsers(tenant, request).filter(
      ({ person }) => flag === 'All' || active.has(person.id) === (flag === 'Yes'),
    );
    // Deeds of users who were not found are dropped, so each counted row has its user among the
    // rows of users.
    const ids = new Set(users.map(({ person }) => person.id));
    return {
      users: users.map((user) => userRow(tenant, user)),
      userMasters: users.flatMap((user) => masterRow(tenant, user)),
      ...reply(counted(deeds.filter(({ userID }) => ids.has(userID)))),
    };
  };
}

const userRow = ({ name }: Tenant, { person }: Account) => ({
  Ref_User_ID: person.id,
  User_Code: person.UserCode,
  FullName: person.full_name,
  EmailID: person.Email,
  MobileNumber: person.MobileNumber,
  Country: person.CountryName,
  State: person.StateName,
  City: person.CityName,
  Occupation: '',
  UserType: person.UserType,
  Organization: name,
});

/** The row of a user with his values in the user masters; none if he has no values. */
function masterRow(tenant: Tenant, { person }: Account): object[] {
  // Values of masters that the tenant does not have are left out. The others become columns of
  // their own: a user 7 with "North" as his "Region" gives Ref_User_ID 7 and Region "North".
  const names = new Set(mastersOf(tenant).map(({ KeyName }) => KeyName));
  const own = person.UserMasters.filter((one) => names.has(one.UserMaster_Name)).map(
    (one) => [one.UserMaster_Name, one.UserMasterData_Name] as const,
  );
  return own.length ? [{ Ref_User_ID: person.id, ...Object.fromEntries(own) }] : [];
}

/** The articles that the shop has accepted from each order. */
const ordered = (tenant: Tenant): Deed[] =>
  [...demoUsage(tenant).shopReports, ...fittingsOf(tenant).shopReports].flatMap(
    ({ articles, calculator, states, userID }) => {
      // An order names one calculator for each article or one for all. With the articles A and B,
      // "VW, VN" gives VW to A and VN to B, while "VW" goes to both.
      const calculators = calculator.split(',').map((name) => name.trim());
      // The filter must come after the mapping: both use the article's place in the order, which
      // would shift if refused articles were removed first.
      return articles
        .map((article, i) => ({
          userID,
          article,
          calculator: calculators[i] ?? calculators[0] ?? '',
        }))
        .filter((_, i) => states[i] === '1');
    },
  );

/**
 * A wish without a calculator gets an empty name, which passes only while the request names no
 * group.
 */
const wished = (tenant: Tenant): Deed[] =>
  [...fittingsOf(tenant).wishLists].flatMap(([userID, list]) =>
    list.map(({ ArticleID, CalculatorName = '' }) => ({
      userID,
      article: ArticleID,
      calculator: CalculatorName,
    })),
  );

export const articlesInShop = calculatorReport(ordered, (entries) => ({
  articleInPSListReport: entries.map(({ count, deed }) => ({
    Ref_User_ID: deed.userID,
    CalculatorName: deed.calculator,
    ArticleID: deed.article,
    CountOfArtcle: count,
  })),
}));

/**
 * The columns are those of the shop's report except for the count, which has another name here.
 */
export const wishListReport = calculatorReport(wished, (entries) => ({
  wishListReport: entries.map(({ count, deed }) => ({
    Ref_User_ID: deed.userID,
    CalculatorName: deed.calculator,
    ArticleID: deed.article,
    ArticleCount: count,
  })),
}));

/**
 * Stored events come after the demo's, so where both have an equal deed, the day shown is that of
 * the stored one.
 */
const used = (tenant: Tenant): readonly CalculatorEvent[] => [
  ...demoUsage(tenant).usages,
  ...fittingsOf(tenant).usages,
];

export const accessReport = calculatorReport(used, (entries) => ({
  UserAccessReport: entries.map(({ count, deed }) => ({
    REF_USER_ID: deed.userID,
    CALCULATORNAME: deed.calculator,
    ACCESSCOUNT: count,
    DATEACCESSED: new Date(deed.time ?? 0).toISOString().slice(0, 10),
    Platform: deed.platform,
  })),
}));
