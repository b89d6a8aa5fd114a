import type { Say } from '#core/say';
import { readStatus } from '#data/courses/status';
import type { AssessmentRecord } from '#protocol/assessments/assessments';
import { isOn } from '#protocol/is-on';
import { numberOf } from '#protocol/number-of';
import type { Sign } from '#ui/learner-list/signs';
import { assessmentReader } from './assessment-reader';

/** The time limit in minutes; 0 for none. It counts only if the clock shows. */
function limitOf({ duration, showClock = true }: AssessmentRecord): number {
  return isOn(showClock) ? numberOf(duration) : 0;
}

/** The number of questions and the time: "12 questions, 20 minutes". */
export function assessmentAbout(assessment: AssessmentRecord, say: Say): string {
  const questions = numberOf(assessment.noOfQuestions);
  const minutes = limitOf(assessment);
  return [
    questions ? say('QUESTION_COUNT', { count: questions }) : '',
    minutes ? say('MINUTES', { count: minutes }) : '',
  ]
    .filter(Boolean)
    .join(', ');
}

/** The date beside the status: when it was taken, or when it expires. */
export function assessmentNote(assessment: AssessmentRecord, say: Say): string | undefined {
  const { Date: day, expiryDate, status } = assessment;
  if (assessmentReader.isExpired(assessment)) return say('EXPIRED');
  if (readStatus(status).progress === 'done') return day;
  return expiryDate ? say('UNTIL_DAY', { day: expiryDate }) : undefined;
}

/** The facts on an assessment for its page. */
export function factsOf(assessment: AssessmentRecord, say: Say) {
  const { noOfQuestions, passingScore, percentage, status } = assessment;
  const [questions, least] = [noOfQuestions, passingScore].map(numberOf);
  const minutes = limitOf(assessment);
  const isTaken = ['done', 'missed'].includes(readStatus(status).progress ?? '');
  return [
    { name: 'QUESTIONS', value: questions },
    { name: 'TIME_LIMIT', value: minutes ? say('MINUTES', { count: minutes }) : '' },
    { name: 'PASSING_SCORE', value: least ? `${least}%` : '' },
    { name: 'SCORE', value: isTaken ? `${numberOf(percentage)}%` : '' },
  ].filter(({ value }) => value);
}

export function signsOf(assessment: AssessmentRecord): readonly Sign[] {
  const { availability, LearningPathIDs = '' } = assessment;
  const isOpen = availability === 'Launch';
  return [
    assessmentReader.isExpired(assessment) ? 'expired' : isOpen ? 'available' : 'locked',
    ...(LearningPathIDs.trim() ? (['path'] as const) : []),
  ];
}

/** How many attempts the learner has left; `Infinity` where the service doesn't tell. */
export function attemptsLeft({ attemptsTaken, noOfAttempts }: Partial<AssessmentRecord> = {}) {
  const all = numberOf(noOfAttempts);
  return all && attemptsTaken !== undefined ? Math.max(0, all - numberOf(attemptsTaken)) : Infinity;
}

/** The record as it is once the learner has begun another attempt. */
export function withAttempt(assessment: AssessmentRecord): AssessmentRecord {
  const { attemptsTaken: taken } = assessment;
  return taken === undefined ? assessment : { ...assessment, attemptsTaken: numberOf(taken) + 1 };
}

/**
 * The rules that the learner reads before he starts, since nothing follows between the button and
 * the questions.
 */
export function rulesOf(assessment: AssessmentRecord, say: Say): readonly string[] {
  const limit = limitOf(assessment);
  const left = attemptsLeft(assessment);
  return [
    limit ? say('TIME_RUNS_ON', { count: limit }) : '',
    isOn(assessment.allowBack ?? true) ? '' : say('NO_WAY_BACK'),
    left < Infinity ? say('ATTEMPTS_LEFT', { count: left }) : '',
  ].filter(Boolean);
}
