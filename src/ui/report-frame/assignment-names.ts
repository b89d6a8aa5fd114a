import type { Say } from '#core/say';
import type { Fates } from '#data/reports/assigned-records';
import { firstNames } from '../list-page/names-in';

/** An assignment in words: Ana Lindqvist (learner): “Forklift: the daily check”. */
function nameOf(row: object): string {
  const { UserCode, UserName } = row as Readonly<Record<string, string | undefined>>;
  const isName = /^(course|assessment|learning_?path)_?name$/i;
  const [, name] = Object.entries(row).find(([field, value]) => isName.test(field) && value) ?? [];
  return `${UserName}${UserCode ? ` (${UserCode})` : ''}: “${name ?? ''}”`;
}

/** What people read before they change these assignments. */
export function assignmentNames(rows: readonly object[], say: Say): string {
  return firstNames(rows, nameOf, say, 5);
}

/** What people read of those that a change has left alone; "" if there are none. */
export function leftAlone({ changed, gone }: Fates<object>, say: Say): string {
  const texts = [
    changed.length && say('RESULTS_CHANGED', { names: assignmentNames(changed, say) }),
    gone.length && say('RESULTS_GONE', { names: assignmentNames(gone, say) }),
  ];
  return texts.filter(Boolean).join(' ');
}
