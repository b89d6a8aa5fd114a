import type { Say } from '#core/say';
import { textOf } from '#data/reports/report-fields';
import type { ReportRow } from '#data/reports/report-filter-util';
import type { OrganisationStatistics } from '#protocol/reports/dashboard';
import { memberTitle } from '#ui/report-grid/report-columns';
import { tellingMembers } from '#ui/report-grid/row-figures';

interface Kind {
  readonly key: string;
  readonly text: string;
  readonly own: readonly (keyof OrganisationStatistics)[];
  /** The reply's member with the numbers of all organisations. */
  readonly global?: keyof OrganisationStatistics;
}

const usability: Kind = { key: 'USABILITY', text: 'USABILITY', own: ['Usability'] };

/** The kinds of numbers, by the service's words for them. */
export const kinds: readonly Kind[] = [
  { key: 'OVERALL', text: 'OVERALL', own: ['Overall', 'overallUser'] },
  { key: 'ELEARN', text: 'ELEARN', own: ['Elearn'], global: 'GlobalElearn' },
  { key: 'ASSESS', text: 'ASSESS', own: ['Assess'], global: 'GlobalAssessment' },
  {
    key: 'ClassRoomTraining',
    text: 'CLASSROOMTRAINING',
    own: ['ClassroomTraining'],
    global: 'GlobalTraining',
  },
  usability,
];

/** The kind for one of the service's words. Any unknown word stands for the use of the client. */
export const kindOf = (type: string): Kind => kinds.find(({ key }) => key === type) ?? usability;

/** A number of the organisation, and the same of all organisations. */
export interface Measure {
  readonly name: string;
  readonly title: string;
  readonly own?: number;
  readonly global?: number;
  readonly isRating: boolean;
}

/** The numbers about one thing, such as a topic; the label is "" if they are about everything. */
export interface StatisticsGroup {
  readonly label: string;
  readonly measures: readonly Measure[];
}

const isNumber = (text: string) => Number.isFinite(Number(text));

interface ToldRow {
  readonly label: string;
  readonly figures: readonly (readonly [name: string, text: string])[];
}

/**
 * Rows with their texts and numbers. Each is named by its first text, or by more of them if several
 * share that.
 */
function toldRows(rows: readonly ReportRow[], say: Say): ToldRow[] {
  const told = rows.flatMap((row) => {
    const all = tellingMembers([row]).map((name) => [name, textOf(row[name]).trim()] as const);
    const figures = all.filter(([, text]) => isNumber(text));
    const texts = all.filter(([, text]) => !isNumber(text)).map(([, text]) => text);
    return figures.length ? [{ figures, texts }] : [];
  });
  const areApart = (labels: readonly string[]) => new Set(labels).size === labels.length;
  for (const count of [1, Infinity]) {
    const labels = told.map(({ texts }) => texts.slice(0, count).join(' · '));
    if (areApart(labels))
      return told.map(({ figures }, i) => ({ figures, label: labels[i] ?? '' }));
  }
  // Rows without a text are named by their first number, such as how many have given five stars.
  return told.map(({ figures: [first, ...figures], texts }) => {
    const own = first ? `${memberTitle(first[0], say)}: ${first[1]}` : '';
    return { figures, label: [...texts, own].join(' · ') };
  });
}

/** All rows in a reply, also those within others. */
function rowsIn(reply: unknown, say: Say): ToldRow[] {
  const all: unknown[] = Array.isArray(reply) ? reply : [reply];
  const rows = all.filter((row): row is ReportRow => typeof row === 'object' && row !== null);
  const inner = rows
    .flatMap((row) => Object.values(row))
    .filter((value) => typeof value === 'object');
  return [...toldRows(rows, say), ...inner.flatMap((value) => rowsIn(value, say))];
}

/** The numbers by their names, for the label of each row. */
function figuresIn(rows: readonly ToldRow[]): Map<string, Map<string, number>> {
  const groups = new Map<string, Map<string, number>>();
  for (const { figures, label } of rows) {
    const group = groups.get(label) ?? new Map<string, number>();
    for (const [name, text] of figures) group.set(name, Number(text));
    if (group.size) groups.set(label, group);
  }
  return groups;
}

/** The numbers of an organisation, each with that of all organisations. */
export function statisticsOf(
  reply: OrganisationStatistics,
  { global: everywhere, own: ours }: Kind,
  say: Say,
): StatisticsGroup[] {
  const own = figuresIn(ours.flatMap((name) => rowsIn(reply[name], say)));
  const global = figuresIn(everywhere ? rowsIn(reply[everywhere], say) : []);
  const groups = [...new Set([...own.keys(), ...global.keys()])].map((label) => {
    const [mine, all] = [own.get(label), global.get(label)];
    const names = new Set([...(mine?.keys() ?? []), ...(all?.keys() ?? [])]);
    const measures = [...names].map((name): Measure => {
      const values = { own: mine?.get(name), global: all?.get(name) };
      const isRating =
        /rating|stars/i.test(name) && Math.max(...[values.own ?? 0, values.global ?? 0]) <= 5;
      return { name, title: memberTitle(name, say), isRating, ...values };
    });
    return { label, measures };
  });
  return inOne(groups);
}

/** Puts groups that have the same single number into one, such as users by language. */
function inOne(groups: readonly StatisticsGroup[]): StatisticsGroup[] {
  const [first] = groups[0]?.measures ?? [];
  const isAlike = groups.every(
    ({ label, measures: [one, ...others] }) => label && one?.name === first?.name && !others.length,
  );
  if (!first || !isAlike) return [...groups];
  const measures = groups.flatMap(({ label, measures: own }) =>
    own.map((one) => ({ ...one, name: label, title: label })),
  );
  return [{ label: first.title, measures }];
}
