/*
 * Sums up each section of the path editor in a short text, made from the form's values and from
 * the names that the loaded lists have for its ids.
 */
import type { Say } from '#core/say';
import { readableDay } from '#protocol/dates';
import { numberOf } from '#protocol/number-of';
import type { PathForm } from './path-form';
import type { PathLists } from './path-lists';

/** The content of each section of the form, in one line. */
export function sectionLines(path: PathForm, lists: PathLists, say: Say, dayOrder: string) {
  // Falsy parts drop out, so 'Rope', '' and 'quay' give 'Rope · quay', and a condition that is
  // false leaves no stray dot.
  const line = (...parts: readonly unknown[]) => parts.filter(Boolean).join(' · ');
  const form = lists.userForms.value().find(({ id }) => id === path.feedbackID);
  const training = lists.trainings
    .value()
    .find(({ trainingID }) => numberOf(trainingID) === path.trainingID);
  return {
    details: line(path.name, readableDay(path.expires, dayOrder), ...path.keywords),
    steps: say('STEPS_COUNT', { count: path.steps.length }),
    training: line(path.trainingID > 0 && training?.name),
    after: line(
      path.isCertificate && say('PATH_GIVES_CERTIFICATE'),
      form?.text,
      path.hasRating && say('PATH_RATING'),
    ),
    access: line(path.isVisible && say('IN_CATALOGUE')),
  };
}
