import { TestBed } from '@angular/core/testing';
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

/** "2026-03-09T14:05:00" is for computers. */
const machineMoment = /\d{4}-\d\d-\d\dT\d\d:/;

/** Tests that pages read the same, however the server writes. Each file of them runs at once with the others. */
export function testManners(isMeant: (page: PageAddress) => boolean): void {
  it.each(pageAddresses.filter(isMeant))('$path reads the same', async (page) => {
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
}
