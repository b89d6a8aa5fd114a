import type { Say } from '#core/say';
import { textOf } from '#data/reports/report-fields';
import { ReportFilterUtil } from '#data/reports/report-filter-util';
import { fieldNames } from '#protocol/field-names';
import { listOf } from '#protocol/list-of';
import type { QuizRankingRow } from '#protocol/reports/quiz-rankings';
import type { CellValue, GridColumn } from '#ui/admin-grid/grid-rows';

export type RankedRow = Readonly<Record<string, number | string>>;

const masters = ['Region', 'Cluster'] as const;
export type RankedMaster = (typeof masters)[number];

const shown = (value: unknown) => String(ReportFilterUtil.checkValue(value));

/**
 * A value as number, so that it can be sorted and added up. Codes with zeros at the start stay
 * texts.
 */
export function figure(value: unknown): CellValue {
  const text = textOf(value).trim();
  return /^-?(0|[1-9]\d*)(\.\d+)?$/.test(text) ? Number(text) : text || null;
}

export function rankedRows(reply: readonly QuizRankingRow[]): RankedRow[] {
  return reply.map(({ QuizAnswered, QuizMarks, Rank, UserName, userMasters }, i) => ({
    SRNO: i + 1,
    USERNAME: shown(UserName),
    QUIZANSWERED: shown(QuizAnswered),
    TOTALMARK: shown(QuizMarks),
    NATIONALRANKING: shown(Rank),
    ...Object.fromEntries(
      listOf(userMasters)
        .filter(({ MasterName }) => masters.some((master) => master === MasterName))
        .map(({ MasterName, UserMaster }) => [MasterName ?? '', shown(UserMaster)]),
    ),
  }));
}

/**
 * The columns of a ranking. For the best three, the order differs, and the answered questions are
 * left out.
 */
export function rankingColumns(
  rows: readonly RankedRow[],
  isOfBest: boolean,
): GridColumn<RankedRow>[] {
  const own = isOfBest
    ? ['TOTALMARK', 'NATIONALRANKING']
    : ['NATIONALRANKING', 'QUIZANSWERED', 'TOTALMARK'];
  return [
    { field: 'SRNO', title: 'SRNO' },
    { field: 'USERNAME', title: 'USERNAME', isName: true },
    ...own.map((field) => ({ field, title: field, value: (row: RankedRow) => figure(row[field]) })),
    ...fieldNames(rows)
      .filter((name) => masters.some((master) => master === name))
      .map((name) => ({ field: name, name })),
  ];
}

/** A region or cluster, with the average marks of its learners. */
export interface AverageRow {
  readonly name: string;
  readonly avgScore: number | string;
}

/**
 * The averages by region or cluster. Each spelling of a name has a row, with the marks for all of
 * them. Marks that aren't numbers don't count.
 */
export function averagesBy(master: RankedMaster, reply: readonly QuizRankingRow[]): AverageRow[] {
  const names = new Set<string>();
  const marks = new Map<string, number[]>();
  for (const { QuizMarks, userMasters } of reply) {
    const mark = figure(QuizMarks);
    for (const { MasterName, UserMaster } of listOf(userMasters)) {
      if (MasterName !== master || !UserMaster) continue;
      names.add(UserMaster);
      const key = UserMaster.toLowerCase();
      const all = marks.get(key) ?? [];
      marks.set(key, all);
      if (typeof mark === 'number') all.push(mark);
    }
  }
  return [...names].map((name) => {
    const all = marks.get(name.toLowerCase()) ?? [];
    const sum = all.reduce((one, other) => one + other, 0);
    return { name, avgScore: all.length ? Math.round(sum / all.length) : '-' };
  });
}

export function averageColumns(master: RankedMaster, say: Say): GridColumn<AverageRow>[] {
  return [
    { field: 'name', name: master },
    { field: 'avgScore', name: say('AVERAGE_MARKS') },
  ];
}
