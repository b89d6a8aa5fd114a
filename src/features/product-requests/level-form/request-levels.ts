/*
 * Describes, as plain data, the levels that the level form shows: one list for enquiries and one
 * for reviewers. Both draw on the same lists of names, which `levelFields` turns into fields.
 * Levels are numbered from 1 by their position, and the stages refer to these numbers, so a level
 * that is added or moved shifts the later ones against the stages. The ten levels of an enquiry
 * reach all four stages, the five for reviewers only the first three.
 */
import type { Stage } from './level-steps';
import type { Level, LevelField } from './levels';

/** The stages of a request. Forms with fewer levels have fewer stages. */
export const requestStages: readonly Stage[] = [
  { name: 'General Information', first: 1, last: 3 },
  { name: 'Product Information', first: 4, last: 4 },
  { name: 'Supplier Information', first: 5, last: 5 },
  { name: 'Review New Product Specification Sheet', first: 6, last: 10 },
];

/** Fields by their names, each with the text key that belongs to it. */
export function levelFields(
  names: readonly string[],
  kinds: Readonly<Record<string, Partial<LevelField>>> = {},
): LevelField[] {
  // The name is put in capitals without a break between its words, so 'dueDiligenceRequested' gets
  // 'LEVEL_DUEDILIGENCEREQUESTED'. The entry from `kinds` comes last and could replace even the
  // label. A name without an entry spreads undefined, which adds nothing.
  return names.map((name) => ({ name, label: `LEVEL_${name.toUpperCase()}`, ...kinds[name] }));
}

/**
 * Without `as const`, the kind would be any string and wouldn't fit `LevelField`.
 */
const yesNo = { kind: 'choice', options: ['yes', 'no'] } as const;
const kinds: Readonly<Record<string, Partial<LevelField>>> = {
  reasonDesc: { kind: 'words' },
  productDesc: { kind: 'words' },
  briefDescriptionOfServices: { kind: 'words' },
  dateOfRequest: { kind: 'day' },
  productInfo: yesNo,
  reference: yesNo,
};
const party = ['fullLegalNameOfThe3rdParty', 'country', 'city'];
/**
 * A name makes both the text key and, through `valueKey`, the key of the answer. Changing one
 * letter parts the field from both.
 */
const services = [
  'briefDescriptionOfServices',
  'projectTenderProposalName',
  'projectTendeProposalReferenceNo',
];
const contact = [
  'yourContactAtThe3rdParty',
  'titleOfYourContact',
  'phoneNumberOfYourContact',
  'workEmailID',
  'CcWorkEmailID',
];
/**
 * These names return in several levels. The answers stay apart because their keys begin with the
 * level, as in 'level5.Question1' and 'level6.Question1'.
 */
const questions = ['Question1', 'Question2', 'Question3', 'Question4'];

/** The levels of the notes below an enquiry. */
export const enquiryLevels: readonly Level[] = [
  {
    title: 'LEVEL_REQUEST',
    fields: levelFields(
      [
        ...['thirdPartyEnagemnetType', 'subEngagmentType', 'legalNameOfOrg', 'reasonType'],
        ...['developmentType', 'reasonDesc', 'dueDiligenceRequested', 'dateOfRequest'],
        ...['productInfo', 'reference', 'searchTxt'],
      ],
      kinds,
    ),
  },
  {
    title: 'LEVEL_THIRD_PARTY',
    fields: levelFields(
      ['productName', 'productDesc', 'directLine', 'extension', 'mobile', ...party],
      kinds,
    ),
  },
  { title: 'LEVEL_SERVICES', fields: levelFields(services, kinds) },
  { title: 'LEVEL_CONTACT', fields: levelFields([...contact, 'targetPurchasePrice']) },
  { title: 'LEVEL_SUPPLIER', fields: levelFields(questions) },
  ...[1, 2, 3, 4, 5].map((part) => ({
    title: `LEVEL_SPECIFICATION_${part}`,
    fields: levelFields(questions.slice(0, 3)),
    isDisable: true,
  })),
];

/** The levels of a request that reviewers read. */
export const reviewLevels: readonly Level[] = [
  {
    title: 'LEVEL_REQUEST',
    fields: levelFields([
      ...['thirdPartyEnagemnetType', 'subEngagmentType', 'legalNameOfOrg'],
      ...['dueDiligenceRequested', 'dateOfRequest', 'productInfo', 'reference'],
    ]),
  },
  {
    title: 'LEVEL_THIRD_PARTY',
    fields: levelFields(['directLine', 'extension', 'mobile', ...party]),
  },
  { title: 'LEVEL_SERVICES', fields: levelFields(services) },
  { title: 'LEVEL_CONTACT', fields: levelFields(contact) },
  { title: 'LEVEL_SUPPLIER', fields: levelFields(questions) },
].map((level) => ({ ...level, isDisable: true }));
