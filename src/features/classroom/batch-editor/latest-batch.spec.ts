import { type BatchDraft, newSession, readBatch, type SessionDraft } from './batch-draft';
import { batchOverLatest } from './latest-batch';

const session = (timing_ID: number, sessionName: string, more: Partial<SessionDraft> = {}) => ({
  ...newSession(),
  timing_ID,
  sessionName,
  ...more,
});
const opened: BatchDraft = {
  ...readBatch({}, 'modify'),
  capacity: '8',
  agenda: 'Knots',
  trainingClosureDate: '2026-03-09',
  trainingClosureTime: '09:00',
  libraryDocuments: { User: new Set(['1']), Trainer: new Set() },
  sessions: [session(1, 'Theory'), session(2, 'Practice')],
};

it('saves a batch with what colleagues have changed meanwhile', () => {
  const entered = {
    ...opened,
    capacity: '9',
    trainingClosureDate: '2026-03-10',
    libraryDocuments: { User: new Set(['1', '2']), Trainer: new Set<string>() },
    sessions: [session(1, 'Ropes'), session(2, 'Practice')],
  };
  const latest = {
    ...opened,
    agenda: 'Knots and splices',
    trainingClosureTime: '17:00',
    libraryDocuments: { User: new Set<string>(), Trainer: new Set(['3']) },
    sessions: [session(1, 'Theory', { attendanceAfterHours: '2' }), session(3, 'Exam')],
  };
  expect(batchOverLatest(entered, opened, latest)).toEqual({
    ...opened,
    capacity: '9',
    agenda: 'Knots and splices',
    trainingClosureDate: '2026-03-10',
    libraryDocuments: { User: new Set(['2']), Trainer: new Set(['3']) },
    sessions: [session(1, 'Ropes', { attendanceAfterHours: '2' }), session(3, 'Exam')],
  });
});

it('saves a batch as it stands in the form while nobody else changes it', () => {
  const stored = { isBatchPreAssess: false, pre_AssessmentIDs: '64' };
  const [before, now] = [readBatch(stored, 'modify'), readBatch(stored, 'modify')];
  const entered = { ...before, capacity: '9' };
  expect(batchOverLatest(entered, before, now)).toEqual(entered);
});

it('keeps the days on which a colleague has opened the enrolment when others have changed', () => {
  const days = { selfNominationStartDate: '2026-03-01', selfNominationEndDate: '2026-03-08' };
  const closure = { trainingClosureDate: '2026-03-10' };
  const latest = { ...opened, selfNomination: true, ...days };
  const merged = batchOverLatest({ ...opened, ...closure }, opened, latest);
  expect(merged).toEqual({ ...latest, ...closure });
});

it('adds a changed session anew that a colleague has deleted meanwhile', () => {
  const entered = { ...opened, sessions: [session(1, 'Theory'), session(2, 'Ropes')] };
  const latest = { ...opened, sessions: [session(1, 'Theory')] };
  const { sessions } = batchOverLatest(entered, opened, latest);
  expect(sessions).toEqual([session(1, 'Theory'), session(0, 'Ropes')]);
});

it('keeps the documents that both have added', () => {
  const file = (path: string) => ({
    documentName: path,
    pre_TrainingDoc: path,
    post_TrainingDoc: '',
    userOrTrainer: 'User',
  });
  const [first, own, theirs] = ['rules.pdf', 'knots.pdf', 'ropes.pdf'].map(file);
  const withFiles = (...documents: (typeof first)[]) => ({
    ...opened,
    documents: documents.flatMap((one) => one ?? []),
  });
  const merged = batchOverLatest(withFiles(first, own), withFiles(first), withFiles(first, theirs));
  expect(merged.documents).toEqual([first, own, theirs]);
});

it('keeps the organisers that both have added or changed', () => {
  const person = (orgName: string, orgPhone = '') => ({ orgName, orgPhone, orgEmail: '' });
  const withPeople = (...organisers: BatchDraft['organisers']) => ({ ...opened, organisers });
  const merged = batchOverLatest(
    withPeople(person('Ada'), person('Bo', '1'), person('Cem')),
    withPeople(person('Ada'), person('Bo')),
    withPeople(person('Ada', '2'), person('Bo'), person('Dee')),
  );
  expect(merged.organisers).toEqual([
    person('Ada', '2'),
    person('Bo', '1'),
    person('Cem'),
    person('Dee'),
  ]);
});

it('adds no session twice whose save got no answer', () => {
  const [day, next] = ['2026-03-09', '2026-03-10'].map((sessionStartDate) => ({
    sessionStartDate,
  }));
  const added = [session(0, 'Exam', day), session(0, 'Exam', next)];
  const entered = { ...opened, sessions: [...opened.sessions, ...added] };
  const latest = { ...opened, sessions: [...opened.sessions, session(3, 'Exam', next)] };
  const { sessions } = batchOverLatest(entered, opened, latest);
  expect(sessions.map((one) => one.timing_ID)).toEqual([1, 2, 0, 3]);
});

it('keeps the assessments and managers’ forms that both have linked', () => {
  const [monthly, yearly] = [
    { form: 3, period: '30' },
    { form: 3, period: '365' },
  ];
  const linked = (preAssessments: number[], more: Partial<BatchDraft> = {}): BatchDraft => {
    const isPreAssessment = preAssessments.some(Boolean);
    return {
      ...opened,
      isLinkAssessment: isPreAssessment,
      sessions: [session(1, 'Theory', { isPreAssessment, preAssessments })],
      ...more,
    };
  };
  const merged = batchOverLatest(
    linked([61, 62], { managerFeedback: [monthly], isLinkBatchAssess: true, preAssessments: [64] }),
    linked([61], { managerFeedback: [{ form: 0, period: '' }] }),
    linked([61, 63], { managerFeedback: [yearly], isLinkBatchAssess: true, preAssessments: [65] }),
  );
  expect(merged.sessions[0]?.preAssessments).toEqual([61, 62, 63]);
  expect(merged.preAssessments).toEqual([64, 65]);
  expect(merged.managerFeedback).toEqual([monthly, yearly]);

  // One adds an assessment while the other switches them off.
  for (const [own, theirs] of [
    [linked([61, 62]), linked([0])],
    [linked([0]), linked([61, 62])],
  ] as const) {
    expect(batchOverLatest(own, linked([61]), theirs)).toMatchObject({
      isLinkAssessment: true,
      sessions: [{ isPreAssessment: true, preAssessments: [62] }],
    });
  }
  const ofBatch = linked([61], { isLinkBatchAssess: true, preAssessments: [64] });
  expect(batchOverLatest(ofBatch, linked([61]), linked([0]))).toMatchObject({
    isLinkAssessment: true,
    preAssessments: [64],
    sessions: [{ isPreAssessment: false, preAssessments: [0] }],
  });
});
