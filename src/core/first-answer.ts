import { type MonoTypeOperatorFunction, type Observer, tap } from 'rxjs';

/**
 * Acts when a search is first answered, or has failed until then. It isn't repeated when the same
 * search is loaded again, as when the user comes back to the window.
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
