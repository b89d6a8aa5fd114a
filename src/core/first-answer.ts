import { type MonoTypeOperatorFunction, type Observer, tap } from 'rxjs';

/**
 * Tells the user once how a search has ended. Its requests pass through the returned operator: `next`
 * hears the first answer, `error` each failure before that. Later answers to the same search are
 * silent, as when its list is loaded again because the user has come back to the window.
 */
export function firstAnswer() {
  let answered: object | undefined;
  return <Found>(
    search: object,
    { error, next }: Partial<Observer<Found>>,
  ): MonoTypeOperatorFunction<Found> =>
    tap({
      next: (found) => {
        const isNew = search !== answered;
        answered = search;
        if (isNew) next?.(found);
      },
      error: (reason: unknown) => {
        if (search !== answered) error?.(reason);
      },
    });
}
