import type { Say } from '#core/say';
import { textOf } from '#data/reports/report-fields';
import { ReportFilterUtil } from '#data/reports/report-filter-util';
import { listOf } from '#protocol/list-of';
import type { QuizRankingRow } from '#protocol/reports/quiz-rankings';
import type { CellValue, GridColumn } from '#ui/admin-grid/grid-rows';

export type RankedRow = Readonly<Record<string, number | string>>;

const masters = ['Region', 'Cluster'] as const;
export type RankedMaster = (typeof masters)[number];

const shown = (value: unknown) => String(ReportFilterUtil.checkValue(value));

/** Numbers as such, to sort and to add up; all else as it is, codes with their zeros too. */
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

/** The best ones are told in another order, without how much they answered. */
export function rankingColumns(
  rows: readonly RankedRow[],
  isOfBest: boolean,
): GridColumn<RankedRow>[] {
  const own = isOfBest
    ? ['TOTALMARK', 'NATIONALRANKING']
    : ['NATIONALRANKING', 'QUIZANSWERED', 'TOTALMARK'];
  const known = new Set(rows.flatMap((row) => Object.keys(row)));
  return [
    { field: 'SRNO', title: 'SRNO' },
    { field: 'USERNAME', title: 'USERNAME', isName: true },
    ...own.map((field) => ({ field, title: field, value: (row: RankedRow) => figure(row[field]) })),
    ...[...known]
      .filter((name) => masters.some((master) => master === name))
      .map((name) => ({ field: name, name })),
  ];
}

/** A region or cluster with the average of its learners' marks. */
export interface AverageRow {
  readonly name: string;
  readonly avgScore: number | string;
}

/** Each spelling has a row, and each row the marks of all spellings. Marks that are no numbers don't count. */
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
