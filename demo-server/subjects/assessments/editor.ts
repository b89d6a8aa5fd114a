/*
 * Serves the editor for assessments: it shows one assessment with its settings, and saves changes
 * or a new one. Two stores per tenant work together here. recordsOf keeps the record as the
 * administrator sent it, for showing it again, while publishedAssessments holds the form that
 * learners get, which learnerView derives from the record. An assessment that was never saved has
 * no record, so seedRecord makes one up from its published form. A save must update both stores
 * under the same id.
 */
import { categoriesOf } from '#demo-server/subjects/assessments/category-store';
import type { DemoAssessment } from '#demo-server/subjects/assessments/demo-assessments';
import { drawQuestions, canBeAsked } from '#demo-server/subjects/assessments/draw-questions';
import { isAssigned, publishedAssessments } from '#demo-server/subjects/assessments/published';
import { questionsIn, questionsOf } from '#demo-server/subjects/assessments/question-store';
import { trainingNamesOf } from '#demo-server/subjects/classroom/masters';
import { perTenant } from '#demo-server/memory';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import {
  equivalentsOf,
  keepEquivalents,
} from '#demo-server/subjects/learning-path-admin/equivalence-store';
import type { Call, Subject, Tenant } from '#demo-server/world';
import type {
  AssessmentConfigRecord,
  AssessmentSaved,
  SectionRow,
  StoredAssessment,
} from '#protocol/assessments/editor';
import { AdminAssessment } from '#protocol/assessments/paths';
import { learnerQuestion } from '#protocol/assessments/stored-questions';
import { numberOf } from '#protocol/number-of';

const pages = [page('assessment/edit', 'Assessments', 'New assessment')];

/**
 * The editor sends the position in this list, counted from 1, so 'Highest Score' is 3. seedRecord
 * adds the 1 and learnerView takes it off again. Reordering the list would change the meaning of
 * records already saved.
 */
const scoreTypes = [
  'First Attempt Score',
  'Latest Attempt Score',
  'Highest Score',
  'Average Score',
];

/** Assessments as administrators have saved them. */
const recordsOf = perTenant(() => new Map<number, AssessmentConfigRecord>());

/** An assessment that no administrator has saved yet, as its editor shows it. */
function seedRecord(one: DemoAssessment): StoredAssessment {
  // Fills in what the published form doesn't hold. Without settings the passing score is 60, and 0
  // stands for no time limit and for no limit of attempts. The month of the start follows from the
  // id: 9001 leaves 1 when divided by 12, which gives '2026/02/05 12:00 AM'. More than 20
  // questions make the bank 'Archive'.
  const { config = {}, isMandatory = false, questions } = one;
  return {
    assessID: one.id,
    topicID: one.topicId,
    name: one.name,
    description: one.description,
    imagePath: one.picture ? `/assets/demo/${one.picture}.svg` : '',
    scoreDisplayType: scoreTypes.indexOf(config.scoreDisplayType ?? 'Highest Score') + 1,
    scoreCalculationType: 1,
    passignScore: config.passingScore ?? 60,
    duration: config.duration ?? 0,
    noOfAttempt: one.attempts ?? 0,
    startDateTime: `2026/${String((one.id % 12) + 1).padStart(2, '0')}/05 12:00 AM`,
    endDateTime: '1900/01/01 05:30 AM',
    noOfQuestions: questions.length,
    questionBankName: questions.length > 20 ? 'Archive' : 'Quay',
    questionSelectionStrategy: 'random',
    passFeedback: config.assessmentPassFeedBack ?? 'Well done.',
    failFeedback: config.assessmentFailFeedBack ?? 'Not yet.',
    isShowReport: 1,
    isCertificate: 1,
    isActive: 1,
    isVisible: 1,
    isMandatory: Number(isMandatory),
    isVisibleInCatalogue: Number(one.isOffered ?? false),
    isPreview: Number(Boolean(config.allowBack)),
    isQuestionRandomize: 1,
    isOptionsRandomize: 1,
    level: 'Beginner',
  };
}

/** An assessment with everything that its editor shows. */
export const recordFor = (tenant: Tenant, one: DemoAssessment): StoredAssessment =>
  recordsOf(tenant).get(one.id) ?? seedRecord(one);

/**
 * Answers with a list of one, or an empty list when no assessment has the id.
 */
function details(call: Call): StoredAssessment[] {
  const { query, tenant } = call;
  const id = Number(query.get('AssessmentID'));
  const one = publishedAssessments(tenant).all.find((assessment) => assessment.id === id);
  if (!one) return [];
  // isAssigned looks at the account of the call, so the call is copied for each account with that
  // account in place of the administrator's. Only tenant.accounts are counted, not tenant.staff.
  const assignedUserCount = tenant.accounts.filter((account) =>
    isAssigned({ ...call, account }, one),
  ).length;
  const equivalents = equivalentsOf(tenant, 'Assessment', id);
  // The stored equivalents come after the record and so replace any fields of the same name in it.
  return [{ ...recordFor(tenant, one), ...equivalents, assignedUserCount }];
}

/** The fields of a saved assessment that change something for its learners. */
export type LearnerPart = Omit<
  AssessmentConfigRecord,
  | 'assessmentCompetency'
  | 'categoryID'
  | 'domainID'
  | 'endDateTime'
  | 'equivalence'
  | 'imagePath'
  | 'isCertificate'
  | 'isRepeatAllowed'
  | 'level'
  | 'manDays'
  | 'response'
  | 'scoreCalculationType'
  | 'startDateTime'
  | 'trainingID'
  | 'userMasterDataIDs'
>;

