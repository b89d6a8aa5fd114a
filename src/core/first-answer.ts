import { type MonoTypeOperatorFunction, type Observer, tap } from 'rxjs';

/**
 * Acts once a search is answered, or has failed. The same search asked anew, as when its user comes
 * back to the window, is no news: the page neither speaks nor scrolls.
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
