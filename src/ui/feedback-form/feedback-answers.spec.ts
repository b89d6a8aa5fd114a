/*
 * Pins the form-to-text path without rendering anything: groupQuestions numbers and groups the
 * questions, then answerTexts turns them and the answers into the two strings. Answers are matched
 * by place in the form, so grouping must not renumber them.
 */
import { answerTexts, groupQuestions } from './feedback-answers';

const question = (Ref_CQM_ID: number, QuestionType: string, Feedback_CategoryName = 'Content') => ({
  Ref_CQM_ID,
  QuestionType,
  Feedback_CategoryName,
  Feedback_Question: '',
});

it('writes choices and words apart, each in the order of the form', () => {
  const form = [
    question(11, 'Objective'),
    question(13, 'Subjective'),
    question(12, 'Objective', 'Trainer'),
    question(14, 'Subjective', 'Trainer'),
  ];
  const groups = groupQuestions(form);
  expect(groups.map(({ title, questions }) => [title, questions.length])).toEqual([
    ['Content', 2],
    ['Trainer', 2],
  ]);
  const questions = groups.flatMap((group) => group.questions);
  // Place 1 holds undefined, so question 13 is written with 0, while the emptied answer at place 3
  // leaves question 14 with nothing between its marks.
  expect(answerTexts(questions, ['3', undefined, '5', ''])).toEqual({
    ratingValue: '11#3#|12#5#|',
    answerText: '13#0#|14##|',
  });
});

// A percent sign is escaped only before 23, 25 or 7C, so "100% of 25%" stays as typed.
it.each([
  ['Room #4 | left', 'Room %234 %7C left'],
  ['100% of 25%', '100% of 25%'],
  ['%23 and %7C and %25', '%2523 and %257C and %2525'],
])('lets nobody’s answer "%s" pass for a separator', (typed, sent) => {
  const questions = groupQuestions([question(13, 'Subjective')])[0]?.questions ?? [];
  expect(answerTexts(questions, [typed]).answerText).toBe(`13#${sent}#|`);
});