/** A saved assessment as learners get it at their next launch. */
export function learnerView(
  tenant: Tenant,
  record: LearnerPart,
  before: DemoAssessment | undefined,
): DemoAssessment {
  const isDrawn = record.questionSelectionStrategy.toLowerCase() === 'random';
  // Ids are compared as text, so that 1001 and '1001' are the same question.
  const chosen = new Set(record.questions.map(({ questionsID }) => String(questionsID)));
  const pool = isDrawn
    ? questionsIn(tenant, record.questionBankName)
    : questionsOf(tenant).all.filter(({ questionID }) => chosen.has(String(questionID)));
  const total = numberOf(record.noOfQuestions);
  // Each call makes a new random draw from the same pool. The view hands this on as a function,
  // not as a fixed list, so that it can be drawn again for another launch.
  const draw = () => drawQuestions(pool, total, record.questionsConfig).questions;
  const duration = numberOf(record.duration);
  const attempts = numberOf(record.noOfAttempt);
  // The old limit of attempts is taken out first, because the view below adds one only when it
  // isn't 0; otherwise a limit could never be removed. A new assessment starts with an empty list
  // of learners. Without any list, isAssigned would give an assessment that isn't on offer to
  // everybody.
  const { attempts: _, ...kept } = before ?? { learners: [] };
  // What the record doesn't cover, such as the learners, survives from before; fields set after it
  // win.
  return {
    ...kept,
    id: numberOf(record.assessID),
    topicId: numberOf(record.topicID),
    name: record.name,
    description: record.description,
    questions: pool.filter(canBeAsked).map(learnerQuestion),
    ...(isDrawn && { drawn: () => draw().map(learnerQuestion), count: draw().length }),
    ...(attempts && { attempts }),
    isMandatory: record.isMandatory,
    isOffered: record.isVisibleInCatalogue,
    isHidden: !record.isActive || !record.isVisible,
    config: {
      duration,
      showClock: duration > 0,
      showPager: true,
      allowBack: record.isPreview,
      passingScore: record.passignScore,
      scoreDisplayType: scoreTypes[numberOf(record.scoreDisplayType) - 1] ?? 'Highest Score',
      assessmentPassFeedBack: record.passFeedback,
      assessmentFailFeedBack: record.failFeedback,
      shuffleQuestions: record.isQuestionRandomize,
      shuffleOptions: record.isOptionsRandomize,
      isShowReport: record.isShowReport,
      displayShowReport: decodeURI(record.report),
    },
  };
}

/** The questions that the banks have too few of for this assessment. */
export function shortages(
  tenant: Tenant,
  banks: string,
  total: number | string,
  sections: readonly SectionRow[],
): string[] {
  // Makes a trial draw and keeps only its shortages.
  const { missing } = drawQuestions(questionsIn(tenant, banks), numberOf(total), sections);
  // Category ids become names here. Names of levels and the word 'Questions' match no id and pass
  // through as they are.
  const nameOf = (what: number | string) =>
    categoriesOf(tenant).all.find(({ id }) => id === what)?.name ?? what;
  // Three found where five were wanted reads as 'Lashing: 3 of 5'.
  return missing.map(({ found, wanted, what }) => `${nameOf(what)}: ${found} of ${wanted}`);
}

/**
 * Both refusals, for a name in use and for too few questions, come before the first write, so a
 * refused save changes nothing.
 */
function save({ body, tenant }: Call): AssessmentSaved {
  const text = (body as FormData).get('assessmentConfig') as string;
  const sent = JSON.parse(text) as AssessmentConfigRecord;
  const published = publishedAssessments(tenant);
  const known = published.all.find(({ id }) => id === numberOf(sent.assessID));
  // The assessment itself is left out, so it can be saved again under its own name. Case and outer
  // spaces of the new name don't count.
  const isTaken = published.all.some(
    (one) => one !== known && one.name.toLowerCase() === sent.name.trim().toLowerCase(),
  );
  if (isTaken) return { Response: 'ASSESSMENTNAMEALREADYEXISTS', QuestionList: [] };
  // Only a random selection depends on what the banks hold; hand-picked questions skip this check.
  if (sent.questionSelectionStrategy.toLowerCase() === 'random') {
    const { noOfQuestions, questionBankName, questionsConfig } = sent;
    const QuestionList = shortages(tenant, questionBankName, noOfQuestions, questionsConfig);
    if (QuestionList.length) return { Response: 'INSUFFICIENTQUESTIONS', QuestionList };
  }
  // A new assessment gets the next number after the highest one, for example 9103 after 9102.
  const AssessmentID = known?.id ?? Math.max(...published.all.map(({ id }) => id)) + 1;
  // The final id has to be in the record before learnerView reads it, or a new assessment would be
  // published under the id that was sent.
  const record = { ...sent, assessID: AssessmentID };
  const view = learnerView(tenant, record, known);
  recordsOf(tenant).set(AssessmentID, record);
  // A changed assessment is replaced by a new object at its old position; a new one goes to the
  // end.
  published.all = known
    ? published.all.map((one) => (one === known ? view : one))
    : [...published.all, view];
  keepEquivalents(tenant, 'Assessment', AssessmentID, sent.equivalence);
  const Response = known ? 'ASSESSMENTMODIFIED' : 'ASSESSMENTADDED';
  return { Response, AssessmentID, QuestionList: [] };
}

/** The requests of the editor for assessments. */
export const assessmentEditor: Subject = {
  pages,
  administrators: {
    [`GET ${AdminAssessment.getAssessmentDetails}`]: details,
    [`POST ${AdminAssessment.saveAssessment}`]: onPages('edit', pages, save),
    [`GET ${AdminAssessment.getTrainingList}`]: ({ tenant }) =>
      trainingNamesOf(tenant).map(({ id, name }) => ({ trainingID: id, name })),
  },
};
