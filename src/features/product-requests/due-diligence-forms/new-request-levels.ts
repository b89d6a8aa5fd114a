/*
 * Describes the form for a new request as data: its levels, their fields and the stages that group
 * them. A level's place in the array is its number, which becomes part of the value keys, as in
 * "level2.country". Inserting or moving a level therefore shifts the keys of those after it, and
 * the stages and the keys that the form's component reads have to follow. Field names are looked
 * up there in exactly this spelling.
 */
import type { Stage } from '../level-form/level-steps';
import type { Level } from '../level-form/levels';
import { levelFields } from '../level-form/request-levels';

const yesNo = ['yes', 'no'];

/**
 * `first` and `last` count from 1 and both belong to the stage: "Project Details" spans the third
 * and fourth level. Together the stages cover all six levels without a gap or an overlap.
 */
export const newRequestStages: readonly Stage[] = [
  { name: 'Basic Details', first: 1, last: 2 },
  { name: 'Project Details', first: 3, last: 4 },
  { name: 'Conflict of Interest Details', first: 5, last: 5 },
  { name: 'Gifts and Entertainment', first: 6, last: 6 },
];

/** Questions to be answered with yes or no. */
function questions(topic: string, count: number): Level['fields'] {
  // Names start at Question1 on each level, and the level's number in the key keeps them apart, as
  // in "level5.Question1" and "level6.Question1".
  return Array.from({ length: count }, (_, i) => ({
    name: `Question${i + 1}`,
    label: `${topic}${i + 1}`,
    short: `LEVEL_QUESTION${i + 1}`,
    kind: 'choice',
    options: yesNo,
  }));
}

/** The levels of the form for a new due-diligence request. */
export const newRequestLevels: readonly Level[] = [
  {
    title: 'LEVEL_REQUEST',
    about: 'REQUEST_KEPT_HERE',
    fields: levelFields(
      [
        ...['thirdPartyEnagemnetType', 'subEngagmentType', 'legalNameOfOrg'],
        ...['dueDiligenceRequested', 'dateOfRequest'],
      ],
      {
        thirdPartyEnagemnetType: { kind: 'choice', options: ['Agent', 'Sub-Contractor'] },
        dateOfRequest: { kind: 'day' },
      },
    ),
  },
  {
    title: 'LEVEL_THIRD_PARTY',
    fields: levelFields(
      [
        ...['directLine', 'extension', 'mobile'],
        ...['fullLegalNameOfThe3rdParty', 'country', 'city'],
      ],
      { extension: { isOptional: true }, country: { kind: 'country' } },
    ),
  },
  {
    title: 'LEVEL_SERVICES',
    fields: levelFields(
      [
        'briefDescriptionOfServices',
        'projectTenderProposalName',
        'projectTendeProposalReferenceNo',
      ],
      { briefDescriptionOfServices: { kind: 'words' } },
    ),
  },
  {
    title: 'LEVEL_CONTACT',
    fields: levelFields(
      [
        ...['yourContactAtThe3rdParty', 'titleOfYourContact', 'phoneNumberOfYourContact'],
        ...['workEmailID', 'CcWorkEmailID'],
      ],
      { workEmailID: { kind: 'email' }, CcWorkEmailID: { kind: 'email', isOptional: true } },
    ),
  },
  { title: 'LEVEL_CONFLICTS', fields: questions('CONFLICT_QUESTION_', 4) },
  { title: 'LEVEL_GIFTS', fields: questions('GIFT_QUESTION_', 3) },
];
