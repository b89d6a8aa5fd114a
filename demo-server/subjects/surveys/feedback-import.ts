/*
 * Lets administrators collect feedback with spreadsheets. They choose a type and a module,
 * download a workbook with a row for each person still to be answered for, and send the filled
 * rows back to be checked and stored. Download and upload both use waitingFor for the rows and
 * sheetQuestions for the columns, so the keys that come back fit the current form. Workbooks stay
 * in the world's memory until a request removes them.
 */
import { perWorld } from '#demo-server/memory';
import { plainText } from '#demo-server/page-replies';
import { batchesOf, everybody } from '#demo-server/subjects/classroom/batches';
import { wrapPath } from '#demo-server/subjects/files/uploads';
import { feedbackPeriods } from '#demo-server/subjects/surveys/asked-feedback';
import { askedOf, feedbackOf, isGiven } from '#demo-server/subjects/surveys/feedback';
import { answeredForm, formEntries, questionsOf } from '#demo-server/subjects/surveys/forms';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { workbook, workbookType } from '#demo-server/workbook';
import type { Account, Call, Subject, Tenant } from '#demo-server/world';
import { numberOf } from '#protocol/number-of';
import type { FeedbackQuestion, PendingFeedbackItem } from '#protocol/surveys/feedback';
import type {
  FeedbackImportRecord,
  FeedbackModuleObject,
  RejectedFeedback,
} from '#protocol/surveys/feedback-import';
import { feedbackModuleKeys } from '#protocol/surveys/paths';

const pages = [page('feedbackimport', 'Surveys', 'Import feedback')];

/** Workbooks that wait for their download, by path. */
const workbooksOf = perWorld(() => new Map<string, Uint8Array>());

/** A user who is asked for feedback, and the person whom it is about. */
interface Request {
  readonly account: Account;
  readonly item: PendingFeedbackItem;
  /**
   * The code in the sheet's row: the reportee's if the feedback is about somebody, else the user's
   * own.
   */
  readonly code: string;
}

const subjects: Readonly<Record<string, string>> = {
  ELEARN: 'COURSE',
  TRAINING: 'TRAINING',
  LEARNINGPATH: 'LEARNINGPATH',
};

/**
 * Finds the form by its type name and, in capitals, is also the type that requests ask for, so
 * both change together.
 */
const trainerForms = 'Trainer Feedback On Trainee';

/**
 * Makes the text with which a request names its type. A manager's item on a course gives 'MANAGER
 * FEEDBACK ON USER FOR COURSE'. It is compared exactly, so a changed word here makes requests find
 * nothing.
 */
function typeOf({ FeedbackType, moduleType }: PendingFeedbackItem): string {
  if (FeedbackType === 'TRAINER') return trainerForms.toUpperCase();
  const of = FeedbackType === 'MANAGER' ? 'MANAGER FEEDBACK ON USER FOR' : 'USER FEEDBACK ON';
  return `${of} ${subjects[moduleType] ?? ''}`;
}

/** Feedback on each participant, which trainers can give only by a spreadsheet. */
function aboutTrainees(tenant: Tenant, { person }: Account): PendingFeedbackItem[] {
  const people = new Map(everybody(tenant).map((one) => [one.person.id, one.person]));
  const form = formEntries(tenant).find(({ typeName }) => typeName === trainerForms);
  // Takes the batches of this trainer that have a form, and from them the participants who were
  // present at least once. The batch's formID just says that feedback is wanted, while the id of
  // the form comes from the entry found above.
  return batchesOf(tenant)
    .filter(({ formID, trainers }) => formID && trainers.has(person.id))
    .flatMap(({ id, name, participants }) =>
      [...participants]
        .filter(([, { attendance }]) => [...attendance.values()].includes('Present'))
        .map(([userID]) => ({
          moduleType: 'TRAINING',
          FeedbackType: 'TRAINER',
          moduleName: name,
          moduleID: id,
          feedbackID: form?.feedbackID ?? 0,
          managerFeedBackID: 0,
          reporteeUserCode: people.get(userID)?.UserCode ?? '',
        })),
    );
}

