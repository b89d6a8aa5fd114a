/*
 * A single table assigns the fields of a template to the sections of the batch's form, and the
 * exported list is derived from it once, when the module loads. The table is flattened to one row
 * per field, and the rows are then grouped by section, so that blocks with the same section share
 * a title: Venue with one field and Seating Capacity with two give three fields under
 * 'BATCH_PLACE'. Groups keep the order in which their sections first occur, so moving an entry can
 * change the order on the page.
 */
import type { templateBlocks } from '#protocol/classroom/templates';

/**
 * Taking the type from the protocol's own constant ties the table to it: a block that is added
 * there doesn't compile here until it has an entry.
 */
type Blocks = typeof templateBlocks;

/**
 * The sections of a batch's form with the template's blocks in each, and the names of their fields.
 */
const blocks: {
  /**
   * The keys are the protocol's words, odd spellings included. They are passed on as `block` and
   * `field`, so correcting one here would break the match.
   */
  readonly [Block in keyof Blocks]: readonly [
    section: string,
    fields: Readonly<Record<Blocks[Block][number], string>>,
  ];
} = {
  'Training Details': [
    'BATCH_TRAINING',
    {
      'Batch Name': 'TRAINING_NAME',
      TrainingBatchType: 'BATCH_TYPE',
      'Is Training Mandatory': 'BATCH_MANDATORY',
      'Link With Previous training': 'BATCH_FOLLOWS',
      'Link Assessment': 'BATCH_LINK_ASSESSMENTS',
    },
  ],
  'Batch Timing Details': [
    'BATCH_SESSIONS',
    { 'Attendence Before': 'ATTENDANCE_BEFORE', 'Attendence After': 'ATTENDANCE_AFTER' },
  ],
  Venue: ['BATCH_PLACE', { 'Embaded Venu with Google maps': 'PLACE_SEARCH' }],
  'Seating Capacity': [
    'BATCH_PLACE',
    { 'No of Waiting Seats': 'WAITING_SEATS', 'Waiting List Rejection DateTime': 'WAITING_END' },
  ],
  Enroll: ['BATCH_ACCESS', { 'Can User Enroll': 'BATCH_SELF_ENROL' }],
  Nominate: ['BATCH_ACCESS', { 'Can Manager Nominate': 'BATCH_NOMINATION' }],
  'Feedback Form': [
    'BATCH_AFTER',
    {
      'Trainee/User Feedback Form': 'USER_FEEDBACK_FORM',
      'Trainer Feedback Form': 'TRAINER_FEEDBACK_FORM',
      'Is Manager Feedback Manddatory': 'MANAGER_FEEDBACK_MANDATORY',
    },
  ],
  Certificate: ['BATCH_AFTER', { 'Certificate Available': 'BATCH_CERTIFICATE' }],
  Objectives: ['BATCH_TEXTS', { Objectives: 'BATCH_OBJECTIVES' }],
  Agenda: ['BATCH_TEXTS', { Agenda: 'AGENDA' }],
  Prerequisites: ['BATCH_TEXTS', { Prerequisites: 'BATCH_PREREQUISITES' }],
  'Training Equipment': ['BATCH_TEXTS', { 'Training Equipment': 'BATCH_EQUIPMENT' }],
  Other: ['BATCH_TEXTS', { Other: 'BATCH_OTHER' }],
  'Travle By': ['BATCH_JOURNEY', { 'Travle By': 'BATCH_TRAVEL' }],
  'Near By Hotel': ['BATCH_JOURNEY', { 'Near By Hotel': 'BATCH_HOTEL' }],
  'Site to Visit': ['BATCH_JOURNEY', { 'Site to Visit': 'BATCH_SITES' }],
  'Shopping Facilities': ['BATCH_JOURNEY', { 'Shopping Facilities': 'BATCH_SHOPS' }],
  'Assign Document To User': [
    'BATCH_DOCUMENTS',
    { 'Assign Document To User': 'DOCUMENTS_FOR_USERS' },
  ],
  'Assign Document To Trainer': [
    'BATCH_DOCUMENTS',
    { 'Assign Document To Trainer': 'DOCUMENTS_FOR_TRAINERS' },
  ],
  'Send Report': ['BATCH_CONTACTS', { 'Send ReportCC': 'REPORT_CC' }],
};

/**
 * The fields that a template can switch off, in the order and with the names of the batch's form.
 */
export const formSwitches = [
  ...Map.groupBy(
    Object.entries(blocks).flatMap(([block, [section, fields]]) =>
      Object.entries<string>(fields).map(([field, text]) => ({ block, field, text, section })),
    ),
    ({ section }) => section,
  ),
].map(([title, fields]) => ({ title, fields }));
