import { perWorld } from '#demo-server/memory';
import { categoryAt } from '#demo-server/subjects/assessments/category-store';
import {
  complexities,
  type KeptQuestion,
  questionBanks,
  questionRows,
  questionsOf,
} from '#demo-server/subjects/assessments/question-store';
import { questionSheet, templateSheet } from '#demo-server/subjects/assessments/question-sheets';
import { wrapPath } from '#demo-server/subjects/files/uploads';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { type Call, Refusal, type Subject } from '#demo-server/world';
import { workbook, workbookType } from '#demo-server/workbook';
import { AdminAssessment } from '#protocol/assessments/paths';
import {
  type BankOption,
  banksIn,
  type QuestionUpload,
  questionsField,
  questionTypes,
  type SentQuestion,
  type StoredQuestion,
} from '#protocol/assessments/question-banks';
import { decoded } from '#protocol/decoded';
import { numberOf } from '#protocol/number-of';

const pages = [
  page('assess/questionlist', 'Assessments', 'Questions'),
  
];
const folder = '/Download/Questions/';

/** Sheets that wait to be fetched, by their paths. */
const sheetsOf = perWorld(() => new Map<string, Uint8Array>());

/** Without names it tells the questions of all banks. */
function list({ query, tenant }: Call) {
  const names = questionBanks(tenant).map(({ QuestionBank }) => QuestionBank);
  const asked = query.get('QuestionBankName') ?? '';
  return questionRows(tenant, asked ? banksIn(asked, names) : names);
}

function details({ query, tenant }: Call): StoredQuestion[] {
  const known = questionsOf(tenant).get(Number(query.get('QuestionID')));
  if (!known) return [];
  const { categoryID, ...question } = known;
  return [{ ...question, domainID: tenant.domainID, category: [{ categoryID }] }];
}

/** Types whose options have places instead of being right or wrong. */
const { normal: _, ...placed } = questionTypes;

const single = (text = '') => text.replaceAll("''", "'");

/** A question of the editor, whose texts come encoded. Those of right options come plain. */
function readWritten(sent: SentQuestion): Partial<KeptQuestion> {
  const texts = [
    'questionImage',
    'questionInstruction',
    'correctAnsweredFeedback',
    'inCorrectAnsweredFeedback',
    'complexity',
    'questionTags',
  ] as const;
  return {
    ...Object.fromEntries(texts.map((name) => [name, decoded(sent[name] ?? '')])),
    question: single(decoded(sent.question ?? '')),
    mtcType: sent.mtcType ?? 'Linear',
    attachment: (sent.attachment ?? []).map(({ attachmentImage = '', attachmentName = '' }) => ({
      attachmentName,
      attachmentImage: decoded(attachmentImage),
    })),
    options: (sent.options ?? []).map((option) => ({
      ...option,
      option: decoded(option.option ?? ''),
      optionImage: decoded(option.optionImage ?? ''),
    })),
  };
}

/** A question of a sheet, which has no columns for pictures, matches and attachments. */
function readSheetRow(sent: SentQuestion, known: KeptQuestion | undefined): Partial<KeptQuestion> {
  const { complexity = '', questionInstruction = '', questionTags = '' } = sent;
  const isChosen = !Object.values<string | undefined>(placed).includes(sent.questionType);
  const options = (sent.options ?? []).map(
    ({ option = '', optionsFeedback = '', rightanswer = false }, i): BankOption => ({
      matchTheOption: [],
      optionImage: '',
      ...known?.options?.[i],
      option: single(option),
      optionFeedback: optionsFeedback,
      rightanswer: isChosen && rightanswer,
    }),
  );
  return {
    complexity,
    questionInstruction,
    questionTags,
    question: single(sent.question),
    correctAnsweredFeedback: sent.correctAnsweredFeedback ?? '',
    inCorrectAnsweredFeedback: sent.inCorrectAnsweredFeedback ?? '',
    options: options.filter(({ option, optionImage }) => [option, optionImage].some(Boolean)),
  };
}

/** All questions of the upload, or none. */
function take({ body, tenant }: Call): string {
  const sent = (body as FormData).get(questionsField) as string;
  const { questions } = JSON.parse(sent) as QuestionUpload;
  const all = questionsOf(tenant);
  const isProper = questions.every(
    (one) => one.questionBankName && one.question && Number.isFinite(Number(one.questionMarks)),
  );
  if (!questions.length || !isProper) throw new Refusal(400);
  let last = Math.max(0, ...all.keys());
  let isNew = false;
  for (const question of questions) {
    const known = all.get(numberOf(question.questionID));
    const isWritten = question.options?.some(({ isLeftOption }) => isLeftOption);
    const path = question.category.map(({ categoryName }) => categoryName);
    isNew ||= !known;
    const questionID = known?.questionID ?? ++last;
    all.set(questionID, {
      ...known,
      ...(isWritten ? readWritten(question) : readSheetRow(question, known)),
      questionID,
      questionBankName: question.questionBankName ?? '',
      questionType: question.questionType ?? '',
      answerType: question.answerType ?? '',
      questionMarks: question.questionMarks ?? '',
      randomizeOptions: /^(yes|true)$/i.test(String(question.randomizeOptions)),
      categoryID: categoryAt(tenant, path),
    });
  }
  return isNew ? 'QUESTIONADDED' : 'QUESTIONMODIFIED';
}

/** Makes a sheet and tells its path; asked with that path, it removes the sheet. */
function sheet(rowsOf: (call: Call) => readonly (readonly string[])[]) {
  return (call: Call): string => {
    const { query, tenant, world } = call;
    const sheets = sheetsOf(world);
    const file = query.get('FileUrl') ?? '';
    if (file !== 'GET') {
      const path = [...sheets.keys()].find((one) => wrapPath(tenant, one.slice(1)) === file);
      return path && sheets.delete(path) ? 'SUCCESS' : '';
    }
    const path = `${folder}${crypto.randomUUID()}/Questions.xlsx`;
    sheets.set(path, workbook('Questions', rowsOf(call)));
    return wrapPath(tenant, path.slice(1));
  };
}

/** Questions, their banks, and the sheets that bring them in by the hundred. */
export const questions: Subject = {
  pages,
  administrators: {
    [`GET ${AdminAssessment.getQuestionBankName}`]: ({ tenant }) => questionBanks(tenant),
    [`GET ${AdminAssessment.getQuestions}`]: list,
    [`GET ${AdminAssessment.getQuestionDetail}`]: details,
    [`POST ${AdminAssessment.complexityListDetails}`]: () => complexities,
    [`GET ${AdminAssessment.downloadQuestionImportExcel}`]: onPages(
      'view',
      pages,
      sheet(templateSheet),
    ),
    [`GET ${AdminAssessment.downloadQuestionModifyExcel}`]: onPages(
      'view',
      pages,
      sheet(questionSheet),
    ),
  },
  applications: { [`POST ${AdminAssessment.uploadQuestionBank}`]: take },
  beside: {
    [`GET ${folder}`]: ({ url, world }) => {
      const bytes = sheetsOf(world).get(url.pathname);
      return bytes && { type: workbookType, bytes };
    },
  },
};
