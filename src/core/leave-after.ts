import type { PageVisit } from './open-page';

/**
 * Leads on once people have read what was said. It ends when they have left, or stay after all: a
 * form whose action waits for it takes nothing that nobody would save.
 */
export async function leaveAfter(
  page: PageVisit,
  milliseconds: number,
  leave: () => unknown,
): Promise<void> {
  const { end } = page;
  if (end.destroyed) return; // he is busy elsewhere
  await new Promise<unknown>((resolve) => {
    page.after(milliseconds, () => resolve(leave()));
    end.onDestroy(() => resolve(undefined));
  });
}
