/*
 * Runs one question through the real page, from launch to hand-in, and checks which of the
 * author's texts appear for a right and for a wrong choice.
 */
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import { learnerQuestion, questionTypes } from '#protocol/assessments/stored-questions';
import { encryptText } from '#protocol/signing/encryption';
import { TestClient } from '#testing/test-client';

// After the choice come the texts expected once judged, in the order of `texts` below, since
// `toEqual` compares the order too.
it.each([
  ['Stop', 'Any doubt ends it.', 'Safe.'],
  ['Go on', 'It still swings.', 'Somebody gets hurt.'],
])('shows what the author says of a question and of the answer “%s”', async (choice, ...said) => {
  const client = new TestClient({ user: 'learner' });
  const question = learnerQuestion({
    questionID: 1,
    questionBankName: 'Quay',
    questionType: questionTypes.normal,
    question: 'The load swings.',
    questionInstruction: 'Think of a pendulum.',
    correctAnsweredFeedback: 'Any doubt ends it.',
    inCorrectAnsweredFeedback: 'It still swings.',
    options: [
      { option: 'Stop', optionFeedback: 'Safe.', rightanswer: true },
      { option: 'Go on', optionFeedback: 'Somebody gets hurt.' },
    ],
  });
  // Only assessment 65 is replaced, so the quiz holds just this question and its report is
  // switched on.
  const published = publishedAssessments(client.tenant);
  published.all = published.all.map((one) =>
    one.id === 65 ? { ...one, questions: [question], config: { isShowReport: 1 } } : one,
  );
  await client.open(`/launchassessment;assessmentID=${encryptText('65')}`);
  expect(client.text()).toContain('Think of a pendulum.');
  await client.click(choice);
  const texts = ['Any doubt ends it.', 'It still swings.', 'Safe.', 'Somebody gets hurt.'];
  const shown = () => texts.filter((text) => client.text().includes(text));
  // Choosing alone must reveal nothing; the feedback may appear only after the hand-in.
  expect(shown()).toEqual([]);
  await client.click('Hand in');
  expect(shown()).toEqual(said);
});
