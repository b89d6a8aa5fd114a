/*
 * Turns the server's results for an action on paths into message lines, one for each result and in
 * the same order. The reply's code decides: a known success is looked up first, an unknown code
 * becomes a general failure, and a path that is in use gets a text that depends on the action.
 */
import { numberOf } from '#protocol/number-of';
import type { PathAction, PathActionResult } from '#protocol/learning-path-admin/learning-paths';
import { namesIn, type NamedRow } from '#ui/list-page/names-in';
import type { MessageLine } from '#ui/message-lines/message-lines';

/** A text on the result for each path. */
export function pathOutcomes(
  results: readonly PathActionResult[],
  paths: readonly NamedRow[],
  action: PathAction,
  say: (key: string) => string,
): MessageLine[] {
  const done: Readonly<Record<string, string>> = {
    LEARNINGPATHACTIVE: 'LPACTIVATED',
    LEARNINGPATHDEACTIVE: 'LPDEACTIVATED',
    LEARNINGPATHDELETED: 'LPDELETED',
  };
  const word = say(action === 'DELETE' ? 'DELETE' : 'DEACTIVATE');
  return results.map(({ AssignmentCount, LearningPathIDs, Response = '' }) => {
    const strong = namesIn(LearningPathIDs, paths);
    // Replaces only the first "x" of the translated text: with a count of 12, "x users" becomes
    // "12 users".
    const counted = (key: string) => say(key).replace('x', String(numberOf(AssignmentCount)));
    const said = Response.trim().toUpperCase();
    const text = done[said];
    if (text) return { strong, text: `${strong} ${say(text)}` };
    if (said !== 'LEARNINGPATHMAPED') {
      return { strong, text: `${strong}: ${say('SOMETHING_WENT_WRONG')}`, isRefusal: true };
    }
    // Activating a path that people have is no refusal, so this line lacks the flag.
    if (action === 'ACTIVE') return { strong, text: `${strong} ${counted('LPACTIVEACTION')}` };
    const refusal = say('LPMAPPWAR').replace('ACTION', word);
    return { strong, text: `${refusal} ${strong}. ${counted('LPMAPPED')}`, isRefusal: true };
  });
}
