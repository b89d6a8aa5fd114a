/*
 * Turns the server's reply on achievements into sorted rows with year marks, and into counts. What
 * differs between editions is in the two objects learner and portal, which journeyDifferences
 * assigns to editions. readJourney takes a reply and one of them: its read gives the reply common
 * names, and its time gives the value for the second sort.
 */
import type { Edition } from '#data/edition';
import { dayFirst } from '#protocol/dates';
import type { JourneyCount, JourneyReply, JourneyRow } from '#protocol/home/accomplishments';

export interface Journey {
  readonly rows: readonly (JourneyRow & { readonly showYearBar: boolean })[];
  readonly counts: readonly JourneyCount[];
}

/** The names of kinds of achievements. Unknown ones show as they are. */
const kindTexts: Readonly<Record<string, string>> = {
  LMS: 'FOUND_ELEARNOBJECTS',
  ELEARN: 'FOUND_ELEARNOBJECTS',
  AMS: 'FOUND_ASSESSMENTOBJECTS',
  ASSESSMENT: 'FOUND_ASSESSMENTOBJECTS',
  TMS: 'CLASSROOM_TRAININGS',
  LP: 'FOUND_LEARNINGPATHOBJECTS',
  LEARNINGPATH: 'FOUND_LEARNINGPATHOBJECTS',
};

export function kindText(type = ''): string {
  // Looked up in upper case, so "elearn" and "ELEARN" give the same text. Without a type the
  // result is empty.
  return kindTexts[type.toUpperCase()] ?? type;
}

interface JourneyDifferences {
  /** Whether certificates can be printed and shared. */
  readonly shares: boolean;
  readonly trail: readonly [label: string, title: string];
  readonly query: (accountID: string) => Readonly<Record<string, string>>;
  readonly read: (reply: JourneyReply) => Pick<JourneyReply, 'CertificateCount' | 'Journey'>;
  /** The value by which achievements of a year are sorted; without it the server's order stays. */
  readonly time: (row: JourneyRow) => number;
  /** The kind for a word of the server; undefined for trainings. */
  readonly kindOf: (type: string) => string | undefined;
}

const learner: JourneyDifferences = {
  shares: true,
  trail: ['ACCOMPLISHMENTS', 'ACCOMPLISHMENTS'],
  query: () => ({ JourneyView: 'USER' }),
  read: (reply) => reply,
  // A row whose date can't be read gets Infinity and so comes after the dated ones.
  time: ({ CompletionDate }) => dayFirst(CompletionDate)?.getTime() ?? Infinity,
  kindOf: (type) => {
    const word = type.toLowerCase();
    if (type === 'LMS' || word === 'elearn') return 'LMS';
    if (type === 'AMS' || word === 'assessment') return 'AMS';
    return type === 'LearningPath' ? 'LEARNINGPATH' : undefined;
  },
};

const portal: JourneyDifferences = {
  shares: false,
  trail: ['Accomplishments / Badges', 'Accomplishments'],
  query: (RefUserId) => ({ RefUserId, Flag: 'ALL' }),
  read: ({ JourneyData, OverallData }) => ({
    CertificateCount: OverallData,
    Journey: JourneyData?.map(({ courseCompletionDate, moduleType, Name, RawScore, year }) => ({
      ModuleName: Name,
      ModuleScore: RawScore,
      CompletionDate: courseCompletionDate,
      ModuleType: moduleType,
      Year: year,
    })),
  }),
  // Equal values leave the order of the first sort as it is, because sorting is stable.
  time: () => 0,
  kindOf: (type) => ({ LMS: 'LMS', AMS: 'AMS', LP: 'LearningPath' })[type],
};

export const journeyDifferences: Readonly<Record<Edition, JourneyDifferences>> = {
  business: learner,
  calculator: learner,
  b2c: portal,
};

/** The achievements, earliest year first. The first of each year is marked. */
export function readJourney(
  reply: readonly JourneyReply[] | null,
  { read, time }: JourneyDifferences,
): Journey {
  // A null or empty reply becomes an empty object, which leads to the empty journey below.
  const { CertificateCount: counts, Journey: told } = read(reply?.[0] ?? {});
  // Compared with undefined, since a count of 0 is valid and must keep its rows.
  if (counts === undefined || !told) return { rows: [], counts: [] };
  // Equal values are handled first because Infinity minus Infinity is NaN, which is no valid
  // order.
  const compare = (a: number, b: number) => (a === b ? 0 : a - b);
  // The years are sorted in a copy, so the reply stays unchanged; a missing year counts as 0. The
  // sort by time then runs over the whole list, and the order by year remains where times are
  // equal.
  const sorted = told
    .toSorted((a, b) => compare(Number(a.Year ?? 0), Number(b.Year ?? 0)))
    .map((row) => ({ row, at: time(row) }))
    .sort((a, b) => compare(a.at, b.at));
  // Each row is compared with the one before it in sorted order: 2019, 2019, 2020 gives true,
  // false, true.
  const rows = sorted.map(({ row }, i) => ({
    ...row,
    showYearBar: i === 0 || String(row.Year) !== String(sorted[i - 1]?.row.Year),
  }));
  // a single number counts everything
  return { rows, counts: typeof counts === 'object' ? counts : [{ Count: counts }] };
}