/** All requests for this type of feedback, also answered ones. */
function requestsFor(tenant: Tenant, type: string | null): Request[] {
  return everybody(tenant).flatMap((account) =>
    [...askedOf({ account, tenant }), ...aboutTrainees(tenant, account)]
      .filter((item) => typeOf(item) === type)
      .map((item) => ({ account, item, code: item.reporteeUserCode ?? account.person.UserCode })),
  );
}

/**
 * Lists the modules to choose from for a type. Answered requests count too, so a module stays in
 * the list when nobody is left to ask. Period 0 is dropped: a module with 0, 71 and 73 offers 71
 * and 73.
 */
function objects({ query, tenant }: Call): FeedbackModuleObject[] {
  const requests = requestsFor(tenant, query.get('FeedBackType'));
  return [...Map.groupBy(requests, ({ item }) => item.moduleID)].map(([id = 0, found]) => ({
    ObjectID: id,
    ObjectName: found[0]?.item.moduleName ?? '',
    ManagerFeedBack: [...new Set(found.map(({ item }) => numberOf(item.managerFeedBackID)))]
      .filter(Boolean)
      .map((period) => ({ Period: feedbackPeriods[period] ?? '', ManagerFeedBackID: period })),
  }));
}

/** The requests without an answer, each of which gets a row in the sheet. */
function waitingFor(tenant: Tenant, type: string, moduleID: unknown, period: unknown): Request[] {
  // The wanted ids can come as text from a query and are compared as numbers. An empty period
  // becomes 0 and so finds what is asked once.
  const waiting = requestsFor(tenant, type).filter(
    ({ account, item }) =>
      Number(item.moduleID) === Number(moduleID) &&
      Number(item.managerFeedBackID) === Number(period) &&
      !isGiven({ account, tenant }, item),
  );
  // Leaves one request per code, since a row in the sheet is known by its code alone. If several
  // users are asked about the same person, the last request stays.
  return [...new Map(waiting.map((request) => [request.code, request])).values()];
}

interface SheetQuestion {
  /** The column's name, such as "C1_Q2". */
  readonly key: string;
  readonly category: string;
  readonly asked: FeedbackQuestion;
}

/** The form's questions as columns of a sheet. */
function sheetQuestions(tenant: Tenant, formID: number): SheetQuestion[] {
  const questions = answeredForm(tenant, formID)?.FeedbackForm ?? [];
  // Runs parallel to `questions`: both must have the same order, because the index of a question
  // is used to find its category.
  const categories = questionsOf(tenant, formID).map(({ category }) => category.id);
  const codes = [...new Set(categories)];
  return questions.map((asked, i) => {
    const id = categories[i] ?? 0;
    // Counts from the category's first question, so questions of one category must stand together.
    // With the categories 5, 5, 8 the keys are C1_Q1, C1_Q2 and C2_Q1.
    const place = i - categories.indexOf(id) + 1;
    const category = `C${codes.indexOf(id) + 1}`;
    return { key: `${category}_Q${place}`, category, asked };
  });
}

/** Makes a sheet for feedback. `rating` and `words` fill in its answers. */
function sheetFor(
  tenant: Tenant,
  requests: readonly Request[],
  { rating = '', words = '' } = {},
): Uint8Array {
  // The first request decides the form for the whole sheet, so all of them must be about the same
  // one.
  const formID = numberOf(requests[0]?.item.feedbackID);
  const questions = sheetQuestions(tenant, formID);
  const scale = answeredForm(tenant, formID)?.FeedbackRating ?? [];
  const ratings = scale.map((one) => `${one.Ref_FRT_ID} = ${one.FRating_DisplayValue}`).join(', ');
  const legend = questions.map(({ asked, category, key }) => [
    category,
    key.replace(/.*_/, ''),
    plainText(asked.Feedback_Question ?? ''),
    asked.QuestionType === 'Objective' ? ratings : 'Own words',
  ]);
  // A category's name stands above its first column only. At 0 there is no question before, which
  // counts as different, so the first column gets its name.
  const isFirst = (at: number) => questions[at - 1]?.category !== questions[at]?.category;
  const people = new Map(everybody(tenant).map(({ person }) => [person.UserCode, person]));
  // The sheet for the answers has two rows of headings, which split a key such as C1_Q2 into C1
  // above and Q2 below. Without `rating` and `words` the cells for answers are empty.
  return workbook(
    'Legend',
    [['Category', 'Question', 'Text', 'Valid ratings'], ...legend],
    [
      'Feedback',
      [
        ['User Code', 'Name', ...questions.map(({ category }, i) => (isFirst(i) ? category : ''))],
        ['', '', ...questions.map(({ key }) => key.replace(/.*_/, ''))],
        ...requests.map(({ code }) => [
          code,
          people.get(code)?.full_name ?? '',
          ...questions.map(({ asked }) => (asked.QuestionType === 'Objective' ? rating : words)),
        ]),
      ],
    ],
  );
}

