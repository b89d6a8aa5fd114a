/*
 * Opens each listed page with a tidy and with a rough server and expects the same words in the
 * same order.
 */
import { TestBed } from '@angular/core/testing';
import { type PageAddress, pageAddresses } from '#testing/page-addresses';
import { TestClient } from '#testing/test-client';

async function wordsAt({ address, tenant, user }: PageAddress, rough: boolean) {
  const client = new TestClient({ tenant, user, rough });
  await client.open(address);
  const words = client.text().split(' ');
  // Gives the second client services of its own.
  TestBed.resetTestingModule();
  return words;
}

it.each(pageAddresses)('$path reads the same, however the server writes', async (page) => {
  const tidy = await wordsAt(page, false);
  expect(await wordsAt(page, true)).toEqual(tidy);
});
