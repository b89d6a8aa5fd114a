/*
 * Describes the demo forms as plain data and has `demoForm` build the stored forms from them. A
 * form is a record of section names, each with its list of question plans. The first form covers
 * the kinds of questions with their settings, options and jumps; the others are short, very long
 * or empty, to show how the client copes with each. Jumps name their target question by its text,
 * so renaming a question means changing the jumps to it as well.
 */
import {
  demoForm,
  type QuestionPlan,
  type StoredForm,
} from '#demo-server/subjects/product-requests/forms';
import { settingNames } from '#protocol/product-requests/forms';

/**
 * The names of the settings serve as keys in the plans below, so they are taken from the protocol
 * and not written out. Limits such as 3 and 60 are given as texts.
 */
const { mandatory, alphabetical, longest, numerical, ratingSize, shortest } = settingNames;
/**
 * Spread or used as it is by the plans of questions that must be answered. The object is shared
 * between them, so it mustn't be changed.
 */
const isNeeded = { [mandatory]: '' };

/**
 * A form with every kind of question. One answer leads further down, another to a deleted question.
 */
const enquiry: Readonly<Record<string, readonly QuestionPlan[]>> = {
  'The product': [
    {
      name: 'What is the product called?',
      type: 'typeShortText',
      settings: { ...isNeeded, [shortest]: '3', [longest]: '60' },
    },
    { name: 'What is it for?', type: 'typeLongText', settings: isNeeded },
    {
      name: 'Is it new to our range?',
      type: 'typeYesNoOption',
      page: 1,
      settings: isNeeded,
      options: ['Yes', 'No'],
      jumps: { No: 'Which material?' },
    },
    {
      name: 'Why do we need it?',
      type: 'typeSingleSelection',
      page: 1,
      settings: isNeeded,
      options: ['Customers ask for it', 'Others sell it', 'It replaces an old one'],
      jumps: { 'Others sell it': 'FLD1' },
    },
    {
      name: 'Where will it be sold?',
      type: 'typeMultiSelection',
      page: 2,
      options: ['Europe', 'India', 'North America', 'South-East Asia'],
    },
  ],
  'How it is made': [
    {
      name: 'Which material?',
      type: 'typeDropdown',
      page: 3,
      options: ['Steel', 'Aluminium', 'Zinc alloy', 'Plastic'],
    },
    { name: 'Which finish?', type: 'ddlDropDown', page: 3, options: ['Matt', 'Polished', 'Raw'] },
    {
      name: 'How large is it, in millimetres?',
      type: 'typeDimension',
      page: 3,
      options: ['Length', 'Width', 'Height'],
    },
    { name: 'Which parts does it have?', type: 'typeComponent', page: 4 },
    { name: 'Which loads must it carry, and how often?', type: 'typeTabQuestion', page: 4 },
    {
      name: 'A drawing or a photo',
      type: 'typeFileUpload',
      page: 4,
      settings: { '.PDF': '0-10', '.JPG': '0-5' },
    },
  ],
  'Price and contact': [
    { name: 'How many a year?', type: 'typeCalculator', page: 5 },
    { name: 'Target price in euros', type: 'typeCurrency', page: 5 },
    { name: 'When is it needed?', type: 'typeCalender', page: 5 },
    {
      name: 'How urgent is it?',
      type: 'typeRatingScale',
      page: 6,
      settings: { [ratingSize]: '5' },
    },
    {
      name: 'Who answers questions?',
      type: 'typeShortText',
      page: 6,
      settings: { [alphabetical]: '' },
    },
    { name: 'Phone', type: 'typePhoneNo', page: 6 },
    { name: 'E-mail', type: 'typeEmail', page: 6, settings: isNeeded },
    { name: 'Cost centre', type: 'typeShortText', page: 6, settings: { [numerical]: '' } },
  ],
};

/**
 * A form of two questions for the smaller forms: the one passed in must be answered, and the
 * remarks are optional.
 */
const general = (name: string): readonly QuestionPlan[] => [
  { name, type: 'typeShortText', settings: isNeeded },
  { name: 'Remarks', type: 'typeLongText' },
];

/**
 * A hundred questions, ten to a page, on pages 0 to 9. Every fourth is a yes-or-no question,
 * starting with the first: for i = 4 that is "Question 5 to the supplier" on page 0, and i = 10 is
 * a short text on page 1. Options are added to the yes-or-no questions alone.
 */
const questionnaire = Array.from({ length: 100 }, (_, i): QuestionPlan => ({
  name: `Question ${i + 1} to the supplier`,
  type: i % 4 ? 'typeShortText' : 'typeYesNoOption',
  page: Math.floor(i / 10),
  ...(!(i % 4) && { options: ['Yes', 'No'] }),
}));

/**
 * "New product" should stay first: `demoEnquiries` takes the first form that it gets, and its four
 * answers fit the opening questions of this one. "Empty draft" has no sections at all.
 */
export function demoForms(domainID: number): StoredForm[] {
  return [
    demoForm(domainID, 'New product', enquiry),
    demoForm(domainID, 'Spare part', { General: general('Which part is missing?') }),
    demoForm(domainID, 'Packaging', { General: general('What is to be packed?') }),
    demoForm(domainID, 'Supplier questionnaire', { Questions: questionnaire }),
    demoForm(domainID, 'Empty draft', {}),
  ];
}
