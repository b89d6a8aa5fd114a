/*
 * Pins down how the edits of two people to one assessment are joined, and that a time without a
 * day is a fault. The tables for merging give what was entered here, what was opened and what is
 * stored now, then the expected result. Builders derive the forms from newAssessment, so the cases
 * differ only in the members under test.
 */
import { newSection } from '#data/assessments/question-set';
import { assessmentFaults } from './assessment-faults';
import { type AssessmentForm, assessmentOverLatest, newAssessment } from './assessment-form';

/**
 * An assessment with fixed questions, known by their ids.
 */
const chosen = (...ids: readonly number[]) => ({
  ...newAssessment,
  isDrawn: false,
  questions: {
    ...newAssessment.questions,
    questions: ids.map((questionsID) => ({
      questionsID,
      questionBankName: 'Quay',
      question: `Question ${questionsID}`,
      categoryName: '',
      complexityName: '',
    })),
  },
});
/** So many questions of one category, or of all. */
const drawn = (total: number, ofOne = '') => ({
  ...newAssessment,
  questions: {
    ...newAssessment.questions,
    total,
    sections: [{ ...newSection, categories: new Map([['1', ofOne]]) }],
  },
});

// In the first row, 3 was added and 2 dropped here while a colleague added 4, which leaves 1, 3
// and 4. Where questions are drawn, the set is taken whole: the third row keeps category 5 with
// total 0 and doesn't pick up the colleague's 9.
it.each([
  ['adds and drops what either has', chosen(1, 3), chosen(1, 2), chosen(1, 2, 4), chosen(1, 3, 4)],
  ['keeps how a colleague lets them be drawn', chosen(1), chosen(1), drawn(9), drawn(9)],
  ['keeps one way of drawing whole', drawn(0, '5'), drawn(0, '7'), drawn(9, '7'), drawn(0, '5')],
  ['keeps a colleague’s numbers', drawn(0, '7'), drawn(0, '7'), drawn(0, '9'), drawn(0, '9')],
])('%s of an assessment’s questions', (_, entered, opened, latest, saved) => {
  expect(assessmentOverLatest(entered, opened, latest)).toEqual(saved);
});

const measuring = (competencyType: string, ...codes: readonly string[]) => ({
  ...newAssessment,
  proficiencies: codes.map((code) => ({
    competencyType,
    competencyCode: code,
    competencyName: code,
    moduleCode: 'assessment' as const,
    proficiencyName: 'Knows',
    proficiencyCode: 'P',
    isSelected: true,
  })),
});

it.each([
  [
    'joins levels of one type',
    measuring('Sea', 'Radio', 'Pilotage'),
    ['Radio', 'Pilotage', 'Ballast'],
  ],
  ['mixes no levels of two types', measuring('Quay', 'Lifting'), ['Lifting']],
  ['keeps the levels of a colleague', measuring('Sea', 'Radio'), ['Radio', 'Ballast']],
])('%s that an assessment measures', (_, entered, saved) => {
  // The colleague has added Ballast to the one level that both began with.
  const [opened, latest] = [measuring('Sea', 'Radio'), measuring('Sea', 'Radio', 'Ballast')];
  const { proficiencies } = assessmentOverLatest(entered, opened, latest);
  // Sets make the order of the levels irrelevant.
  expect(new Set(proficiencies.map((one) => one.competencyCode))).toEqual(new Set(saved));
});

it.each([
  ['all whom either has ticked, without those whom either has unticked', '1,3,5', '2,3,4', '3,4,5'],
  ['those ticked here, not everybody, where a colleague has unticked just them', '1', '2,3', '1'],
  ['everybody once a colleague has unticked all', '1,2,3', '', ''],
  ['everybody once all are unticked here, though a colleague has ticked more', '', '1,2,3,4', ''],
  ['all ticked here, though a colleague has unticked all', '1,2,3,4', '', '1,2,3,4'],
])('shows an assessment to %s', (_, own, now, saved) => {
  // Everyone starts from users 1, 2 and 3. In the second case a plain join would leave nobody, and
  // an empty text would mean everybody.
  const [entered, opened, latest] = [own, '1,2,3', now].map((userMasterDataIDs) => ({
    ...newAssessment,
    userMasterDataIDs,
  })) as [AssessmentForm, AssessmentForm, AssessmentForm];
  expect(assessmentOverLatest(entered, opened, latest).userMasterDataIDs).toBe(saved);
});

it('asks for the day of a time, which would get lost alone', () => {
  const faults = assessmentFaults({ ...newAssessment, startTime: '09:30', endTime: '18:00' });
  // The otherwise empty form has more faults, so only these two are looked for.
  expect(faults.map(({ field }) => field)).toEqual(expect.arrayContaining(['startDay', 'endDay']));
});
