/*
 * Drives the modal through its service and reads what the open dialog shows. The promise of a
 * message settles only once it is closed, so the tests don't await it.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { ModalService } from '#core/modal.service';
import { TestClient } from '#testing/test-client';

const shown = (client: TestClient) =>
  client.element().querySelector('dialog[open] #m_modal_text')?.textContent.trim();

it('shows one message after the other, and none twice', async () => {
  const client = new TestClient();
  const modal = client.get(ModalService);
  const read: string[] = [];
  for (const text of ['You are offline', 'Report queued', 'You are offline']) {
    void modal.error(text).then(() => read.push(text));
  }
  await client.open('/login');
  expect(shown(client)).toBe('You are offline');

  await client.click('Close');
  expect(shown(client)).toBe('Report queued');
  // One closing settles both calls with the same text, so the third call brings no third dialog.
  expect(read).toEqual(['You are offline', 'You are offline']);

  await client.click('Close');
  expect(shown(client)).toBeUndefined();
});

it.each([
  [{ Message: 'The file is too large' }, 'The file is too large'],
  ['<html>502</html>', ''],
  [null, ''],
])('says what the server says about a failure: %j', async (error, reason) => {
  const client = new TestClient();
  await client.open('/login');
  const url = '/api/v1/upload?token=secret';
  void client.get(ModalService).error(new HttpErrorResponse({ status: 500, url, error }));
  await client.settle();
  // The title and the reason follow each other without a space. The whole text is compared, so the
  // request's URL may not appear either.
  expect(shown(client)).toBe(`Something went wrong${reason}`);
});
