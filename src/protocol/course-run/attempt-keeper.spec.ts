import { AttemptKeeper } from '#protocol/course-run/attempt-keeper';
import type { ScormUserKeyValues } from '#protocol/course-run/scorm';
import { enqueue, waitingFor } from '#protocol/course-run/waiting-progress';

const learner = { id: 12, name: 'Ana', domainID: '5', userCode: 'ana' };

/** What the server holds of each attempt, and whether it takes anything. */
let server: Record<string, Readonly<Record<string, string>>>;
let isRefusing: boolean;

beforeEach(() => {
  localStorage.clear();
  server = {};
  isRefusing = false;
});

/** A window in which the learner opens a course. */
function open(attempt: number): AttemptKeeper {
  const keeper = new AttemptKeeper(learner, attempt, {
    autosave: 1_000_000,
    post: ({ communicationid, obj }: ScormUserKeyValues) => {
      if (isRefusing) return Promise.reject(new Error('500'));
      server[String(communicationid)] = obj;
      return Promise.resolve();
    },
    refused: () => undefined,
    unkept: () => undefined,
    finished: () => undefined,
  });
  const stored = server[attempt] ?? {};
  keeper.open({
    communicationid: attempt,
    lesson_location: stored['cmi.core.lesson_location'],
    lesson_status: stored['cmi.core.lesson_status'],
    raw: stored['cmi.core.score.raw'],
  });
  return keeper;
}

const waiting = () =>
  waitingFor(localStorage, learner).map(({ text }) => {
    const { communicationid, obj } = JSON.parse(text) as ScormUserKeyValues;
    return [communicationid, obj['cmi.core.lesson_location']];
  });

it('goes on from what an earlier window could not send', async () => {
  const first = open(77);
  first.api.LMSSetValue('cmi.core.lesson_location', '3');
  await first.close();
  isRefusing = true;
  first.api.LMSSetValue('cmi.core.lesson_location', '7');
  first.api.LMSSetValue('cmi.core.lesson_status', 'passed');
  await first.close();
  isRefusing = false;

  const { api } = open(77);

  expect(api.LMSGetValue('cmi.core.lesson_location')).toBe('7');
  expect(api.LMSGetValue('cmi.core.entry')).toBe('resume');
  await vi.waitFor(() => expect(server[77]).toMatchObject({ 'cmi.core.lesson_status': 'passed' }));
  expect(waiting()).toEqual([]);
});

it('keeps one newest record of each course that runs at the same time', async () => {
  const [one, other] = [open(77), open(78)];
  for (const page of ['1', '2', '3']) {
    one.api.LMSSetValue('cmi.core.lesson_location', page);
    other.api.LMSSetValue('cmi.core.lesson_location', page + page);
  }
  expect(waiting()).toEqual([
    [77, '3'],
    [78, '33'],
  ]);

  await one.close();

  expect(waiting()).toEqual([[78, '33']]);
});

it('answers a course whose values no longer fit into the storage, and sends them at once', async () => {
  const { api } = open(77);
  const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  const silent = vi.spyOn(console, 'error').mockReturnValue();
  expect(api.LMSSetValue('cmi.core.lesson_location', '5')).toBe('true');
  await vi.waitFor(() => expect(server[77]).toMatchObject({ 'cmi.core.lesson_location': '5' }));
  full.mockRestore();
  silent.mockRestore();
});

it('never lets a film’s beginning follow its end', () => {
  const tell = (Course_Status: string) =>
    enqueue(localStorage, {
      kind: 'status',
      owner: learner,
      text: JSON.stringify({ CourseID: 9, Course_Status }),
      context: {},
    });
  expect(['incomplete', 'COMPLETED', 'incomplete'].map(tell)).toEqual([true, true, false]);
  expect(waitingFor(localStorage, learner).map(({ text }) => text)).toEqual([
    '{"CourseID":9,"Course_Status":"COMPLETED"}',
  ]);
});
