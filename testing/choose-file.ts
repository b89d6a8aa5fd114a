import type { TestClient } from './test-client';

/** Puts a file into the page's only field for one, and waits until it shows. */
export async function chooseFile(client: TestClient, file: File): Promise<void> {
  const field = client.element().querySelector('[type=file]') as HTMLInputElement;
  Object.defineProperty(field, 'files', { value: [file], configurable: true });
  field.dispatchEvent(new Event('change'));
  await expect.poll(() => client.text()).toContain(file.name);
  await client.settle();
}
