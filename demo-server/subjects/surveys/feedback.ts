/*
 * Works out which feedback and ratings the caller still owes, hands out the forms and stores the
 * answers. What is asked comes from fixed lists and from the caller's trainings, and is computed
 * anew on each request. What was given is kept per tenant in feedbackOf, and an item is pending as
 * long as no record there matches it. A stored answer thus takes its item off the list without any
 * flag being set.
 */
import { batchesFor, isFeedbackOpen } from '#demo-server/subjects/classroom/batches';
import { perTenant } from '#demo-server/memory';
import { ratingRows, starsOf } from '#demo-server/subjects/courses/ratings';
import { askedFeedback, askedRatings } from '#demo-server/subjects/surveys/asked-feedback';
import { answeredForm } from '#demo-server/subjects/surveys/forms';
import { type Call, Refusal, type Subject } from '#demo-server/world';
import type {
  FeedbackAnswerRecord,
  FeedbackFormRecord,
  PendingFeedbackItem,
  PendingRatingItem,
} from '#protocol/surveys/feedback';
import { feedbackModuleKeys } from '#protocol/surveys/paths';

interface GivenFeedback extends FeedbackAnswerRecord {
  readonly userID: number;
}

/** All feedback that was given, newest last. */
export const feedbackOf = perTenant((): GivenFeedback[] => []);

type Asked = Pick<Call, 'account' | 'tenant'>;

/** All feedback that the caller is asked for, also if he has given it. */
export function askedOf(call: Asked): PendingFeedbackItem[] {
  // The field "of" says who is asked. It serves the filter only and is taken off before the item
  // leaves.
  const others = askedFeedback
    .filter((item) => item.of === call.account?.person.UserCode)
    .map(({ of: _, ...item }) => item);
  return [...others, ...afterTrainings(call)];
}

/**
 * An item counts as given only if the user, module, form and reportee all match. A missing
 * reportee code equals an empty one here, so records with and without the field compare alike.
 */
export function isGiven({ account, tenant }: Asked, item: PendingFeedbackItem): boolean {
  return feedbackOf(tenant).some(
    ({ feedBackID, managerFeedBackID, moduleID, moduleType, reporteeCode = '', userID }) =>
      userID === account?.person.id &&
      moduleType === item.moduleType &&
      moduleID === item.moduleID &&
      feedBackID === item.feedbackID &&
      managerFeedBackID === item.managerFeedBackID &&
      reporteeCode === (item.reporteeUserCode ?? ''),
  );
}

/** Whether the caller has given feedback on a course, on its own page or as a step of a path. */
export function hasFeedback({ account, tenant }: Asked, courseID: number): boolean {
  // Trainings are left out because their moduleID is the id of a training, which may be the same
  // number as that of a course.
  return feedbackOf(tenant).some(
    ({ moduleID, moduleType, userID }) =>
      userID === account?.person.id && moduleID === courseID && moduleType !== 'TRAINING',
  );
}

const pendingFeedback = (call: Asked) => askedOf(call).filter((item) => !isGiven(call, item));

/**
 * Only trainings with a form whose feedback is open now yield an item. The managerFeedBackID of 0
 * marks it as the learner's own feedback, and isGiven compares it too.
 */
function afterTrainings(call: Asked): PendingFeedbackItem[] {
  return batchesFor(call, 'USER')
    .filter((batch) => batch.formID && isFeedbackOpen(batch, call.account?.person.id ?? 0))
    .map(({ formID, id, name }) => ({
      moduleType: 'TRAINING',
      FeedbackType: 'USER',
      isMandatory: 0,
      moduleName: name,
      moduleID: id,
      feedbackID: formID,
      managerFeedBackID: 0,
    }));
}

function pendingRatings({ account, tenant }: Call): PendingRatingItem[] {
  return askedRatings.flatMap(({ id, isMandatory, name, of }) => {
    // The map leads from a person's id to his stars. A course that nobody has rated has no map
    // yet, hence the empty one.
    const stars = starsOf(tenant).get(`ELEARN ${id}`) ?? new Map<number, number>();
    if (of !== account?.person.UserCode || stars.has(account.person.id)) return [];
    const rows = ratingRows([...stars.values()]).filter(({ Rating }) => Rating);
    const names = ['Excellent', 'Good', 'Fair', 'Poor', 'Bad'];
    // The names go by position among the rows that are left after the filter, so the order of
    // ratingRows decides which count is called 'Excellent'.
    const counts = Object.fromEntries(rows.map(({ Counts }, i) => [names[i] ?? i, Counts]));
    return {
      moduleType: 'ELEARN',
      moduleID: id,
      moduleName: name,
      isMandatory,
      avgRating: rows[0]?.AVGRating ?? 0,
      AveRating: [counts],
    };
  });
}

function formOf({ query, tenant }: Call): FeedbackFormRecord[] {
  // A missing FeedbackID becomes 0. The reply is a list with one form, or an empty one if the form
  // has no questions.
  const form = answeredForm(tenant, Number(query.get('FeedbackID')));
  return form ? [form] : [];
}

/**
 * Stores feedback. Managers may give it only on their team, and mandatory questions need an answer.
 */
function submit(call: Call): string {
  const { account, tenant } = call;
  const record = call.body as FeedbackAnswerRecord;
  const { answerText, managerFeedBackID, ratingValue } = record;
  const questions = answeredForm(tenant, record.feedBackID)?.FeedbackForm;
  // Feedback that names a manager's form or a reportee must match an item that is still pending
  // for the caller, in both fields.
  const isAsked =
    (!managerFeedBackID && !record.reporteeCode) ||
    pendingFeedback(call).some(
      (item) =>
        item.managerFeedBackID === managerFeedBackID &&
        item.reporteeUserCode === record.reporteeCode,
    );
  if (!account || !questions || !isAsked) throw new Refusal();
  // Both texts are lists of "id#value#|". For example, "11#3#|" and "14#None#|" join to
  // "11#3#|14#None#|", which gives 11 → "3" and 14 → "None". They are joined without a separator,
  // so the first has to end with its own "#|".
  const answered = new Map(
    `${ratingValue}${answerText}`
      .split('#|')
      .map((answer) => answer.split('#') as [id: string, value: string]),
  );
  // Each question must occur in the answer, an optional one at least with an empty value.
  // Mandatory questions and ratings also need something other than nothing or "0".
  const isMissing = questions.some(({ IsMandatory, QuestionType, Ref_CQM_ID }) => {
    const value = answered.get(String(Ref_CQM_ID));
    const isNeeded = IsMandatory || QuestionType === 'Objective';
    return value === undefined || (isNeeded && ['', '0'].includes(value));
  });
  if (isMissing) throw new Refusal(400);
  // The userID comes last, so that the account decides whose feedback it is, whatever the body
  // holds.
  feedbackOf(tenant).push({ ...record, userID: account.person.id });
  return 'SUCCESS';
}

export const feedback: Subject = {
  users: {
    [`GET ${feedbackModuleKeys.remainingFeedback}`]: pendingFeedback,
    [`GET ${feedbackModuleKeys.remainingRatings}`]: pendingRatings,
    [`GET ${feedbackModuleKeys.feedbackFormGet}`]: formOf,
    [`POST ${feedbackModuleKeys.feedbackFormPost}`]: submit,
  },
};
