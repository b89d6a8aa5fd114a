import { newSection } from '#data/assessments/question-set';
import { type AssessmentForm, assessmentOverLatest, newAssessment } from './assessment-form';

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
  const [opened, latest] = [measuring('Sea', 'Radio'), measuring('Sea', 'Radio', 'Ballast')];
  const { proficiencies } = assessmentOverLatest(entered, opened, latest);
  expect(new Set(proficiencies.map((one) => one.competencyCode))).toEqual(new Set(saved));
});

it('shows an assessment to all whom either has ticked, and to nobody whom either has unticked', () => {
  const [entered, opened, latest] = ['1,3,5', '1,2,3', '2,3,4'].map((userMasterDataIDs) => ({
    ...newAssessment,
    userMasterDataIDs,
  })) as [AssessmentForm, AssessmentForm, AssessmentForm];
  expect(assessmentOverLatest(entered, opened, latest).userMasterDataIDs).toBe('3,4,5');
});
