/*
 * Shows single questions, saves uploaded ones, and makes spreadsheets for download. An upload from
 * the editor or from a spreadsheet goes to take, which checks it, reads each question in the way
 * that fits its source, and replaces the tenant's list at the end. A download takes several
 * requests: the first makes the file and returns its path, the next fetches the bytes below the
 * folder, and one more with that path removes the file. Between these requests the files wait in
 * sheetsOf.
 */
import { perWorld } from '#demo-server/memory';
import { categoryAt } from '#demo-server/subjects/assessments/category-store';
import { questionsOf } from '#demo-server/subjects/assessments/question-store';
import {
  questionSheet,
  samples,
  templateSheet,
} from '#demo-server/subjects/assessments/question-sheets';
import { wrapPath } from '#demo-server/subjects/files/uploads';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { type Call, Refusal, type Subject } from '#demo-server/world';
import { workbook, workbookType } from '#demo-server/workbook';
import { AdminAssessment } from '#protocol/assessments/paths';
import {
  type QuestionUpload,
  questionsField,
  questionTypes,
  type SentQuestion,
  type StoredOption,
  type StoredQuestion,
} from '#protocol/assessments/stored-questions';
import { decoded } from '#protocol/decoded';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';

const pages = [
  page('assess/questionlist', 'Assessments', 'Questions'),
  page('assess/importquestions', 'Assessments', 'Import questions'),
];
/**
 * This is both the start of each made path and the route that serves it, so the two can't drift
 * apart. The slash at the end matters, as the route cuts off exactly this length to get a sample's
 * name.
 */
const folder = '/Download/Questions/';

/** Spreadsheets that wait for their download, by path. */
const sheetsOf = perWorld(() => new Map<string, Uint8Array>());

function details({ query, tenant }: Call): StoredQuestion[] {
  // Ids are compared as text. Without the parameter this is null, which equals no text, so the
  // answer is an empty list.
  const asked = query.get('QuestionID');
  return questionsOf(tenant).all.filter(({ questionID }) => String(questionID) === asked);
}

/** Types of questions whose options have places instead of being right or wrong. */
const { match, sequence, group } = questionTypes;
/**
 * The wider element type lets includes take the type of a sent question, which may be undefined.
 */
const placed: readonly (string | undefined)[] = [match, sequence, group];

/**
 * Turns doubled apostrophes into single ones: "What''s" becomes "What's".
 */
const single = (text = '') => text.replaceAll("''", "'");

/** The fields that questions from the editor and from a spreadsheet write differently. */
type Texts = Partial<StoredQuestion> & Pick<StoredQuestion, 'options' | 'question'>;

/** Reads a question from the editor. Its texts come encoded, but for those of right options. */
function readWritten(sent: SentQuestion): Texts {
  // Each of these is written even if the editor left it out, as if it had been sent empty, so the
  // stored text doesn't survive in take.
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
    attachment: (sent.attachment ?? []).map(({ attachmentImage, attachmentName }) => ({
      attachmentName,
      attachmentImage: decoded(attachmentImage),
    })),
    options: sent.options.map((option) => ({
      ...option,
      option: decoded(option.option ?? ''),
      optionImage: decoded(option.optionImage ?? ''),
    })),
  };
}

/**
 * Reads a question from a spreadsheet, which has no columns for pictures, matches and attachments.
 */
