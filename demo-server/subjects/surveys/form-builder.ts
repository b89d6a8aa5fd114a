/*
 * Lets administrators read and change the feedback forms, their categories and their questions.
 * Reading turns the tenant's lists into the rows and options that the pages expect. Writing
 * changes those same lists, from which forms.ts also builds the form for learners, so a change
 * shows in the next form that is fetched. Each write is wrapped twice: onPages ties it to a right
 * on the page, and own ties the record to the caller.
 */
import { store } from '#demo-server/subjects/classroom/masters';
import {
  type DemoQuestion,
  formTypes,
  questionTypes,
  ratingShapes,
  reportTypes,
  surveyFormsOf,
} from '#demo-server/subjects/surveys/forms';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import { type Call, Refusal, type Replies, type Subject, type Tenant } from '#demo-server/world';
import { numberOf } from '#protocol/number-of';
import {
  type FeedbackSurveyModel,
  type FeedbackSurveyOption,
  feedbackSurveyForm as paths,
  type QuestionCategoryRow,
  type QuestionOptionRow,
  type SurveyFormRow,
  type SurveyQuestionRow,
} from '#protocol/surveys/form-builder';

const pages = [page('feedbacksurvey', 'Surveys', 'Feedback forms')];

/**
 * Empties and refills the same array. The tenant's memory and other code hold on to that array, so
 * a filtered copy would leave their list as it was.
 */
function drop<Row>(rows: Row[], isGone: (row: Row) => boolean): void {
  rows.splice(0, rows.length, ...rows.filter((row) => !isGone(row)));
}

/**
 * Names that differ only in case or in outer spaces count as the same, such as "After the path"
 * and " after the PATH".
 */
const isSame = (one: string, other: string) =>
  one.trim().toLowerCase() === other.trim().toLowerCase();
/**
 * The page sends a choice as a list of options, of which only the first counts.
 */
const idOf = ([option]: readonly FeedbackSurveyOption[]) => numberOf(option?.ID);
/**
 * All writes share one record type, of which each handler reads just the fields that it needs.
 */
const recordOf = ({ body }: Call) => body as FeedbackSurveyModel;

function saveForm(call: Call) {
  const { Description, DetailID: id, Name, SelectedFormType } = recordOf(call);
  const { forms } = surveyFormsOf(call.tenant);
  const typeID = idOf(SelectedFormType);
  if (!Name.trim() || !typeID) throw new Refusal(400);
  // The form's own id is left out, so that it can be saved again under its old name. A taken name
  // is answered with a message, whereas a missing name or type is refused with 400.
  if (forms.some((one) => one.id !== id && isSame(one.name, Name)))
    return { message: 'Form name already exists' };
  store(forms, { id, name: Name.trim(), description: Description, typeID });
  return { message: `Form ${id ? 'changed' : 'added'} successfully` };
}

/** Deletes a form with its categories and questions. */
function deleteForm(call: Call) {
  const { forms, categories } = surveyFormsOf(call.tenant);
  const { DetailID } = recordOf(call);
  drop(forms, ({ id }) => id === DetailID);
  // The loop runs over a copy because dropCategory shortens the list meanwhile. Without it,
  // removing the first of two neighbours would move the second into its place, and the loop would
  // step over it.
  for (const { formID, id } of [...categories]) if (formID === DetailID) dropCategory(call, id);
  return { message: 'Form deleted successfully' };
}

/**
 * The questions go with their category. They know their form only through it, so they would
 * otherwise stay behind with a DetailID of 0 in questionRows.
 */
function dropCategory({ tenant }: Call, gone: number): void {
  const { categories, questions } = surveyFormsOf(tenant);
  drop(categories, ({ id }) => id === gone);
  drop(questions, ({ categoryID }) => categoryID === gone);
}

function saveCategory(call: Call) {
  const record = recordOf(call);
  const { QuestionCategoryDescription: description, TopicID: id } = record;
  // Saving and deleting share this request. Deleting needs the TopicID only, so it is settled
  // before the name and the form are checked.
  if (record.Deleted) {
    dropCategory(call, id);
    return { message: 'Question category deleted successfully' };
  }
  const { categories } = surveyFormsOf(call.tenant);
  const name = record.QuestionCategoryName.trim();
  const formID = idOf(record.SelectedFormNameForQC);
  if (!name || !formID) throw new Refusal(400);
  // A name has to be unique within its form only; two forms may both have a category "The place".
  const isTaken = categories.some(
    (one) => one.id !== id && one.formID === formID && isSame(one.name, name),
  );
  if (isTaken) return { message: 'Question category already exists' };
  store(categories, { id, formID, name, description });
  return { message: `Question category ${id ? 'changed' : 'added'} successfully` };
}

function saveQuestion(call: Call) {
  const record = recordOf(call);
  const { categories, questions } = surveyFormsOf(call.tenant);
  const categoryID = idOf(record.SelectedQuestionCategory);
  // A question stores its category but not its form. The form that was chosen on the page is
  // therefore checked here against the category's, or else the question would turn up in another
  // form than the one chosen.
  const isPlaced = categories.some(
    ({ formID, id }) => id === categoryID && formID === idOf(record.SelectedFormName),
  );
  if (!record.QuestionName || !isPlaced) throw new Refusal(400);
  // This is the whole question, built from the record alone, with options and columns read
  // separately. Each of the two lists numbers its new rows on its own.
  const question: DemoQuestion = {
    id: record.QuestionID,
    categoryID,
    typeID: idOf(record.SelectedQuestionType),
    html: record.QuestionName,
    isNeeded: record.Compulsory,
    options: readRows(record.QuestionOptionText),
    columns: readRows(record.ColumnText),
    otherComments: record.OtherComments ?? '',
    shapeID: idOf(record.SelectedRatingShape),
    color: record.Color,
    reportTypeIDs: record.SelectedReportType.map(({ ID }) => ID),
  };
  store(questions, question);
  return { message: `Question ${record.QuestionID ? 'changed' : 'added'} successfully` };
}

