/*
 * Ranks a tenant's users by the marks they got in quizzes that belong to learning paths, and
 * breaks those results down by topic and level. A call's query first narrows the paths and
 * quizzes, then the results of accounts and staff on them are gathered, summed and sorted. Both
 * ranking replies start from that same sorted list, so they agree on who appears and in which
 * order. Staff results are computed from list positions and ids, while other accounts have their
 * stored attempts read.
 */
import { attemptsAt, shownScore } from '#demo-server/subjects/assessments/attempts';
import {
  type DemoAssessment,
  demoTopics,
} from '#demo-server/subjects/assessments/demo-assessments';
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { complexities } from '#demo-server/subjects/assessments/question-store';
import { pathsOf, type StoredPath } from '#demo-server/subjects/learning-paths/path-store';
import type { Account, Call, Subject, Tenant } from '#demo-server/world';
import { ShowCertificateList } from '#protocol/home/paths';
import type {
  AssessDrivenPathRow,
  MasterQuizRow,
  QuizMaster,
  QuizRankingRow,
} from '#protocol/reports/quiz-rankings';

/** A quiz that somebody has begun. Without a score it wasn't finished. */
interface TakenQuiz {
  readonly quiz: DemoAssessment;
  readonly score: number | undefined;
}

/** The groups of cities that compete. */
const clusters: Readonly<Record<string, string>> = {
  Rotterdam: 'Delta',
  Antwerp: 'Delta',
  Groningen: 'Northern ports',
  Utrecht: 'Inland',
  Singapore: 'Far ports',
};

/**
 * The result follows the order of the published assessments, not of the path's steps, and a step
 * whose assessment isn't published adds nothing.
 */
const quizzesIn = (tenant: Tenant, path: StoredPath) =>
  publishedAssessments(tenant).all.filter(({ id }) =>
    path.steps.some(([kind, own]) => kind === 'ASSESSMENT' && own === id),
  );

const pathsWithQuizzes = (tenant: Tenant) =>
  [...pathsOf(tenant).values()].filter(
    (path) => path.isActive && path.type.trim().toUpperCase() === 'ASSESSMENT',
  );

function askedQuizzes({ query, tenant }: Call): DemoAssessment[] {
  // A missing parameter becomes 0 and a text that isn't a number becomes NaN. Both are falsy, so
  // the filters below then let everything through.
  const [pathID, quizID] = ['Ref_LP_ID', 'Ref_Quiz_ID'].map((name) => Number(query.get(name)));
  const paths = pathsWithQuizzes(tenant).filter(({ id }) => !pathID || id === pathID);
  // A Set compares objects by identity, so a quiz in two paths counts once as long as both lookups
  // yield the same object.
  const all = new Set(paths.flatMap((path) => quizzesIn(tenant, path)));
  return [...all].filter(({ id }) => !quizID || id === quizID);
}

/** The quizzes that a user has taken. Some of the staff have old results. */
function takenBy(tenant: Tenant, account: Account, quizzes: readonly DemoAssessment[]) {
  // This is -1 for an account outside the staff, which sends it to the stored attempts below.
  const place = tenant.staff.indexOf(account);
  return quizzes.flatMap((quiz, i): TakenQuiz[] => {
    if (place >= 0) {
      // Leaves out every third combination: place 4 skips the quiz at index 2, since 6 % 3 is 0,
      // but has taken those at 0 and 1.
      const hasTaken = (place + i) % 3 > 0;
      // Scores run from 30 to 100 and stay the same between calls: place 2 and quiz id 50 give 30
      // + (84 % 71) = 43. Place 7 stands for someone who began but never finished.
      const score = place === 7 ? undefined : 30 + ((place * 17 + quiz.id) % 71);
      return hasTaken ? [{ quiz, score }] : [];
    }
    // Having started decides whether there is an entry; the score stays undefined until an attempt
    // has one.
    const { scores, started } = attemptsAt({ account, tenant }, quiz);
    const score = scores.length ? shownScore(quiz, scores) : undefined;
    return started ? [{ quiz, score }] : [];
  });
}

/** The ranking of all who have taken one of the quizzes. */
function standings(call: Call) {
  const { tenant } = call;
  const quizzes = askedQuizzes(call);
  // The sort is stable, so users with equal marks keep this order, accounts before staff.
  return [...tenant.accounts, ...tenant.staff.slice(0, 20)]
    .map((account) => {
      const taken = takenBy(tenant, account, quizzes);
      const scores = taken.flatMap(({ score }) => score ?? []);
      // Undefined means that no quiz was finished, which differs from a sum of 0. It sorts as -1,
      // below a real 0, and is shown as "-".
      const marks = scores.length ? scores.reduce((one, other) => one + other, 0) : undefined;
      return { account, taken, marks };
    })
    .filter(({ taken }) => taken.length)
    .sort((one, other) => (other.marks ?? -1) - (one.marks ?? -1));
}