/** Makes a workbook, or removes the one in the request. */
function download({ query, tenant, world }: Call): string {
  const workbooks = workbooksOf(world);
  const named = query.get('FileUrl') ?? '';
  // 'Get' asks for a new workbook. Any other value is the path of one to remove, and a path that
  // isn't known removes nothing.
  if (named !== 'Get') {
    // The map has plain paths but the request has a wrapped one, so each key is wrapped before it
    // is compared.
    for (const path of workbooks.keys())
      if (wrapPath(tenant, path) === named) workbooks.delete(path);
    return '';
  }
  const [type = '', moduleID, period] = ['FeedBackType', 'ModuleID', 'ManagerFeedBackID'].map(
    (name) => query.get(name) ?? '',
  );
  const requests = waitingFor(tenant, type, moduleID, period);
  // With nobody left to ask there is no workbook, and the empty path says so.
  if (!requests.length) return '';
  const path = `/Download/Feedback/${crypto.randomUUID()}.xlsx`;
  // Stored under the plain path, because the download route looks it up by the pathname of its
  // URL.
  workbooks.set(path, sheetFor(tenant, requests));
  return wrapPath(tenant, path);
}

function recordsIn({ body }: Call, field: string): readonly FeedbackImportRecord[] {
  // The caller gives the field's name because the two requests spell it differently:
  // 'FeedbackAndRating' to validate and 'FeedBackAndRating' to upload. If it is missing or a file,
  // there are no records.
  const text = body instanceof FormData ? body.get(field) : null;
  if (typeof text !== 'string') return [];
  const { UploadModuleFeedBack } = JSON.parse(text) as {
    readonly UploadModuleFeedBack: readonly FeedbackImportRecord[];
  };
  return UploadModuleFeedBack;
}

/**
 * Reads a sheet's answers, with their questions and requests. All rows must be about the same
 * thing.
 */
function readAnswers(tenant: Tenant, records: readonly FeedbackImportRecord[]) {
  const [first] = records;
  if (!first) return [];
  const { FeedbackType, ManagerFeedBackID, ModuleID } = first;
  // Looks for open requests anew instead of trusting the sheet. Somebody who was answered for
  // after the download has no request here, and the upload is then refused.
  const waiting = waitingFor(tenant, FeedbackType, ModuleID, ManagerFeedBackID);
  const formID = numberOf(waiting[0]?.item.feedbackID);
  // Without a scale this is 0, so no rating can be valid.
  const scale = answeredForm(tenant, formID)?.FeedbackRating?.length ?? 0;
  const questions = new Map(sheetQuestions(tenant, formID).map((one) => [one.key, one.asked]));
  return records.map(({ FeedbackAndRating, UserCode }) => ({
    code: UserCode,
    request: waiting.find(({ code }) => code === UserCode),
    answers: FeedbackAndRating.split('~#').map((pair) => {
      // Splits at the first | only, and the s flag lets the rest span several lines. 'C1_Q2|left |
      // right' gives the key C1_Q2 and the value 'left | right'.
      const [key = '', value = ''] = pair.split(/\|(.*)/s);
      const asked = questions.get(key);
      const isRating = asked?.QuestionType === 'Objective';
      // A rating must be digits from 1 to the length of the scale: with four steps '2' is valid,
      // while '9', 'NA' and an empty value aren't. Words are valid unless a mandatory question has
      // 'NA'. A key that isn't in the form is never valid.
      const isValid = isRating
        ? /^\d+$/.test(value) && Number(value) >= 1 && Number(value) <= scale
        : asked && !(asked.IsMandatory && value === 'NA');
      return { pair, value, asked, isRating, isValid };
    }),
  }));
}