/** Reads the options of a question. New ones get ids. */
function readRows(text: string): QuestionOptionRow[] {
  const rows = JSON.parse(text || '[]') as QuestionOptionRow[];
  // New rows continue after the highest id in the text: the ids 3, 0, 0 become 3, 4, 5. Rows that
  // have an id keep it, and in a list of new rows only the first gets 1.
  let last = Math.max(0, ...rows.map(({ ID }) => ID));
  return rows.map((row) => ({ ...row, ID: row.ID || ++last }));
}

function deleteQuestion(call: Call) {
  const { QuestionID } = recordOf(call);
  drop(surveyFormsOf(call.tenant).questions, ({ id }) => id === QuestionID);
  return { message: 'Question deleted successfully' };
}

/**
 * Brings forms and categories into the shape of the page's select boxes.
 */
const options = (rows: readonly { readonly id: number; readonly name: string }[]) =>
  rows.map(({ id, name }): FeedbackSurveyOption => ({ ID: id, Name: name }));

/**
 * A typeID that isn't among formTypes gives an empty type name rather than an error.
 */
function formRows(tenant: Tenant): SurveyFormRow[] {
  return surveyFormsOf(tenant).forms.map(({ id, name, description, typeID }) => ({
    DetailID: id,
    FormName: name,
    FormDescription: description,
    FormType: typeID,
    Feedback_TypeName: formTypes.find(({ ID }) => ID === typeID)?.Name ?? '',
  }));
}

function categoryRows(tenant: Tenant): QuestionCategoryRow[] {
  return surveyFormsOf(tenant).categories.map(({ id, name, description, formID }) => ({
    QuestionCategoryID: id,
    QuestionCategoryName: name,
    QuestionCategoryDesciption: description,
    RefDetaildID: formID,
  }));
}

/**
 * The form's id is looked up through the category: question 14 is in category 2, which belongs to
 * form 1, so its DetailID is 1. Report types are joined to a text, [1, 3] to "1, 3". ColumnID and
 * QuestionOptionID hold the first row's id, or 0 without rows.
 */
function questionRows(tenant: Tenant): SurveyQuestionRow[] {
  const { categories, questions } = surveyFormsOf(tenant);
  return questions.map((question) => ({
    QuestionID: question.id,
    QuestionName: question.html,
    QuestionTypeID: question.typeID,
    DetailID: categories.find(({ id }) => id === question.categoryID)?.formID ?? 0,
    QuestionCategoryID: question.categoryID,
    RatingShapeID: question.shapeID,
    QReportType: question.reportTypeIDs.join(', '),
    QuestionOptionRowData: question.options,
    QuestionOptionColumnData: question.columns,
    OtherComments: question.otherComments,
    ColumnID: question.columns[0]?.ID ?? 0,
    Color: question.color,
    QuestionOptionID: question.options[0]?.ID ?? 0,
    QCompulsory: question.isNeeded ? 'Yes' : 'No',
  }));
}

/**
 * The replies are kept by path, without a method or a right; formBuilder adds both for all of them
 * at once. A new entry here thus needs the right to view without further work.
 */
const reading: Replies = {
  [paths.formTypes]: () => ({ Option: formTypes }),
  [paths.formNames]: ({ tenant }) => ({ Option: options(surveyFormsOf(tenant).forms) }),
  [paths.formRows]: ({ tenant }) => ({ Table: formRows(tenant) }),
  [paths.categories]: ({ query, tenant }) => {
    // A request without a DetailID asks for form 0, and gets no categories unless one has that
    // formID.
    const formID = Number(query.get('DetailID'));
    const { categories } = surveyFormsOf(tenant);
    return { Option: options(categories.filter((one) => one.formID === formID)) };
  },
  [paths.categoryRows]: ({ tenant }) => ({ Table: categoryRows(tenant) }),
  [paths.questionRows]: ({ tenant }) => ({ FeedbackSurveyFormModel: questionRows(tenant) }),
  [paths.questionTypes]: () => ({ Option: questionTypes }),
  [paths.ratingShapes]: () => ({ Option: ratingShapes }),
  [paths.reportTypes]: () => ({ Option: reportTypes }),
};

/** Refuses records that name another user than the one who has signed the request. */
const own = (reply: (call: Call) => unknown) => (call: Call) => {
  // The body states its own UserID, which must be the id of the account that makes the call.
  if (recordOf(call).UserID !== call.account?.person.id) throw new Refusal();
  return reply(call);
};

/**
 * Changing needs the right to edit, and the two requests that only delete need the right to
 * delete. The check of the UserID sits inside, as part of the reply that onPages guards.
 */
export const formBuilder: Subject = {
  pages,
  administrators: {
    ...Object.fromEntries(
      Object.entries(reading).map(([path, reply]) => [
        `GET ${path}`,
        onPages('view', pages, reply),
      ]),
    ),
    [`POST ${paths.saveForm}`]: onPages('edit', pages, own(saveForm)),
    [`POST ${paths.deleteForm}`]: onPages('delete', pages, own(deleteForm)),
    [`POST ${paths.saveCategory}`]: onPages('edit', pages, own(saveCategory)),
    [`POST ${paths.saveQuestion}`]: onPages('edit', pages, own(saveQuestion)),
    [`POST ${paths.deleteQuestion}`]: onPages('delete', pages, own(deleteQuestion)),
  },
};
