import { numberOf } from '#protocol/number-of';
import type { PathAction, PathActionResult } from '#protocol/learning-path-admin/learning-paths';
import type { MessageLine } from '#ui/message-lines/message-lines';

/** What became of each path, in words; `say` translates. */
export function pathOutcomes(
  results: readonly PathActionResult[],
  action: PathAction,
  say: (key: string) => string,
): MessageLine[] {
  const done: Readonly<Record<string, string>> = {
    LEARNINGPATHACTIVE: 'LPACTIVATED',
    LEARNINGPATHDEACTIVE: 'LPDEACTIVATED',
    LEARNINGPATHDELETED: 'LPDELETED',
  };
  const word = say(action === 'DELETE' ? 'DELETE' : 'DEACTIVATE');
  return results.map(({ AssignmentCount, LearningPathIDs: ids, Response = '' }) => {
    const counted = (key: string) => say(key).replace('x', String(numberOf(AssignmentCount)));
    const said = Response.trim().toUpperCase();
    const text = done[said];
    if (text) return { text: `${ids} ${say(text)}` };
    if (said !== 'LEARNINGPATHMAPED') {
      return { text: `${ids}: ${say('SOMETHING_WENT_WRONG')}`, isRefusal: true };
    }
    if (action === 'ACTIVE') return { text: `${ids} ${counted('LPACTIVEACTION')}` };
    const refusal = say('LPMAPPWAR').replace('ACTION', word);
    return { text: `${refusal} ${ids}. ${counted('LPMAPPED')}`, isRefusal: true };
  });
}
