/*
 * Checks the way of a batch from the stored form through readBatch into the draft, and from there
 * through batchRecord back to the server. Most cases go through sentBack, which saves a stored
 * batch without edits or with some sessions removed, and then compare the members that matter. The
 * last tests cover repeated sending from one draft and the reading of times.
 */
import {
  type BatchTrainer,
  newBatch,
  noTrainer,
  type StoredBatch,
} from '#protocol/classroom/batches';
import { type BatchMode, formTime, newSession, readBatch } from './batch-draft';
import { batchRecord } from './batch-record';

/**
 * A primary trainer who hasn't answered. The given fields come last, so they replace these
 * defaults.
 */
const trainer = (fields: Partial<BatchTrainer>): BatchTrainer => ({
  ...noTrainer,
  trainer_ID: 5,
  trainerName: 'Rosa',
  trainerType: 'Primary',
  trainerStatus: 'No Response',
  rejectionReason: '-',
  ...fields,
});

/**
 * A stored session with one trainer. Its end has seconds other than 00, which shows whether they
 * survive the way through the form.
 */
const timing = (timing_ID: number, fields: object = {}) => ({
  timing_ID,
  sessionName: `Session ${timing_ID}`,
  sessionStartDate: '2026-03-09',
  sessionStartTime: '09:00:00',
  sessionEndDate: '2026-03-09',
  sessionEndTime: '23:59:59',
  batchTrainer: [trainer({})],
  ...fields,
});

/** The record that is sent when a stored batch is saved without changes. */
function sentBack(stored: StoredBatch, mode: BatchMode = 'modify', gone: number[] = []) {
  // The steps follow the editor: read the batch, note the ids of its stored sessions, then remove
  // some.
  const draft = readBatch(stored, mode);
  // Must be taken before the removal below, or batchRecord couldn't tell which sessions are gone.
  // Sessions that aren't stored have the id 0 and are left out.
  const ids = draft.sessions.map(({ timing_ID }) => timing_ID).filter(Boolean);
  draft.sessions = draft.sessions.filter((one) => !gone.includes(one.timing_ID));
  return batchRecord(draft, 12, ids);
}

// An empty stored batch still gets one session, whose lists hold one placeholder row each.
it('sends a new batch with all members in their order', () => {
  const record = sentBack({}, 'new');
  expect(record).toEqual({
    ...newBatch,
    domain_ID: 12,
    batchTiming: [
      {
        timing_ID: 0,
        sessionName: '',
        sessionStartDate: '',
        sessionStartTime: '',
        sessionEndDate: '',
        sessionEndTime: '',
        attendanceBeforeHours: 0,
        attendanceAfterHours: 0,
        pre_Assessment_ID: '',
        post_Assessment_ID: '',
        isPreAssessment: false,
        isPostAssessment: false,
        deletedTiming_IDs: '',
        preAssessmentData: [{ selectedPreAssessId: 0 }],
        postAssessmentData: [{ selectedPostAssessId: 0 }],
        batchTrainer: [noTrainer],
      },
    ],
  });
  // toEqual ignores the order of members, so the names are compared as lists, too.
  expect(Object.keys(record)).toEqual(Object.keys(newBatch));
});

/**
 * A batch with the single session 71, changed by the given fields.
 */
const session = (fields: object) => ({ batchTiming: [timing(71, fields)] });
/**
 * The expected counterpart of session: only the given fields are compared, but there must be
 * exactly one session.
 */
const sessionBack = (fields: object) => ({ batchTiming: [expect.objectContaining(fields)] });

