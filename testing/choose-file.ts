import type { TestClient } from './test-client';

/**
 * Chooses a file in the first field for files, of the page or a part of it, and waits until it
 * shows.
 */
export async function chooseFile(client: TestClient, file: File, part = 'body'): Promise<void> {
  const field = document.querySelector(`${part} [type=file]`) as HTMLInputElement;
  Object.defineProperty(field, 'files', { value: [file], configurable: true });
  field.dispatchEvent(new Event('change'));
  await expect.poll(() => client.text()).toContain(file.name);
  await client.settle();
}
