/*
 * Collects, inside the browser, what the page's origin keeps in local storage and IndexedDB as
 * text, and returns the texts that contain the word. In local storage the values are searched, not
 * the keys.
 */
import type { Page } from '@playwright/test';

/** The entries of local storage and databases that contain this word. */
export async function leftOnDevice(page: Page, word: string): Promise<string[]> {
  return page.evaluate(async (wanted) => {
    const found = Object.entries<string>(localStorage).map(([, text]) => text);
    for (const { name = '', version } of await indexedDB.databases()) {
      const request = indexedDB.open(name, version);
      await new Promise((resolve) => (request.onsuccess = resolve));
      for (const store of request.result.objectStoreNames) {
        const all = request.result.transaction(store).objectStore(store).getAll();
        await new Promise((resolve) => (all.onsuccess = resolve));
        // As JSON, an entry also reveals a word deep inside nested objects.
        found.push(...all.result.map((entry) => JSON.stringify(entry)));
      }
      // An open connection would hold up a later deletion or upgrade of the database.
      request.result.close();
    }
    return found.filter((text) => text.includes(wanted));
  }, word);
}
