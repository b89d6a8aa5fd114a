/*
 * Turns the reply of the quiz report into flat grid rows and works out the columns that fit them.
 * Categories, complexities and user masters differ between learners, so a row gets a key for each
 * that its learner has, and the columns are gathered from all learners. Rows and columns meet only
 * in those keys: both sides build them from a prefix and the name in capitals, so a change to one
 * needs the same change in the other.
 */
import type { Say } from '#core/say';
import { fieldNames } from '#protocol/field-names';
import { listOf } from '#protocol/list-of';
import type { MasterQuizRow } from '#protocol/reports/quiz-rankings';
import { numberOf } from '#protocol/number-of';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { columnTitle } from '#ui/report-grid/report-columns';
import { figure } from './ranking';

export type QuizReportRow = Readonly<Record<string, unknown>>;

interface Group {
  /** The list in the reply. The beginning of the columns' names follows. */
  readonly list: 'CategoryData' | 'ComplexityData';
  readonly prefix: 'NOQUEST_' | 'MARKS_';
  readonly title: string;
}

/**
 * The first two keys are also members of the reply; the two with M are only known here and get
 * added to the members in quizReportColumns.
 */
const groups: Readonly<Record<string, Group>> = {
  CategoryData: { list: 'CategoryData', prefix: 'NOQUEST_', title: 'QUESTIONS_BY_CATEGORY' },
  ComplexityData: { list: 'ComplexityData', prefix: 'NOQUEST_', title: 'QUESTIONS_BY_COMPLEXITY' },
  MCategoryData: { list: 'CategoryData', prefix: 'MARKS_', title: 'MARKS_BY_CATEGORY' },
  MComplexityData: { list: 'ComplexityData', prefix: 'MARKS_', title: 'MARKS_BY_COMPLEXITY' },
};

const skipCols = new Set(['User_Code', 'Ref_Quiz_ID', 'Ref_User_ID']);

/** A learner's questions and marks, by category and by complexity. */
function partsOf({ CategoryData, ComplexityData }: MasterQuizRow) {
  // Both lists are brought to the same form, name, questions, marks, so that the code after this
  // needn't tell them apart.
  return {
    CategoryData: listOf(CategoryData).map(
      ({ CategoryMarks, Category_Name, NoOfQuests }) =>
        [Category_Name ?? '', NoOfQuests, CategoryMarks] as const,
    ),
    ComplexityData: listOf(ComplexityData).map(
      ({ ComplexityMarks, ComplexityName, NoOfQuests }) =>
        [ComplexityName ?? '', NoOfQuests, ComplexityMarks] as const,
    ),
  };
}

export function quizReportRows(reply: readonly MasterQuizRow[]): QuizReportRow[] {
  return reply.map((one, i): QuizReportRow => {
    const { AssessmentQuestions, UserMasters, ...rest } = one;
    const { CategoryData, ComplexityData } = partsOf(one);
    // Multiplies before it divides: 29 of 50 gives 2900 / 50 = 58, whereas 29 / 50 * 100 falls
    // just below 58 and would be cut to 57. With no questions at all the share is "0 %".
    const percent = (count: number | string | undefined) => {
      const all = numberOf(AssessmentQuestions);
      return `${all ? Math.floor((numberOf(count) * 100) / all) : 0} %`;
    };
    // Later entries win over earlier ones with the same key. A complexity "easy" therefore
    // replaces the numbers of a category "Easy", and a SrNo in the reply would replace the one
    // counted here.
    return {
      SrNo: i + 1,
      ...rest,
      AssessmentQuestions,
      PQuestionAnswered: percent(one.PQuestionAnswered),
      PQuestionAnsweredCorrectly: percent(one.PQuestionAnsweredCorrectly),
      ...Object.fromEntries(
        listOf(UserMasters).map((own) => [own.MasterName ?? '', own.UserMaster]),
      ),
      ...Object.fromEntries(
        [...CategoryData, ...ComplexityData].flatMap(([name, questions, marks]) => [
          [`NOQUEST_${name.toUpperCase()}`, questions],
          [`MARKS_${name.toUpperCase()}`, marks],
        ]),
      ),
    };
  });
}

/**
 * The columns of the report: one for each category and complexity that any learner has, in their
 * order.
 */
export function quizReportColumns(
  reply: readonly MasterQuizRow[],
  say: Say,
): GridColumn<QuizReportRow>[] {
  // A Map keeps the order of insertion, which becomes the order of the columns.
  const columns = new Map<string, GridColumn<QuizReportRow>>();
  // The first column added for a field stays. `own` is the key read from the row, where it differs
  // from the field.
  const add = (field: string, column: Omit<GridColumn<QuizReportRow>, 'field'>, own = field) => {
    if (!columns.has(field)) {
      columns.set(field, { field, value: (row) => figure(row[own]), ...column });
    }
  };
  const members = fieldNames(reply);
  const hasOne = (name: string, type: 'object' | 'string') =>
    reply.some((row) => row[name] && typeof row[name] === type);
  // Texts that figure can read as numbers, such as "29", don't make a member a text.
  const isText = (name: string) =>
    hasOne(name, 'string') &&
    reply.some((row) => row[name] && typeof figure(row[name]) !== 'number');
  add('SrNo', { title: 'SRNO' });
  // The first member with real text, UserName for instance, becomes the name column.
  const name = members.find(
    (member) => !(member in groups) && !skipCols.has(member) && isText(member),
  );
  // The marks come last because their two keys follow all members of the reply.
  for (const member of [...members, 'MCategoryData', 'MComplexityData']) {
    const group = groups[member];
    if (member === 'UserMasters') {
      const masters = reply.flatMap(({ UserMasters }) => listOf(UserMasters));
      for (const { MasterName: own } of masters) if (own) add(own, { name: own });
    } else if (group) {
      const { list, prefix, title } = group;
      const parts = reply.flatMap((row) => partsOf(row)[list].map(([part]) => part));
      for (const part of new Set(parts)) {
        const own = prefix + part.toUpperCase();
        // A category and a complexity of one name share the row key NOQUEST_EASY, so the list's
        // name goes in front to keep the fields unique.
        add(`${list} ${own}`, { name: part, group: say(title) }, own);
      }
    } else if (!skipCols.has(member) && !hasOne(member, 'object')) {
      add(member, { name: columnTitle(member, say), isName: member === name });
    }
  }
  return [...columns.values()];
}