// Each row has a name, the stored batch and the part of the record that matters. For example, the
// linked assessments '12,0,14' come back with their 0 in place and set isPreAssessment, while '0'
// alone leaves isPostAssessment false. Placeholder documents in the stored lists, such as the one
// with the id '0', don't come back beside real ones.
it.each<[name: string, stored: StoredBatch, sent: object]>([
  [
    'days and times, with the seconds that there are',
    { ...session({}), trainingClosureDate: '2026-03-01T00:00:00', trainingClosureTime: '17:30:00' },
    {
      ...sessionBack({
        sessionStartDate: '2026-03-09',
        sessionStartTime: '09:00:00',
        sessionEndTime: '23:59:59',
      }),
      trainingClosureDate: '2026-03-01',
      trainingClosureTime: '17:30:00',
    },
  ],
  [
    'numbers and truths that come as texts',
    { trainingBatchID: '57', capacity: 12, categoryID: '3', showTrainer: '1', mailSent: 'true' },
    { trainingBatchID: 57, capacity: '12', categoryID: 3, showTrainer: true, mailSent: true },
  ],
  [
    'linked assessments, though only one is chosen',
    session({ pre_Assessment_ID: '12,0,14', post_Assessment_ID: '0' }),
    {
      isLinkAssessment: true,
      ...sessionBack({
        pre_Assessment_ID: '12,0,14',
        post_Assessment_ID: '0',
        isPreAssessment: true,
        isPostAssessment: false,
      }),
    },
  ],
  [
    'no assessment for texts that hold none',
    session({ pre_Assessment_ID: '', post_Assessment_ID: 'NaN' }),
    {
      isLinkAssessment: false,
      ...sessionBack({ pre_Assessment_ID: '', preAssessmentData: [{ selectedPreAssessId: 0 }] }),
    },
  ],
  [
    'assessments of the whole batch',
    { pre_AssessmentIDs: '61', post_AssessmentIDs: '' },
    { isLinkBatchAssess: true, pre_AssessmentIDs: '61', post_AssessmentIDs: '0' },
  ],
  [
    'trainers in the words for the server',
    session({
      batchTrainer: [
        trainer({ trainerType: 'secondary', trainerStatus: 'accepted' }),
        trainer({ trainerStatus: 'Rejected', rejectionReason: 'On leave' }),
        trainer({ trainerType: 'Guest', trainerStatus: 'Cancelled' }),
      ],
    }),
    sessionBack({
      batchTrainer: [
        expect.objectContaining({ trainerType: '2', trainerStatus: 'No Response' }),
        expect.objectContaining({ trainerStatus: 'REJECT', rejectionReason: 'On leave' }),
        expect.objectContaining({ trainerType: '3', trainerStatus: 'CANCEL', rejectionReason: '' }),
      ],
    }),
  ],
  [
    'addresses, and both names of the feedback forms',
    { sendReportToEmail: 'a@b.nl, c@d.nl', trainerFeedbackFormID: 7, taineeFF_ID: 5 },
    {
      sendReportToEmail: 'a@b.nl,c@d.nl',
      trainerFeedbackFormID: 7,
      tainerFF_ID: 7,
      userFeedbackFormID: 5,
      taineeFF_ID: 5,
    },
  ],
  [
    'documents, those for participants first',
    {
      generalDocuments: [
        { documentName: 'notes.pdf', post_TrainingDoc: 'a/notes.pdf', userOrTrainer: 'Trainer' },
        { documentName: 'plan.pdf', pre_TrainingDoc: 'a/plan.pdf', userOrTrainer: 'User' },
        newBatch.generalDocuments[0],
      ],
      trainingDocuments: [
        { trainingDocumentID: 501, userOrTrainer: 'Trainer' },
        { trainingDocumentID: '0', userOrTrainer: 'Trainer' },
      ],
    },
    {
      generalDocuments: [
        { documentName: 'plan.pdf', pre_TrainingDoc: 'a/plan.pdf', userOrTrainer: 'User' },
        { documentName: 'notes.pdf', post_TrainingDoc: 'a/notes.pdf', userOrTrainer: 'Trainer' },
      ],
      trainingDocuments: [{ trainingDocumentID: 501, userOrTrainer: 'Trainer' }],
    },
  ],
  [
    'what no field shows',
    { currency_ID: 4, initiateFeedbackOn: 'Manager', equivalentTo: { elearn: 1 } },
    { currency_ID: 4, initiateFeedbackOn: 'Manager', equivalentTo: { elearn: 1 } },
  ],
])('sends back %s', (_, stored, sent) => {
  // toMatchObject allows further members in the record, so a row needs to name just what it is
  // about. Arrays must still have the same length.
  expect(sentBack(stored)).toMatchObject(sent);
});

// Of the sessions 71, 72 and 73 only 72 stays. It is now the first one, so it carries the ids of
// the others as '71,73'.
it('tells the server of removed sessions, though the first one is gone', () => {
  const stored = { trainingBatchID: 7, batchTiming: [timing(71), timing(72), timing(73)] };
  const { batchTiming } = sentBack(stored, 'modify', [71, 73]);
  expect(batchTiming.map((one) => [one.timing_ID, one.deletedTiming_IDs])).toEqual([[72, '71,73']]);
});

// The copy's session has the id 0, so sentBack finds no stored ids and no session is reported as
// removed. The empty list of trainers is sent as noTrainer.
it('makes a copy a batch of its own, without trainers', () => {
  const stored = { trainingBatchID: 57, mailSent: true, batchTiming: [timing(71)] };
  expect(sentBack(stored, 'copy')).toMatchObject({
    trainingBatchID: 0,
    mailSent: false,
    batchTiming: [{ timing_ID: 0, deletedTiming_IDs: '', batchTrainer: [noTrainer] }],
  });
});

it('leaves the form as it is, so that it can be sent again', () => {
  const draft = readBatch({ batchTiming: [timing(71)] }, 'modify');
  // A deep copy is needed here: compared with itself, the draft would seem unchanged even after
  // batchRecord had altered a nested list.
  const before = structuredClone(draft);
  expect(batchRecord(draft, 12)).toEqual(batchRecord(draft, 12));
  expect(draft).toEqual(before);
  // The default row of a new session must still hold a plain 0 after the records were made, so
  // that no session changes what later ones start with.
  expect(newSession().preAssessments).toEqual([0]);
});

// Hours become two digits on a 24-hour clock, so 12 AM turns into 00. Seconds are dropped from
// 12:05:00 but kept in 23:59:59, and an empty text stays empty.
it.each([
  ['9:00', '09:00'],
  ['02:30 PM', '14:30'],
  ['3/9/2026 12:05:00 AM', '00:05'],
  ['2026-03-09T23:59:59', '23:59:59'],
  ['', ''],
])('reads the time of "%s"', (stored, time) => {
  expect(formTime(stored)).toBe(time);
});
