/*
 * Checks a path of assessments and returns its faults as a flat list of messages, each with the
 * field, and often the step and control, that it belongs to. The path's own fields come first,
 * then the steps in order. Each step is checked by one function, which gets two others that put
 * the step's number into the texts.
 */
import type { Say } from '#core/say';
import { setFaults } from '#data/assessments/question-set';
import type { AssessmentPathForm, AssessmentStep } from './assessment-path-form';

export interface AssessmentPathFault {
  /**
   * The form looks up its field by this name if no step is given.
   */
  readonly field: 'name' | 'noOfSteps' | 'steps' | 'topics';
  /** The place of the faulty step, from 0. */
  readonly step?: number;
  /** The end of the faulty control's id. */
  readonly part?: string;
  readonly message: string;
}

/** The faults of a step. `of` adds its number to a text if there are several steps. */
function stepFaults(
  step: AssessmentStep,
  isDrawn: boolean,
  of: (text: string, word?: 'for' | 'of') => string,
  ofSection: (message: string, section: number | undefined) => string,
): { readonly part: string; readonly message: string }[] {
  const { isShowReport, questions } = step;
  const faults: { readonly part: string; readonly message: string }[] = [];
  // Takes any value as the test, so an empty text, 0 or undefined is a fault. Typed numbers are
  // texts here, so "0" passes as entered.
  const check = (part: string, isRight: unknown, text: string, word?: 'for' | 'of') => {
    if (!isRight) faults.push({ part, message: of(text, word) });
  };
  // Without a bank, drawn questions get this fault alone; their sections are checked only once a
  // bank is chosen.
  check('questions', questions.banks.size, 'Please select question bank for assessment');
  if (isDrawn && questions.banks.size) {
    for (const one of setFaults(questions, isDrawn)) {
      // Sections count from 1 in the fault but from 0 in the control's id: section 2 gives
      // "section-1". A fault without a section goes to the first.
      const part = `section-${(one.section ?? 1) - 1}`;
      faults.push({ part, message: ofSection(one.message, one.section) });
    }
  } else if (!isDrawn)
    check('chosen', questions.questions.length, 'Please select questions', 'for');
  // The full stop is cut off because the function that adds the number sets its own.
  check('banner', !step.bannerFault, step.bannerFault.replace(/\.$/, ''), 'for');
  check('passing', step.passignScore, 'Please enter the passing score', 'of');
  // An empty score counts as 0 and passes, so it gets only the message above. A text that isn't a
  // number fails.
  const isInReach = Number(step.passignScore) <= 100;
  check('passing', isInReach, 'Please enter a passing score up to 100', 'for');
  check('attempts', step.noOfAttempt, 'Please enter Lock no. of Attempts', 'for');
  if (isShowReport) {
    check('passed', step.passFeedback.trim(), 'Please enter the passed feedback', 'for');
    check('failed', step.failFeedback.trim(), 'Please enter the failed feedback', 'for');
  }
  check('duration', step.duration, 'Please enter the duration', 'of');
  check('display', step.scoreDisplayType, 'Please select score display type', 'for');
  check('report', isShowReport || step.report, 'Please enter report text', 'for');
  check('closure', step.conditions.length, 'Please select closure condition', 'for');
  return faults;
}

/**
 * The highest number of steps; the editor also refuses to build more.
 */
export const mostSteps = 99;

/**
 * An empty result means no fault. "" asks for a number, "0" and "abc" get the second message and
 * "100" is too many.
 */
function countFault(text: string): string {
  if (!text.trim()) return 'Please enter no. of steps.';
  if (!(Number(text) >= 1)) return 'No. of steps must be 1 or greater than 1.';
  return Number(text) > mostSteps ? 'TOO_MANY_STEPS' : '';
}

/** The faults of the whole form, in the order of its fields. */
export function assessmentPathFaults(path: AssessmentPathForm, say: Say): AssessmentPathFault[] {
  const { isDrawn, isStepwise, noOfSteps, steps } = path;
  const own = {
    name: path.name.trim() ? '' : 'Please enter learningpath name.',
    noOfSteps: isStepwise ? countFault(noOfSteps) : '',
    topics: path.topics.size ? '' : 'Please select one topic from Topic List.',
  };
  // Own fields with an empty message drop out. The number of steps is checked only if there may be
  // several.
  return [
    ...(['name', 'noOfSteps', 'topics'] as const)
      .map((field) => ({ field, message: own[field] }))
      .filter(({ message }) => message),
    ...steps.flatMap((one, step) => {
      // For the second of several steps "Please enter the duration" becomes "Please enter the
      // duration of assessment no 2."; a single assessment just gets a full stop.
      const of = (text: string, word?: 'for' | 'of') =>
        isStepwise ? `${text}${word ? ` ${word} assessment` : ''} no ${step + 1}.` : `${text}.`;
      // The message is translated first, and the result is then set into the text with the step's
      // number.
      const ofSection = (message: string, section: number | undefined) => {
        const fault = say(message, { section });
        return isStepwise ? say('ASSESSMENT_FAULT', { number: step + 1, fault }) : fault;
      };
      return stepFaults(one, isDrawn, of, ofSection).map((fault) => ({
        field: 'steps' as const,
        step,
        ...fault,
      }));
    }),
  ];
}
