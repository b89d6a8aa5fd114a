/*
 * Sums up the assessment form in one translated line for each of its parts. Names of topics come
 * from the loaded lists, everything else from the form itself. Required parts that are still empty
 * show a reminder instead of a value.
 */
import type { Say } from '#core/say';
import { readableDay } from '#protocol/dates';
import type { AssessmentForm } from './assessment-form';
import type { EditorLists } from './editor-lists';

/** What each part of the form holds, in a line. */
export function sectionLines(
  assessment: AssessmentForm,
  lists: EditorLists,
  say: Say,
  dayOrder: string,
): Readonly<
  Record<'details' | 'questions' | 'time' | 'score' | 'result' | 'access' | 'measured', string>
> {
  // Drops empty texts and false, so parts can be passed conditionally without leaving stray
  // separators.
  const line = (...parts: readonly unknown[]) => parts.filter(Boolean).join(' · ');
  const on = (isOn: boolean, key: string) => isOn && say(key);
  const { isDrawn, questions } = assessment;
  // Until the list of topics has loaded, or if an id isn't in it, the line goes without that name.
  const topics = lists.topics.value().filter(({ id }) => assessment.topics.has(id));
  const banks = say('FROM_BANKS', { count: questions.banks.size });
  // A total of 0 means that the sections say how many questions are drawn, so the sections are
  // counted instead.
  const counted = isDrawn
    ? questions.total
      ? say('RANDOM_QUESTIONS', { count: questions.total })
      : say('QUESTIONS_BY_SECTIONS', { count: questions.sections.length })
    : say('FIXED_QUESTIONS', { count: questions.questions.length });
  const open = say('STILL_TO_FILL');
  // The typed text decides whether the field is filled and the number what it says: "" is still to
  // fill, "0" has no limit and "45" is 45 minutes.
  const minutes = Number(assessment.duration);
  const attempts = Number(assessment.noOfAttempt);
  // Without any bank the questions count as unfilled, whatever the count. Names of competencies
  // pass through a set, as one competency can have several chosen levels.
  return {
    details: line(assessment.name, ...topics.map(({ text }) => text)),
    questions: questions.banks.size ? line(counted, banks) : open,
    time: line(
      assessment.duration
        ? minutes
          ? say('MINUTES_COUNT', { minutes })
          : say('NO_TIME_LIMIT')
        : open,
      readableDay(assessment.startDay, dayOrder),
      readableDay(assessment.endDay, dayOrder),
    ),
    score: line(
      assessment.passignScore ? say('PASSED_FROM', { percent: assessment.passignScore }) : open,
      assessment.noOfAttempt &&
        (attempts ? say('ATTEMPTS_COUNT', { attempts }) : say('NEVER_LOCKED')),
    ),
    result: line(
      !(assessment.isShowReport ? assessment.passFeedback : assessment.report) && open,
      on(assessment.isShowReport, 'SHOW_REPORT'),
      on(assessment.isCertificate, 'ASSESSMENT_CERTIFICATE'),
    ),
    access: line(
      on(assessment.isActive, 'ACTIVE'),
      on(assessment.isVisible, 'VISIBLE_TO_LEARNERS'),
      on(assessment.isVisibleInCatalogue, 'IN_CATALOGUE'),
    ),
    measured: line(
      ...new Set(assessment.proficiencies.map(({ competencyName }) => competencyName)),
    ),
  };
}
