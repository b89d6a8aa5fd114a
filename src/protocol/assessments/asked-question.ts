/*
 * Converts a question as a bank stores it into the record that a quiz uses. askedQuestion fills in
 * defaults for what is missing, kindOf reduces the type to a number, and optionsOf numbers the
 * options and shapes them to suit the type. The right answer takes one of three forms there: a
 * position, a flag, or the ids that belong to a target.
 */
import { isOn } from '#protocol/is-on';
import {
  answerTypes,
  type BankOption,
  type BankQuestion,
  questionTypes,
} from '#protocol/assessments/question-banks';
import { type OptionRecord, questionKinds, type QuestionRecord } from '#protocol/assessments/quiz';

/** Room for the options of a question among the ids of all options. */
const most = 1000;

/** A question of a bank as its learners get it. */
export function askedQuestion(stored: BankQuestion): QuestionRecord {
  const { answerType, mtcType, questionType } = stored;
  const [attachment] = stored.attachment ?? [];
  const takesSeveral = answerType?.toUpperCase() === answerTypes.several;
  return {
    id: stored.questionID,
    name: stored.question ?? '',
    questionTypeId: kindOf(questionType, takesSeveral),
    options: optionsOf(stored),
    shuffleOptions: isOn(stored.randomizeOptions),
    score: stored.questionMarks ?? 0,
    // Only there may an option belong to several targets.
    columnType: mtcType === 'Nonlinear' && takesSeveral ? 'Nonlinear' : 'Linear',
    ...(stored.questionImage && { questionimage: pathOf(stored.questionImage) }),
    ...(attachment?.attachmentImage && { attachment: pathOf(attachment.attachmentImage) }),
  };
}

/**
 * The type decides first. Whether several answers are allowed matters only for the remaining
 * types, a missing one included.
 */
function kindOf(type: string | undefined, takesSeveral: boolean): number {
  if (type === questionTypes.sequence) return questionKinds.sequence;
  if (type === questionTypes.match) return questionKinds.match;
  if (type === questionTypes.group) return questionKinds.group;
  return takesSeveral ? questionKinds.several : questionKinds.single;
}

/** Stored paths begin with a "~". */
const pathOf = (path: string) => path.replace(/^~/, '');

function optionsOf({ options = [], questionID, questionType }: BankQuestion): OptionRecord[] {
  // Question 7 numbers its options from 7001 and its targets from 7501, so ids stay distinct
  // across numbered questions with up to 500 of each. An id that is no number counts as 0.
  const first = (Number(questionID) || 0) * most;
  // Numbering comes before empty options are dropped, so gaps stay: if the second of three is
  // empty, the third is still 7003.
  const filled = options
    .map((option, i) => ({ option, id: first + i + 1 }))
    .filter(({ option }) => [option.option, option.optionImage].some(Boolean));
  const faceOf = ({ option, optionImage }: BankOption) => ({
    name: option ?? '',
    ...(optionImage && { image: pathOf(optionImage) }),
  });
  if (questionType === questionTypes.sequence) {
    // The position counts only filled options, so that third one gets the answer "2".
    return filled.map(({ id, option }, i) => ({ id, ...faceOf(option), answer: String(i + 1) }));
  }
  if (questionType !== questionTypes.match && questionType !== questionTypes.group) {
    return filled.map(({ id, option }) => {
      return { id, ...faceOf(option), isAnswer: isOn(option.rightanswer) };
    });
  }
  // The first option that has targets supplies the list for all, so the options must keep their
  // targets in the same order.
  const right = options.find(({ matchTheOption }) => matchTheOption?.length)?.matchTheOption ?? [];
  const targets = right.map((target, i): OptionRecord => {
    // Target i collects the options whose own entry i is marked right, for example "7001,7003".
    const own = filled.filter(({ option }) => isOn(option.matchTheOption?.[i]?.rightanswer));
    // Without any answer the target would itself be something to move.
    const answer = own.map(({ id }) => id).join() || ',';
    return { id: first + most / 2 + i + 1, ...faceOf(target), answer };
  });
  return [...targets, ...filled.map(({ id, option }) => ({ id, ...faceOf(option) }))];
}