function readSheetRow(sent: SentQuestion, known: StoredQuestion | undefined): Texts {
  const { complexity = '', questionInstruction = '', questionTags = '' } = sent;
  // For types with placed options, the right answer that the sheet names means nothing, so all
  // their options are stored as not right.
  const isChosen = !placed.includes(sent.questionType);
  // Options are paired with the stored ones by place. What the sheet can't carry, such as a
  // picture or matches, comes from the stored option, and the defaults before it serve new ones. A
  // text moved from column 2 to column 1 therefore takes over the picture of the former first
  // option.
  const options = sent.options.map(
    ({ option, optionsFeedback = '', rightanswer = false }, i): StoredOption => ({
      matchTheOption: [],
      optionImage: '',
      ...known?.options[i],
      option: single(option ?? ''),
      optionFeedback: optionsFeedback,
      rightanswer: isChosen && rightanswer,
    }),
  );
  // Fields that are missing here, such as the attachment, keep their stored values in take. Empty
  // options go only now, after the pairing by place: three columns with two filled give two
  // options, but an empty text with a stored picture stays.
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

/** Saves all questions of an upload, or none. */
function take({ body, tenant }: Call): string {
  const sent = (body as FormData).get(questionsField) as string;
  const { questions } = JSON.parse(sent) as QuestionUpload;
  // Empty marks pass, since Number('') is 0, while "two" gives NaN and is refused.
  const isProper = questions.every(
    (one) => one.questionBankName && one.question && Number.isFinite(Number(one.questionMarks)),
  );
  // The check for length is needed because every is true for an empty list. Refusing here, before
  // anything is written, lets one bad question stop the whole upload.
  if (!questions.length || !isProper) throw new Refusal(400);
  const kept = questionsOf(tenant);
  // The loop works on this copy, and the stored list is replaced only after it, so an error
  // halfway leaves the questions as they were.
  const all = new Map(kept.all.map((one) => [Number(one.questionID), one]));
  const before = all.size;
  // New questions count on from the highest id: after 35300 comes 35301. The 0 serves a tenant
  // without questions.
  let last = Math.max(0, ...all.keys());
  for (const question of questions) {
    const known = all.get(numberOf(question.questionID));
    // Only the editor marks left options, so a single mark tells where the question comes from.
    const isWritten = question.options.some(({ isLeftOption }) => isLeftOption);
    const path = question.category.map(({ categoryName }) => categoryName);
    const questionID = known?.questionID ?? ++last;
    // Later entries win: stored fields first, then those that were read, then those that both
    // sources share. Setting a known id keeps its place in the map, and new ones go to the end,
    // which keeps the order of the banks.
    all.set(Number(questionID), {
      ...known,
      ...(isWritten ? readWritten(question) : readSheetRow(question, known)),
      questionID,
      domainID: tenant.domainID,
      questionBankName: question.questionBankName ?? '',
      questionType: question.questionType ?? '',
      answerType: question.answerType ?? '',
      questionMarks: question.questionMarks ?? '',
      randomizeOptions: isOn(question.randomizeOptions),
      category: [{ categoryID: categoryAt(tenant, path) }],
    });
  }
  kept.all = [...all.values()];
  // A mixed upload counts as added, since one new question is enough to make the map grow.
  return all.size > before ? 'QUESTIONADDED' : 'QUESTIONMODIFIED';
}

/** Makes a spreadsheet and returns its path. Called with that path, it removes the file. */
function sheet(rowsOf: (call: Call) => readonly (readonly string[])[]) {
  return (call: Call): string => {
    const { query, tenant, world } = call;
    const sheets = sheetsOf(world);
    const file = query.get('FileUrl') ?? '';
    // Only "GET" asks for a new file; any other value is taken as the path of a file to remove.
    // Callers know the wrapped path, while the map has the bare one, so each key is wrapped for
    // the comparison. A second removal finds nothing and returns "".
    if (file !== 'GET') {
      const path = [...sheets.keys()].find((one) => wrapPath(tenant, one.slice(1)) === file);
      return path && sheets.delete(path) ? 'SUCCESS' : '';
    }
    // The random part keeps downloads apart that are made at the same time.
    const path = `${folder}${crypto.randomUUID()}/Questions.xlsx`;
    sheets.set(path, workbook('Questions', rowsOf(call)));
    return wrapPath(tenant, path.slice(1));
  };
}

/** Questions, their banks, and their import from spreadsheets. */
export const questions: Subject = {
  pages,
  administrators: {
    [`GET ${AdminAssessment.getQuestionDetail}`]: details,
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
    // Samples are built anew for each request and come before the waiting files. Fetching doesn't
    // remove a file, and an unknown path gives undefined.
    [`GET ${folder}`]: ({ url, world }) => {
      const name = url.pathname.slice(folder.length);
      const sample = samples[name];
      const bytes = sample ? workbook('Questions', sample) : sheetsOf(world).get(url.pathname);
      return bytes && { type: workbookType, bytes };
    },
  },
};
