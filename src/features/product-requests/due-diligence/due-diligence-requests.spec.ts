/*
 * Checks which rows a signed-in user gets: 25 examples that differ between users by the name
 * filled in, and above them the requests he has submitted himself. Both tests run as the user cm,
 * whose full name is Clara Moss, because the marks isOwn and isToUser have to agree with that
 * name.
 */
import { EncryptedStorage } from '#core/encrypted-storage';
import { enAppSession } from '#protocol/session-keys';
import { TestClient } from '#testing/test-client';
import { DueDiligenceRequests } from './due-diligence-requests';

it('shows everybody examples of his own and of others', () => {
  const rows = new TestClient({ user: 'cm', tenant: 'calculator' })
    .get(DueDiligenceRequests)
    .rows();
  const stages = [1, 2, 3, 4].map((stage) => rows.filter((row) => row.stage === stage).length);
  expect(stages).toEqual([7, 6, 6, 6]);
  expect(new Set(rows.map(({ DeligenceNo }) => DeligenceNo)).size).toBe(25);
  const own = rows.filter(({ InitiatorName }) => InitiatorName === 'Clara Moss');
  expect(own).toEqual(rows.filter(({ isOwn }) => isOwn));
  expect(own).toHaveLength(5);
  const toUser = rows.filter(({ thirdPartyName }) => thirdPartyName === 'Clara Moss');
  expect(toUser).toEqual(rows.filter(({ isToUser }) => isToUser));
  expect(toUser).toHaveLength(1);
});

it('shows nobody what another user has filed', async () => {
  const client = new TestClient({ user: 'cm', tenant: 'calculator' });
  const requests = client.get(DueDiligenceRequests);
  const filed = { thirdPartyName: 'Nordlicht', country: '', mulItem: '-', projectNO: '-' };
  await requests.submit(filed, {});
  expect(requests.rows()[0]).toMatchObject({ ...filed, DeligenceNo: '20260126' });
  // The owner of stored requests is made of domain and id, so under another id the new row is gone
  // and the 25 examples remain.
  client.get(EncryptedStorage).set(enAppSession.id, 4711);
  expect(requests.rows()).toHaveLength(25);
});
