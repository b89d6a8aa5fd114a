/*
 * Checks scanning from the measured distance up to the attendance in the demo server's data, with
 * a test phone whose position is set per case. Two tables cover the range and the outcomes of a
 * single scan. The tests after them cover sessions that share a name and a time, texts that are no
 * session codes, and the page without a camera.
 */
import { newWorld } from '#demo-server/new-world';
import { batchesOf } from '#demo-server/subjects/classroom/batches';
import { DeviceError } from '#core/device/device';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import type { TrainingActionRecord } from '#protocol/classroom/trainings';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { GeofenceCheckService } from './geofence-check.service';
import { readSessionCode, ScannedAttendance } from './scanned-attendance';

const here = { latitude: 52.0705, longitude: 4.3007 };
/**
 * Metres divided by the earth's radius give an angle in radians, which is then turned into
 * degrees: 100 metres are about 0.0009 degrees. The radius is the one that the service uses, so
 * both agree on the distance.
 */
const metresNorth = (metres: number) => ({
  ...here,
  latitude: here.latitude + (metres / 6_371_000) * (180 / Math.PI),
});

function phoneAt(place: typeof here | 'refused'): TestPhone {
  const phone = new TestPhone();
  phone.position = () =>
    place === 'refused' ? Promise.reject(new DeviceError('refused', 'No')) : Promise.resolve(place);
  return phone;
}

// 99 and 101 metres enclose a range of 100. An empty setting counts as 0 and accepts only the very
// spot, while "near" is no number and refuses even that.
it.each([
  ['100', 99, 'within range'],
  ['100', 101, 'out of range'],
  ['', 0, 'within range'],
  ['', 1, 'out of range'],
  ['near', 0, 'out of range'],
])('with a range of "%s" calls %i metres %s', async (txtGeofencingRange, metres, answer) => {
  const world = newWorld();
  for (const { settings } of world.tenants) Object.assign(settings, { txtGeofencingRange });
  const client = new TestClient({ user: 'learner', device: phoneAt(metresNorth(metres)), world });
  await client.open('/b2b/faq');
  expect(await client.get(GeofenceCheckService).checkUserlocation(here)).toBe(answer);
});

// The columns are the case, the phone's position, the batch, the index of its session and the
// expected text. The online case refuses the position and still gets an answer from the server,
// which shows that no position is asked for when a session has no place.
it.each([
  ['at the place', here, 16, 0, 'SCAN_STORED'],
  ['too far away', metresNorth(500), 16, 0, 'SCAN_TOO_FAR'],
  ['without a position', 'refused' as const, 16, 0, 'SCAN_POSITION_REFUSED'],
  ['too early', here, 7, 1, 'SCAN_TOO_EARLY'],
  ['online, without a position', 'refused' as const, 13, 0, 'SCAN_NOT_LISTED'],
  ['after the end', here, 200, 0, 'SCAN_TOO_LATE'],
])('answers a scan %s', async (_, place, batchID, session, text) => {
  const client = new TestClient({ user: 'learner', device: phoneAt(place) });
  await client.open('/b2b/faq');
  const batch = batchesOf(client.tenant).find(({ id }) => id === batchID);
  const { code = '', name: sessionName = '', timingID = 0 } = batch?.sessions[session] ?? {};
  const scanned = { trainingName: '', sessionName, Unique_ID: code, Batch_ID: batchID };
  const outcome = await client.get(ScannedAttendance).record(scanned);
  expect(outcome.text).toBe(text);
  const told = client.world.journal.find(({ path }) => path.includes(paths.sessionDetails));
  // The code can only be read in the room, so the server mustn't send it.
  expect(JSON.stringify(told?.reply)).not.toContain(code);

  const learner = client.tenant.accounts[0]?.person.id ?? 0;
  const isThere = batch?.participants.get(learner)?.attendance.get(timingID) === 'Present';
  // The message alone would prove little, so the attendance itself is looked up. It must be there
  // after 'SCAN_STORED' and after no other outcome.
  expect(isThere).toBe(text === 'SCAN_STORED');
  const post = client.requests.find(
    ({ method, url }) => method === 'POST' && url.includes(paths.listUserForAttendancePost),
  );
  // The other cases end here, as a scan from too far away is never posted and has no body to
  // compare.
  if (!isThere) return;
  const { participants, reservation } = post?.body as TrainingActionRecord;
  expect([participants, reservation]).toEqual([`${learner}|1,`, code]);
});

it('finds the session of the code among those that run now and bear one name', async () => {
  const client = new TestClient({ user: 'learner', device: phoneAt(here) });
  await client.open('/b2b/faq');
  const batch = batchesOf(client.tenant).find(({ id }) => id === 16);
  const [now] = batch?.sessions ?? [];
  if (!batch || !now) throw new Error('There is no batch 16');
  const day = 24 * 60 * 60_000;
  // Copies keep the name but get another code. Those moved by a day drop out by their time. Of the
  // three that are left, the first is too far away and the second has the wrong code, so the
  // search has to go on to the last.
  const moved = (days: number) => ({
    ...now,
    timingID: now.timingID + 100 + days,
    code: `other ${days}`,
    start: new Date(now.start.getTime() + days * day),
    end: new Date(now.end.getTime() + days * day),
  });
  // The first session takes place in another room at the same time.
  batch.sessions = [{ ...moved(0), place: metresNorth(500) }, moved(0), moved(-1), moved(1), now];
  const scanned = { trainingName: '', sessionName: now.name, Unique_ID: now.code, Batch_ID: 16 };
  expect((await client.get(ScannedAttendance).record(scanned)).text).toBe('SCAN_STORED');
});

it('takes only codes of sessions', () => {
  // Each text fails in its own way: the first is no JSON, 7 and null are JSON without the fields,
  // and the last lacks its Batch_ID.
  const codes = ['https://a.example', '7', 'null', '{"Unique_ID":"S-1"}'];
  expect(codes.map(readSessionCode)).toEqual(codes.map(() => undefined));
  expect(readSessionCode('{"Unique_ID":"S-1","Batch_ID":7}')).toBeTruthy();
});

it('says what to do without a camera', async () => {
  const client = new TestClient({ user: 'learner', device: new TestPhone() });
  await client.open('/b2b/qrcodescanner');
  expect(client.text()).toContain('No camera can be used here');
});
