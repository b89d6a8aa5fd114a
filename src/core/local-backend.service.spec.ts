/*
 * Checks that writes to one phone table don't overwrite each other, and that the course calls
 * build the addresses the server expects.
 */
import { lastValueFrom } from 'rxjs';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { LocalBackendService } from './local-backend.service';

it('shares one queue among all who write a table', async () => {
  const backend = new TestClient({ device: new TestPhone() }).get(LocalBackendService);
  const add = (row: string) =>
    backend.table<string[]>('rows.json').change([], (rows) => [...rows, row]);
  await expect(backend.get('rows.json')).rejects.toThrow();
  // All three start before any has finished. If 'b' and 'c' both read `['a']`, the later write
  // would drop the other's row.
  await Promise.all([backend.set(['a'], 'rows.json'), add('b'), add('c')]);
  expect(await backend.get('rows.json')).toEqual(['a', 'b', 'c']);
});

it('asks the server for courses as it knows it', async () => {
  const client = new TestClient();
  const backend = client.get(LocalBackendService);
  const calls = [
    backend.getElearnData(5),
    backend.getLatestElearnData(5, 0, '01/01/2019'),
    backend.postSyncedcall(5, 7),
  ];
  // Sends the calls by subscribing; whether they succeed doesn't matter, since just method and
  // address are compared.
  await Promise.allSettled(calls.map((call) => lastValueFrom(call)));
  expect(
    client.requests.map(({ method, url }) => `${method} ${url.split('/api/')[1] ?? ''}`),
  ).toEqual([
    'GET v1/courses/Assigned?DomainID=5',
    'GET v1/courses/GetLatest?DomainID=5&CourseID=0&LastSyncDate=01%2F01%2F2019',
    'POST v1/courses/Synced?DomainID=5&CourseID=7',
  ]);
});
