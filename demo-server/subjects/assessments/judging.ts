/*
 * Marks a finished quiz: marksFor finds the question of each answer by id and adds its full score
 * if isRight agrees. Answers to unknown questions earn nothing.
 */
import {
  type AnswerRecord,
  type DroppedOption,
  questionKinds,
  type QuestionRecord,
} from '#protocol/assessments/quiz';

/**
 * Makes lists of ids comparable whatever their order or spacing: '7, 12' and '12,7' both become
 * '12,7'.
 */
const idsIn = (text: unknown) => String(text).split(/,\s*/).filter(Boolean).toSorted().join();

/** Whether an answer is right. One that is only partly right counts as wrong. */
function isRight({ options = [], questionTypeId }: QuestionRecord, answer: AnswerRecord): boolean {
  const given = new Map(answer.selectedOptionID.map((one) => [String(one.id), one.otherValue]));
  if (questionTypeId === questionKinds.sequence) {
    return options.every(({ answer: place, id }) => given.get(String(id)) === place);
  }
  if (questionTypeId === questionKinds.match || questionTypeId === questionKinds.group) {
    return options
      .filter((option) => option.answer !== undefined)
      .every((target) => {
        const dropped = given.get(String(target.id));
        // A target with nothing on it counts as an empty list, and so is wrong if it expects
        // options.
        const lying = Array.isArray(dropped) ? (dropped as readonly DroppedOption[]) : [];
        const ids = lying.map(({ selectedId }) => selectedId);
        return idsIn(ids.join()) === idsIn(target.answer);
      });
  }
  // Every right option must be chosen and every wrong one left alone.
  return options.every(({ id, isAnswer }) => given.has(String(id)) === Boolean(isAnswer));
}

/** The marks that the answers earn. */
export function marksFor(
  questions: readonly QuestionRecord[],
  answers: readonly AnswerRecord[],
): number {
  return answers.reduce((sum, answer) => {
    const question = questions.find(({ id }) => String(id) === String(answer.questionId));
    return question && isRight(question, answer) ? sum + Number(question.score) : sum;
  }, 0);
}
