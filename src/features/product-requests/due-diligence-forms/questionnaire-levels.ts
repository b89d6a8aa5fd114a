/*
 * Lays out the twelve levels of the due-diligence questionnaire and groups them into four stages.
 * A level's place in the array is its number, counted from 1, and both the stage ranges and value
 * keys such as level1.legalName rest on it, so inserting or moving a level means changing those
 * too. Field lists come from levelFields, which takes names and overrides by name, or from
 * questions() for the last six levels. The levels for persons and shareholders have no fields
 * here, since ThirdPartyComponent keeps their rows apart from the keyed values.
 */
import type { Stage } from '../level-form/level-steps';
import type { Level, LevelField } from '../level-form/levels';
import { levelFields } from '../level-form/request-levels';

/**
 * The const assertion keeps 'choice' as a literal type; widened to string, it would no longer fit
 * the kind of a LevelField when spread.
 */
const yesNo = { kind: 'choice', options: ['yes', 'no'] } as const;
const isOptional = true;

/**
 * The ranges are inclusive and join without a gap: 1 to 6, 7 to 8, 9 to 10 and 11 to 12 cover the
 * twelve levels below.
 */
export const questionnaireStages: readonly Stage[] = [
  { name: 'Basic Details', first: 1, last: 6 },
  { name: 'Business Details', first: 7, last: 8 },
  { name: 'Operations Details', first: 9, last: 10 },
  { name: 'Compliance & Finance Details', first: 11, last: 12 },
];

/** Two questions, each with a remark. */
function questions(topic: string): readonly LevelField[] {
  // Yields question1, feekBack1, question2 and feekBack2 in that order, so each remark follows its
  // question. With the topic RULES_QUESTION_ the labels are RULES_QUESTION_1 and RULES_QUESTION_2.
  // The names repeat from level to level, and only the level number in the value key keeps the
  // answers apart.
  return [1, 2].flatMap((number): LevelField[] => [
    {
      name: `question${number}`,
      label: `${topic}${number}`,
      short: `LEVEL_QUESTION${number}`,
      ...yesNo,
    },
    { name: `feekBack${number}`, label: `LEVEL_REMARK${number}`, kind: 'words', isOptional },
  ]);
}

/**
 * Refers by name to the yes-or-no field of the holding level. It is a plain string, so renaming
 * that field means changing it here as well.
 */
const isHeld = { isOptional: { unless: 'holdingCompanystruct' } } as const;

/** The levels of the questionnaire for third parties. */
export const questionnaireLevels: readonly Level[] = [
  {
    title: 'LEVEL_REQUEST',
    about: 'ANSWERS_KEPT_HERE',
    fields: [
      ...levelFields([
        ...['dueDiligenceId', 'thirdPartyEngagementType', 'legalName', 'fullAddress'],
        ...['yourContactat3rdParty', 'workEmailId'],
      ]).map((field): LevelField => ({ ...field, kind: 'fact', isOptional })),
      ...levelFields(['allDetailsAbove'], { allDetailsAbove: yesNo }),
    ],
  },
  {
    title: 'LEVEL_FIRM',
    // This tax number exists in one country only.
    fields: levelFields(['fullLegalName', 'providePan', 'country', 'city', 'url'], {
      providePan: { isOptional },
      country: { kind: 'country' },
      url: { isOptional },
    }),
  },
  {
    title: 'LEVEL_ORGANISATION',
    fields: levelFields(['howLonghasYour', 'organisationType', 'organisationStruct']),
  },
  {
    title: 'LEVEL_HOLDING',
    fields: levelFields(
      ['holdingCompanystruct', 'nameOfHolding', 'address', 'country', 'city', 'url'],
      {
        holdingCompanystruct: yesNo,
        nameOfHolding: isHeld,
        address: isHeld,
        country: { kind: 'country', ...isHeld },
        city: isHeld,
        url: { isOptional },
      },
    ),
  },
  { title: 'LEVEL_PERSONS', about: 'LEVEL_PERSONS_TEXT', fields: [] },
  { title: 'LEVEL_SHAREHOLDERS', about: 'LEVEL_SHAREHOLDERS_TEXT', fields: [] },
  { title: 'LEVEL_BUSINESS', fields: questions('BUSINESS_QUESTION_') },
  { title: 'LEVEL_CUSTOMERS', fields: questions('CUSTOMER_QUESTION_') },
  { title: 'LEVEL_OPERATIONS', fields: questions('OPERATIONS_QUESTION_') },
  { title: 'LEVEL_SUBCONTRACTING', fields: questions('SUBCONTRACTING_QUESTION_') },
  { title: 'LEVEL_RULES', fields: questions('RULES_QUESTION_') },
  { title: 'LEVEL_FINANCE', fields: questions('FINANCE_QUESTION_') },
];