function mastersOf({ person: { UserMasters: own } }: Account): QuizMaster[] {
  return own.flatMap(({ UserMasterData_Name: UserMaster, UserMaster_Name: MasterName }) => {
    // A city becomes its cluster, so Antwerp yields "Delta". Regions pass unchanged, and values
    // without a cluster are dropped.
    const cluster = clusters[UserMaster];
    if (MasterName === 'Region') return { MasterName, UserMaster };
    return cluster ? { MasterName: 'Cluster', UserMaster: cluster } : [];
  });
}

/**
 * Ranks are plain positions, so two users with equal marks still get different ranks.
 */
function ranking(call: Call): QuizRankingRow[] {
  return standings(call).map(({ account, marks, taken }, i) => ({
    UserName: account.person.full_name,
    QuizMarks: marks ?? '-',
    Rank: i + 1,
    QuizAnswered: taken.length,
    userMasters: mastersOf(account),
  }));
}

/**
 * Turns a percentage into a count of questions: 8 questions at 70 give 5.6, rounded to 6. An
 * unfinished quiz counts as 0.
 */
const right = ({ quiz, score = 0 }: TakenQuiz) => Math.round((quiz.questions.length * score) / 100);
const sum = (numbers: readonly number[]) => numbers.reduce((one, other) => one + other, 0);

/**
 * A user's row. A quiz's topic stands for the category of its questions, and the levels come in
 * turn.
 */
function reportRow({ account, taken }: ReturnType<typeof standings>[number]): MasterQuizRow {
  const topics = Map.groupBy(taken, ({ quiz }) => quiz.topicId);
  // Results are known per quiz, not per question, so the first ones are taken as right: at a score
  // of 60, questions 0 to 2 of five.
  const questions = taken.flatMap((one) =>
    one.quiz.questions.map((_, i) => ({ level: i % complexities.length, isRight: i < right(one) })),
  );
  // Questions of unfinished quizzes still count in AssessmentQuestions, but not among the answered
  // ones.
  const answered = taken.filter(({ score }) => score !== undefined);
  return {
    User_Code: account.person.UserCode,
    Ref_User_ID: account.person.id,
    Ref_Quiz_ID: taken[0]?.quiz.id ?? 0,
    UserName: account.person.full_name,
    UserMasters: mastersOf(account),
    AssessmentQuestions: questions.length,
    PQuestionAnswered: sum(answered.map(({ quiz }) => quiz.questions.length)),
    PQuestionAnsweredCorrectly: sum(taken.map(right)),
    CategoryData: [...topics].map(([id, own]) => ({
      Category_Name: demoTopics.find(({ Topic_ID }) => Topic_ID === id)?.Topic_Name ?? String(id),
      NoOfQuests: sum(own.map(({ quiz }) => quiz.questions.length)),
      CategoryMarks: sum(own.map(right)),
    })),
    ComplexityData: complexities.flatMap(({ name: ComplexityName }, level) => {
      // A level without questions gets no entry, which happens when the quizzes are shorter than
      // the list of levels.
      const own = questions.filter((one) => one.level === level);
      const ComplexityMarks = own.filter(({ isRight }) => isRight).length;
      return own.length ? { ComplexityName, NoOfQuests: own.length, ComplexityMarks } : [];
    }),
  };
}

export const quizRankings: Subject = {
  users: {
    // The ids given here are the ones that the ranking requests take as Ref_LP_ID and Ref_Quiz_ID.
    [`GET ${ShowCertificateList.getADLPNameList}`]: ({ tenant }): AssessDrivenPathRow[] =>
      pathsWithQuizzes(tenant).map((path) => ({
        Ref_ADLP_ID: path.id,
        LearningPathName: path.name,
        Quizzes: quizzesIn(tenant, path).map(({ id, name }) => ({
          Ref_Quiz_ID: id,
          QuizName: name,
        })),
      })),
    [`GET ${ShowCertificateList.quizRankingList}`]: ranking,
    [`GET ${ShowCertificateList.masterQuizRanking}`]: (call) => standings(call).map(reportRow),
  },
};
