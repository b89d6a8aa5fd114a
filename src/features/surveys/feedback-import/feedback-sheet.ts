import { codeFaults, type NumberedCode } from '#data/classroom/user-check';
import type { RejectedFeedback } from '#protocol/surveys/feedback-import';
import type { ReadSheet } from '#ui/sheets/read-sheets';

export interface UserFeedback extends NumberedCode {
  /** The answer to each question: "C1_Q1|4~#C1_Q2|NA". */
  readonly answers: string;
}

const separator = '~#';

/**
 * The answers in a sheet. Its first two rows are headers: the categories, each above its first
 * question, and the questions, whose numbers begin anew in each category.
 */
export function feedbackIn({ cells }: Pick<ReadSheet, 'cells'>): {
  readonly records: readonly UserFeedback[];
  readonly faults: readonly (string | undefined)[];
} {
  const [titles = [], questions = [], ...users] = cells;
  const codeAt = titles.indexOf('User Code');
  const firstAt = titles.indexOf('C1');
  let [category, start] = ['', 0];
  const columns = Array.from({ length: Math.max(titles.length, questions.length) }, (_, at) => {
    if (titles[at]) [category, start] = [titles[at], at];
    const isAnswer = firstAt >= 0 && at >= firstAt;
    return {
      at,
      question: questions[at] ? `${category}_${questions[at]}` : '',
      answers: isAnswer ? `${category}_Q${at - start + 1}` : '',
    };
  });
  const places = new Map(columns.map(({ answers, at }) => [answers, at]));
  const asked = columns.flatMap(({ question }) => question || []);

  const codes = users.map((row) => row[codeAt] ?? '');
  const faults = codeFaults(
    codes,
    (row) => `User_Code column is missing or value is empty at row no ${row}.`,
  );
  const rows = users.map((row, i) => {
    const answers = asked.map((key) => [key, row[places.get(key) ?? -1] || 'NA'] as const);
    return { code: codes[i] ?? '', row: i + 1, answers };
  });
  return {
    records: rows.map(({ answers, ...user }) => ({
      ...user,
      answers: answers.map((answer) => answer.join('|')).join(separator),
    })),
    faults: [
      ...faults,
      // Codes and answers are sent in lists, where these characters have a meaning.
      ...rows.flatMap(({ answers, code, row }) => [
        /[,|]/.test(code) ? `'${code}' is not a valid user code at row no ${row}.` : '',
        ...answers.map(([key, text]) => (text.includes(separator) ? answerFault(row, key) : '')),
      ]),
    ],
  };
}

function answerFault(row: number | string, key: string): string {
  const [category = '', question = ''] = key.split('_');
  return `At row number ${row}, the feedback is invalid for Question ${question} of Category ${category}. Refer Legend sheet for correct Feedback Ratings.`;
}

/**
 * The server's reasons for refusing answers. It also refuses people who have given none; what helps
 * then stands below the last reason, since the lines are counted.
 */
export function rejectedFaults(
  rejected: readonly RejectedFeedback[],
  users: readonly UserFeedback[],
  help: string,
): string[] {
  const rows = new Map(users.map((user) => [user.code, user]));
  const faults = rejected.map(({ FeedbackAndRating, UserCode }) =>
    answerFault(rows.get(UserCode)?.row ?? '', FeedbackAndRating.split('|')[0] ?? ''),
  );
  const hasGivenNone = ({ UserCode }: RejectedFeedback) =>
    rows
      .get(UserCode)
      ?.answers.split(separator)
      .every((answer) => answer.endsWith('|NA'));
  if (rejected.some(hasGivenNone)) faults.push([faults.pop(), help].join('\n'));
  return faults;
}
