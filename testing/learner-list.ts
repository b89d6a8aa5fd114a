import type { TestClient } from './test-client';

const links = () => [...document.querySelectorAll<HTMLAnchorElement>('app-learner-list a')];

/** The entry with this text in a learner's list. */
export const link = (text: string) => links().findLast((one) => one.textContent.includes(text));

/** Opens one entry after the other, as from a topic down to a course. */
export async function follow(client: TestClient, ...names: string[]): Promise<void> {
  for (const name of names) {
    link(name)?.click();
    await client.settle();
  }
}
