/*
 * Checks runs on a phone by the files that they leave on its disk. `beginRun` signs a learner in,
 * writes one attempt and one course, and begins a run. The tests then set values through the run's
 * `api` as a package would, end the run or let it break off, and read the tables back. Room on the
 * disk and the learning paths are arranged by the tests that need them.
 */
import { readVisitor } from '#core/visitor';
import { AppSessionObject } from '#core/app-session-object';
import { runWords } from '#protocol/course-run/offline-run';
import { TestClient } from '#testing/test-client';
import { TestPhone } from '#testing/test-phone';
import { DeviceLaunch } from '../launch/device-launch';
import { DeviceRuns } from './device-runs';

async function beginRun() {
  const phone = new TestPhone();
  const client = new TestClient({ user: 'learner', device: phone });
  await client.open('/b2b/download');
  const visitor = readVisitor(client.get(AppSessionObject));
  const { domainID, id: userID } = visitor;
  const write = (name: string, rows: unknown) =>
    phone.disk.write(`data/${name}`, JSON.stringify(rows));
  const read = (name: string) => JSON.parse(phone.disk.read(`data/${name}`)) as unknown;
  // Attempt and course carry the ids of `item` below, so the run's end is written to these rows.
  write('scormTable.json', [{ courseID: 1, userID, cmiID: 1, communicationID: 1 }]);
  write('courseList.json', { topics: [], courses: [{ id: 1, Ref_UserId: userID }] });
  const runs = client.get(DeviceRuns);
  const item = { kind: 'course', id: 1, userID, domainID } as const;
  const run = await runs.begin(item, visitor, { words: runWords, finished: () => undefined });
  // Begins the same course once more, to show what a later run gets from the stored attempt.
  const again = () => runs.begin(item, visitor, { words: runWords, finished: () => undefined });
  return { again, client, item, phone, read, run, runs, write };
}

it('writes a run’s end once a full phone has room again, and counts it once', async () => {
  const { phone, read, run, runs } = await beginRun();
  phone.disk.isFull = true;
  run?.api.LMSSetValue('cmi.core.score.raw', '70');
  run?.api.LMSSetValue('cmi.core.session_time', '00:10:00');
  // The end fails as a whole for the caller, but score and time must not be lost: `endLeft` writes
  // them later.
  await expect(run?.end()).rejects.toMatchObject({ code: 'full' });

  phone.disk.isFull = false;
  await runs.endLeft();
  // The second call must find nothing left to do, or `assessmentAttempts` would be 2 instead of 1.
  await runs.endLeft();

  expect(read('scormTable.json')).toMatchObject([{ RawScore: '70', TotalTime: '00:10:00' }]);
  expect(read('courseList.json')).toMatchObject({
    courses: [{ Score: '70', assessmentAttempts: 1 }],
  });
  expect(read('runningAttempts.json')).toEqual([]);
});

it('keeps the place of a package that never asks for it, in case the app breaks off', async () => {
  const { phone, read, run } = await beginRun();
  run?.api.LMSSetValue('cmi.core.lesson_location', '4');
  const isKept = () => phone.disk.exists('data/runningAttempts.json');
  // The run is not ended here. The place has to reach the disk by itself, so the test waits up to
  // three seconds for the file.
  await vi.waitFor(() => expect(isKept()).toBe(true), { timeout: 3000 });
  expect(read('runningAttempts.json')).toMatchObject([
    { set: { 'cmi.core.lesson_location': '4' } },
  ]);
});

it('tells packages the standard’s words, whatever the phone stores', async () => {
  const { again, read, run } = await beginRun();
  const status = 'cmi.core.lesson_status';
  expect(run?.api.LMSGetValue(status)).toBe('not attempted');
  await run?.end();
  // One state has two spellings: the table stores InProgress, and the next run tells the package
  // incomplete.
  expect(read('scormTable.json')).toMatchObject([{ LessonStatus: 'InProgress' }]);
  expect((await again())?.api.LMSGetValue(status)).toBe('incomplete');
});

// Both kinds must reach the path's file, though they are completed in different ways.
it.each(['package', 'film'])(
  'counts a completed %s at once in every path that has it',
  async (kind) => {
    const { client, item, read, run, write } = await beginRun();
    const step = { ModuleID: 1, Step: 'ELEARNING', ModuleStatus: 'Not Started' };
    // The same step for this learner and for learner 99, whose row must stay Not Started.
    const StepDetails = [item.userID, 99].map((Ref_UserId) => ({ ...step, Ref_UserId }));
    write('LPWithCourseDetails.json', [{ StepDetails }]);

    // A package reports its completion through the `api`. A film reports nothing there, so its run
    // ends without a status and `noteDone` marks it afterwards.
    if (kind === 'package') run?.api.LMSSetValue('cmi.core.lesson_status', 'completed');
    await run?.end();
    if (kind === 'film') {
      const film = { id: 1, name: '', topicId: 1 };
      const launch = client.get(DeviceLaunch);
      await launch.noteDone({ item, words: runWords }, 'Completed', film, new Date());
    }

    expect(read('LPWithCourseDetails.json')).toMatchObject([
      { StepDetails: [{ ModuleStatus: 'Completed' }, { ModuleStatus: 'Not Started' }] },
    ]);
  },
);