/**
 * Gives back each wrong pair as it was sent, with its user's code, and stores nothing. It looks at
 * answers only; whether a row still has a request is checked by the upload.
 */
function validate(call: Call): RejectedFeedback[] {
  const rows = readAnswers(call.tenant, recordsIn(call, 'FeedbackAndRating'));
  return rows.flatMap(({ answers, code }) =>
    answers
      .filter(({ isValid }) => !isValid)
      .map(({ pair }) => ({ UserCode: code, FeedbackAndRating: pair })),
  );
}

/** Stores the answers in a sheet. The users in it aren't asked any more. */
function upload(call: Call): string {
  const { tenant } = call;
  const rows = readAnswers(tenant, recordsIn(call, 'FeedBackAndRating'));
  // One wrong answer or one row without a request refuses the whole sheet, before anything is
  // stored. An empty sheet would pass `every`, hence the check on the length below.
  const isRight = rows.every(
    ({ answers, request }) => request && answers.every(({ isValid }) => isValid),
  );
  if (!rows.length || !isRight) return 'Feedback not uploaded.';
  for (const { answers, request } of rows) {
    if (!request) continue;
    const { account, item } = request;
    // Joins the answers of one kind into a text of id, value and end mark. Rating 2 for question
    // 11 and 3 for question 12 give '11#2#|12#3#|'. 'NA' is stored as 0.
    const text = (isRating: boolean) =>
      answers
        .filter((answer) => answer.isRating === isRating)
        .map(({ asked, value }) => `${asked?.Ref_CQM_ID}#${value === 'NA' ? '0' : value}#|`)
        .join('');
    // Stored in the name of the user who was asked, with the other person as reportee if there is
    // one.
    feedbackOf(tenant).push({
      userID: account.person.id,
      feedBackID: numberOf(item.feedbackID),
      managerFeedBackID: numberOf(item.managerFeedBackID),
      domainID: tenant.domainID,
      moduleID: numberOf(item.moduleID),
      moduleType: item.moduleType,
      ...(item.reporteeUserCode && { reporteeCode: item.reporteeUserCode }),
      ratingValue: text(true),
      answerText: text(false),
      feedbackComment: '',
    });
  }
  return 'Feedback uploaded successfully.';
}

/**
 * Fills the sheet for the users who are still waiting at the time of the request, so it gets
 * shorter as answers come in. The type's text must be what typeOf makes for a user's feedback on a
 * course.
 */
function filled(tenant: Tenant, answers: { readonly rating: string }) {
  const requests = waitingFor(tenant, 'USER FEEDBACK ON COURSE', 101, 0);
  const bytes = sheetFor(tenant, requests, { ...answers, words: 'Check each strap twice' });
  return { type: workbookType, bytes };
}

export const feedbackImport: Subject = {
  pages,
  administrators: {
    [`GET ${feedbackModuleKeys.getModulesData}`]: onPages('view', pages, objects),
    [`GET ${feedbackModuleKeys.downloadFeedbackExcel}`]: onPages('view', pages, download),
    [`POST ${feedbackModuleKeys.validateFeedbackData}`]: onPages('edit', pages, validate),
    [`POST ${feedbackModuleKeys.uploadFeedbackData}`]: onPages('edit', pages, upload),
  },
  beside: {
    'GET /Download/Feedback/': ({ url, world }) => {
      // After a workbook was removed this is undefined, and so is the reply.
      const bytes = workbooksOf(world).get(url.pathname);
      return bytes && { type: workbookType, bytes };
    },
    // Sheets to try, with answers on the course about loads.
    'GET /Download/Feedback/Filled.xlsx': ({ tenant }) => filled(tenant, { rating: '2' }),
    'GET /Download/Feedback/Mistakes.xlsx': ({ tenant }) => filled(tenant, { rating: '9' }),
  },
};
