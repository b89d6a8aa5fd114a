import type { PageVisit } from './open-page';

/**
 * Leaves a page after a message was shown long enough to be read. Resolves when the user has left,
 * or stays after all: a form's action waits for it, so that nobody enters anything meanwhile that
 * would be lost.
 */
export async function leaveAfter(
  page: PageVisit,
  milliseconds: number,
  leave: () => unknown,
): Promise<void> {
  const { end } = page;
  if (end.destroyed) return; // the user has left already
  await new Promise<unknown>((resolve) => {
    page.after(milliseconds, () => resolve(leave()));
    end.onDestroy(() => resolve(undefined));
  });
}
