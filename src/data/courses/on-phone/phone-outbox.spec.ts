/*
 * Calls send() on a phone whose tables hold unsent rows, and checks its answer, the requests to
 * one upload path and the IsSyn marks left in the tables. The cases are rows of another learner, a
 * refused upload with several callers, and odd answers about earlier runs.
 */
import type { ScormSyncPayload, ScormTableRow } from '#protocol/courses/device-records';
import type { DemoRequest } from '#demo-server/world';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { PhoneOutbox } from './phone-outbox';

const path = 'v1/Synchronization/PostScormData';

async function openPhone(files: (userID: number) => Record<string, unknown>) {
  const phone = new TestPhone();
  const client = new TestClient({ user: 'learner', device: phone });
  await client.open('/b2b/download');
  const userID = client.world.tenants[0]?.accounts[0]?.person.id ?? 0;
  // Written only after the app has opened, so that its start can't send these rows before the test
  // does.
  for (const [name, rows] of Object.entries(files(userID))) {
    phone.disk.write(`data/${name}`, JSON.stringify(rows));
  }
  client.requests.length = 0;
  const read = (name: string) =>
    JSON.parse(phone.disk.entries.get(`data/${name}`) ?? '[]') as ScormTableRow[];
  // Goes by the path alone, not by the method.
  const posts = (): DemoRequest[] => client.requests.filter(({ url }) => url.includes(path));
  return { client, posts, read, userID };
}

const waiting = (courseID: number, userID: number) =>
  ({
    courseID,
    userID,
    LessonStatus: 'completed',
    cmiID: 1,
    communicationID: 1,
    IsSyn: '0',
  }) as const;
const status = (CourseID: number, UserID: number) => ({
  CourseID,
  UserID,
  DomainID: 1,
  IsSyn: '0',
});

// Of the attempts, only that for course 101 is the learner's. Its one matching status goes along
// and becomes '1'. The status of user 99 stays '0', and so does that for course 106, which has no
// attempt to go with.
it('sends only what belongs to the learner, and marks just that', async () => {
  const { client, posts, read, userID } = await openPhone((id) => ({
    'scormTable.json': [waiting(101, id), waiting(102, 99)],
    'UserCourseStatusDetails.json': [status(101, id), status(101, 99), status(106, id)],
  }));

  expect(await client.get(PhoneOutbox).send()).toBe(true);

  const [{ body } = {}] = posts();
  const { Communication } = body as ScormSyncPayload;
  expect(Communication.map((row) => [row.CourseID, row.UserID, row.CourseDetails.length])).toEqual([
    [101, userID, 1],
  ]);
  const left = read('scormTable.json').filter(({ IsSyn }) => IsSyn === '0');
  expect(left).toEqual([waiting(102, 99)]);
  expect(read('UserCourseStatusDetails.json').map(({ IsSyn }) => IsSyn)).toEqual(['1', '0', '0']);
});

it('sends again what the server has refused, and once more for who asks meanwhile', async () => {
  const { client, posts, read } = await openPhone((id) => ({
    'scormTable.json': [waiting(101, id)],
  }));
  client.world.faults.push({ path, times: 1, status: 500, delay: 0 });
  const outbox = client.get(PhoneOutbox);

  // The first call starts a pass, the second queues another after it, and the third shares the
  // queued one.
  const passes = [outbox.send(), outbox.send(), outbox.send()];

  expect(await Promise.all(passes)).toEqual([false, true, true]);
  // One refused and one accepted: three callers, but only two passes.
  expect(posts()).toHaveLength(2);
  expect(read('scormTable.json').some(({ IsSyn }) => IsSyn === '0')).toBe(false);
});

it.each([null, [{ message: 'Please try again later' }]])(
  'sends a learner’s first run though the server answers %j about earlier ones',
  async (none) => {
    const { client, posts, read } = await openPhone((id) => ({
      'scormTable.json': [waiting(101, id)],
    }));
    // Replaces only what is read, so that the upload itself still gets its usual reply.
    client.world.retold = (reply, method) => (method === 'GET' ? none : reply);

    expect(await client.get(PhoneOutbox).send()).toBe(true);

    expect(posts()).toHaveLength(1);
    expect(read('scormTable.json').map(({ IsSyn }) => IsSyn)).not.toContain('0');
  },
);
