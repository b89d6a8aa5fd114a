import { TestBed } from '@angular/core/testing';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { withNameless } from '#demo-server/manners';
import type { World } from '#demo-server/world';
import { type PageAddress, pageAddresses } from './page-addresses';
import { TestClient } from './test-client';

async function wordsAt({ address, tenant, user }: PageAddress, rough: boolean) {
  vi.spyOn(Math, 'random').mockReturnValue(0.5); // games read the same too
  const client = new TestClient({ tenant, user, rough });
  await client.open(address);
  const words = client.text().split(' ');
  TestBed.resetTestingModule();
  vi.restoreAllMocks();
  return words;
}

/** What a page shows, with errors on its way and texts that nobody should read. */
async function looksAt({ address, tenant, user }: PageAddress, retold?: World['retold']) {
  const client = new TestClient({ tenant, user, rough: false });
  client.world.retold = retold;
  const log = vi.spyOn(client.get(GlobalErrorHandler), 'logError');
  await client.open(address);
  const faults = log.mock.calls.map(([error, ...place]) => [String(error), ...place].join(' '));
  const labels = [...client.element().querySelectorAll('[aria-label]')].map((one) => one.ariaLabel);
  const texts = [client.text(), ...labels].join(' ');
  const words = texts.match(/\b(undefined|null|NaN|Invalid Date)\b/g) ?? [];
  TestBed.resetTestingModule();
  return [...faults, ...words];
}

/** Finds moments as computers write them, such as "2026-03-09T14:05:00". */
const machineMoment = /\d{4}-\d\d-\d\dT\d\d:/;

/**
 * Tests that these pages show the same, however the server writes its replies. Each file has a part
 * of them, so that they run at once.
 */
export function testManners(isMeant: (page: PageAddress) => boolean): void {
  const pages = pageAddresses.filter(isMeant).map((page) => [page.path, page] as const);

  it.each(pages)('%s reads the same', async (_, page) => {
    const minute = () => Math.floor(Date.now() / 60_000); // pages tell when something happened
    let start: number;
    let both: string[][];
    do {
      start = minute();
      both = [await wordsAt(page, false), await wordsAt(page, true)];
    } while (minute() !== start);
    expect(both[1]).toEqual(both[0]);
    expect(both[0]?.filter((word) => machineMoment.test(word))).toEqual([]);
  });

  it.each(pages)('%s opens beside an entry without a name', async (_, page) => {
    const known = await looksAt(page);
    expect(await looksAt(page, withNameless)).toEqual(known);
  });
}
