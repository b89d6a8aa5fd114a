/*
 * Keeps each tenant's feedback forms and turns them into what learners, reports and other pages
 * need. The data lies in three flat lists: a question names its category, and a category names its
 * form. The lists start out from the plans below and are then changed in place by the form
 * builder. Reading a form goes through questionsOf, which joins the lists, and answeredForm, which
 * adds the rating scale.
 */
import { perTenant } from '#demo-server/memory';
import type { Tenant } from '#demo-server/world';
import type { FeedbackEntry } from '#protocol/reports/filter-lists';
import type { FeedbackFormRecord } from '#protocol/surveys/feedback';
import {
  type QuestionOptionRow,
  questionTypes as kinds,
  sliderShape,
} from '#protocol/surveys/form-builder';

export interface DemoForm {
  readonly id: number;
  readonly name: string;
  readonly description: string;
  /**
   * An ID from formTypes.
   */
  readonly typeID: number;
}

export interface DemoQuestionCategory {
  readonly id: number;
  /**
   * The only link between a form and its questions.
   */
  readonly formID: number;
  readonly name: string;
  readonly description: string;
}

/**
 * Has no form id of its own; moving its category would move the question along.
 */
export interface DemoQuestion {
  readonly id: number;
  readonly categoryID: number;
  readonly typeID: number;
  /**
   * Holds markup, as in question 51, where "&amp;" stands for a plain ampersand.
   */
  readonly html: string;
  readonly isNeeded: boolean;
  readonly options: readonly QuestionOptionRow[];
  /**
   * Filled for the matrix among the first questions. Its columns count from 11, so that their ids
   * differ from those of its options, 1 and 2.
   */
  readonly columns: readonly QuestionOptionRow[];
  readonly otherComments: string;
  /**
   * An ID from ratingShapes; the first questions have 0 where they are no ratings.
   */
  readonly shapeID: number;
  readonly color: string;
  readonly reportTypeIDs: readonly number[];
}

/**
 * The ids follow from the position, starting at 1. Forms and questions store these numbers, so new
 * names belong at the end: one put in the middle would give all later ones another id.
 */
const named = (names: readonly string[]) => names.map((Name, i) => ({ ID: i + 1, Name }));

export const formTypes = named([
  'User Feedback On Course',
  'Manager Feedback On User For Course',
  'User Feedback On LearningPath',
  'Manager Feedback On User For LearningPath',
  'User Feedback On Training',
  'Manager Feedback On User For Training',
  'Trainer Feedback On Trainee',
]);
/**
 * The order has to fit the numbers in use: 'Own words' is fourth, and the plans refer to it by 4.
 */
export const questionTypes = named([
  'One of several',
  'Some of several',
  'Yes or no',
  'Own words',
  'Rating scale',
  'Matrix',
]);
export const ratingShapes = named(['Slider', 'Stars', 'Smileys']);
export const reportTypes = named(['Pie Chart', 'Bar Chart', 'Table']);

/** A question's options in the form in which the form builder saves them. */
export const optionRows = (names: readonly string[], firstID = 1): QuestionOptionRow[] =>
  names.map((Name, i) => ({ ID: firstID + i, Name, minMax: i, IncDec: names.length - 1 }));

/**
 * The last part overrides the defaults that surveyFormsOf sets for the question's type.
 */
type Plan = readonly [id: number, html: string, typeID: number, more?: Partial<DemoQuestion>];

/**
 * The type of questions that are answered in one's own words, and the steps of a rating that names
 * none itself.
 */
const [words, scale] = [4, ['Excellent', 'Good', 'Fair', 'Poor']];
const needed = { isNeeded: true };

/** The first forms, each with its type, and its questions by category. */
const plans: readonly (readonly [
  id: number,
  name: string,
  typeID: number,
  questions?: Readonly<Record<string, readonly Plan[]>>,
])[] = [
  [
    1,
    'Was it worth your time?',
    1,
    {
      'What you learned': [
        [11, 'How clear was it?', kinds.rating],
        [12, 'How much of it do you use at work?', kinds.rating],
      ],
      'In your own words': [
        [13, 'What will you do differently?', words, needed],
        [14, 'What was missing?', words],
      ],
    },
  ],
  [
    2,
    'Did it change anything?',
    1,
    {
      'On the quay': [
        [
          51,
          'How often do you use <b>lashings &amp; straps</b>?',
          kinds.rating,
          { shapeID: sliderShape, options: optionRows(['Never', 'Every day']) },
        ],
        [52, 'Who has noticed?', 1, { options: optionRows(['Nobody', 'My shift', 'My manager']) }],
        [53, 'What helped?', 2, { options: optionRows(['The films', 'The quiz', 'The handout']) }],
        [54, 'Would you take it again?', 3, { options: optionRows(['Yes', 'No']), ...needed }],
      ],
      'In the office': [
        [
          55,
          'When did you need it?',
          kinds.matrix,
          {
            options: optionRows(['Papers', 'Calls']),
            columns: optionRows(['This week', 'This month'], 11),
            otherComments: 'Anything else?',
          },
        ],
      ],
    },
  ],
  [3, 'What does he do better now?', 2],
  [
    4,
    'After the path',
    3,
    {
      'The path': [
        [21, 'Did the steps follow one another well?', kinds.rating],
        [22, 'Which step would you leave out?', words],
      ],
    },
  ],
  [
    5,
    'After the training',
    5,
    {
      'The trainer': [[31, 'How well did the trainer know the quay?', kinds.rating]],
      'The place': [
        [32, 'How was the room?', kinds.rating],
        [33, 'Anything else?', words],
      ],
    },
  ],
  [
    6,
    'Six weeks later',
    6,
    {
      'At work': [
        [41, 'How safely has your colleague worked since then?', kinds.rating],
        [42, 'What have you seen?', words],
      ],
    },
  ],
  [
    7,
    'How they did',
    7,
    { 'On the day': [[61, 'How ready is your trainee for the quay?', kinds.rating]] },
  ],
];

