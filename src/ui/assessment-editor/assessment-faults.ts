/*
 * Turns a filled assessment form into a list of faults, each tied to the field it concerns. One
 * helper adds a fault whenever its condition is falsy, and the faults of the questions come from
 * setFaults. No check stops the later ones, so an empty form yields many faults at once, in the
 * order of the checks.
 */
import { setFaults } from '#data/assessments/question-set';
import { isBlank } from '../rich-text/plain-text';
import type { AssessmentForm } from './assessment-form';
import { firstMinute, lastMinute } from './moments';

export interface AssessmentFault {
  readonly field: keyof AssessmentForm;
  readonly message: string;
  /** The number of the section with the fault, from 1. */
  readonly section?: number;
  /** The name of what has the fault. */
  readonly name?: string;
}

/** What is missing or can't be, in the order in which people read it. A typed 0 is a number. */
export function assessmentFaults(assessment: AssessmentForm): AssessmentFault[] {
  const faults: AssessmentFault[] = [];
  const check = (isRight: unknown, field: keyof AssessmentForm, message: string) => {
    if (!isRight) faults.push({ field, message });
  };
  const { endDay, endTime, isShowReport, startDay, startTime } = assessment;
  // Texts such as "2026-05-01 09:30" sort as their moments do, so plain comparison is enough.
  // Without times, one day runs from 00:00 to 23:59 and passes as both start and end.
  const start = `${startDay} ${startTime || firstMinute}`;
  const end = `${endDay} ${endTime || lastMinute}`;
  check(assessment.name.trim(), 'name', 'ASSESSMENT_NAME_MISSING');
  check(assessment.topics.size, 'topics', 'ASSESSMENT_TOPIC_MISSING');
  for (const fault of setFaults(assessment.questions, assessment.isDrawn)) {
    faults.push({ field: 'questions', ...fault });
  }
  check(assessment.duration.trim(), 'duration', 'DURATION_MISSING');
  // Only a time without its day is a fault here; a start left wholly empty passes.
  check(startDay || !startTime, 'startDay', 'START_DAY_MISSING');
  check(endDay || !endTime, 'endDay', 'END_DAY_MISSING');
  check(!startDay || !endDay || start < end, 'endDay', 'END_BEFORE_START');
  check(assessment.passignScore.trim(), 'passignScore', 'PASSING_SCORE_MISSING');
  // An empty score counts as 0 here, so it is reported once, as missing.
  check(Number(assessment.passignScore) <= 100, 'passignScore', 'PASSING_SCORE_TOO_HIGH');
  check(assessment.noOfAttempt.trim(), 'noOfAttempt', 'LOCK_ATTEMPTS_MISSING');
  check(assessment.scoreDisplayType, 'scoreDisplayType', 'SCORE_DISPLAY_MISSING');
  check(assessment.scoreCalculationType, 'scoreCalculationType', 'SCORE_CALCULATION_MISSING');
  if (isShowReport) {
    check(!isBlank(assessment.passFeedback), 'passFeedback', 'PASSED_FEEDBACK_MISSING');
    check(!isBlank(assessment.failFeedback), 'failFeedback', 'FAILED_FEEDBACK_MISSING');
  } else check(!isBlank(assessment.report), 'report', 'REPORT_TEXT_MISSING');
  return faults;
}