/** The feedback forms, which administrators write and all others fill in. */
export const surveyFormsOf = perTenant(() => {
  // A form without questions, such as form 3, gets no categories, and answeredForm then returns
  // nothing for it. The list of questions travels with its category until both have their ids.
  const categories = plans.flatMap(([formID, , , questions = {}]) =>
    Object.entries(questions).map(([name, list]) => ({ formID, name, description: '', list })),
  );
  // Categories are numbered across all forms. Both lists below come from the same array, so i + 1
  // means the same category in each: 'On the quay' is the third, and questions 51 to 54 get the
  // categoryID 3.
  return {
    forms: plans.map(([id, name, typeID]): DemoForm => ({ id, name, typeID, description: '' })),
    categories: categories.map(({ list: _, ...category }, i): DemoQuestionCategory => ({
      id: i + 1,
      ...category,
    })),
    questions: categories.flatMap(({ list }, i) =>
      list.map(([id, html, typeID, more]): DemoQuestion => {
        // A rating is mandatory and gets four steps as stars, unless its plan says otherwise. As
        // the plan's extras are spread last, question 51 becomes a slider with two options but
        // stays mandatory.
        const isRating = typeID === kinds.rating;
        return {
          id,
          categoryID: i + 1,
          typeID,
          html,
          isNeeded: isRating,
          options: isRating ? optionRows(scale) : [],
          columns: [],
          otherComments: '',
          shapeID: isRating ? 2 : 0,
          color: 'rgb(203,160,160)',
          reportTypeIDs: isRating ? [1, 3] : [1],
          ...more,
        };
      }),
    ),
  };
});

/** The forms from which courses, paths and trainings choose. */
export function formEntries(tenant: Tenant): FeedbackEntry[] {
  return surveyFormsOf(tenant).forms.map(({ id, name, typeID }) => ({
    feedbackID: id,
    name,
    typeName: formTypes.find(({ ID }) => ID === typeID)?.Name ?? '',
  }));
}

/** A form's questions with their categories, in their order. */
export function questionsOf(tenant: Tenant, formID: number) {
  // Categories set the order first, then the questions within each. A question that was added
  // later to the first category thus still comes before those of the second.
  const { categories, questions } = surveyFormsOf(tenant);
  return categories
    .filter((category) => category.formID === formID)
    .flatMap((category) =>
      questions
        .filter(({ categoryID }) => categoryID === category.id)
        .map((question) => ({ category, question })),
    );
}

/** The texts of a rating's steps, the lowest first. */
function scaleOf({ options, shapeID }: DemoQuestion): string[] {
  const names = options.map(({ Name }) => Name);
  // A slider has five steps, of which the options name only the two ends: "Never" and "Every day"
  // give "1 Never", "2", "3", "4", "5 Every day". If a name is missing, trimming leaves the bare
  // number.
  if (shapeID !== sliderShape) return names;
  const [start = '', end = ''] = names;
  return [`1 ${start}`, '2', '3', '4', `5 ${end}`].map((text) => text.trim());
}

/** A form as learners fill it in. It has a single scale, that of its first rating. */
export function answeredForm(tenant: Tenant, formID: number): FeedbackFormRecord | undefined {
  const asked = questionsOf(tenant, formID);
  // No form at all, rather than an empty one, so that submit refuses answers to it.
  if (!asked.length) return undefined;
  // In form 2 this is question 51, so the form gets the five steps of its slider. Without a rating
  // the scale stays empty.
  const rating = asked.find(({ question }) => question.typeID === kinds.rating);
  // The steps count from 1, and submit takes a rating of "0" as unanswered. Ref_CQM_ID is the id
  // under which submit looks for the answer, and all questions other than ratings are
  // 'Subjective', also those with options.
  return {
    FeedbackRating: (rating ? scaleOf(rating.question) : []).map((FRating_DisplayValue, i) => ({
      Ref_FRT_ID: i + 1,
      FRating_DisplayValue,
    })),
    FeedbackForm: asked.map(({ category, question }) => ({
      Ref_CQM_ID: question.id,
      QuestionType: question.typeID === kinds.rating ? 'Objective' : 'Subjective',
      IsMandatory: question.isNeeded,
      Feedback_CategoryName: category.name,
      Feedback_Question: question.html,
    })),
  };
}
