/*
 * Drives attempts as a package does, by the calls of `scormApi`, and checks what becomes of them.
 * `run` joins both sides: reads come from the attempt that `course` holds, and each write replaces
 * it with the one that `storeValue` returns. The tests about endings use a plainer host, which
 * ignores writes and counts `finish`; they need fake timers, since a second must pass before it is
 * called.
 */
import { scormApi } from '#protocol/course-run/scorm-api';
import {
  attemptRecord,
  confirmAttempt,
  isFinal,
  openAttempt,
  storeValue,
} from '#protocol/course-run/scorm-attempt';

const learner = { id: 12, name: 'Ana', domainID: 5, userCode: 'ana' };

/** A course that runs, and how often each post was asked for. */
function run(stored: Parameters<typeof openAttempt>[2]) {
  const course = { attempt: openAttempt(learner, 7, stored), urgent: 0 };
  const api = scormApi({
    read: () => course.attempt,
    write(element, value) {
      const { attempt, isUrgent } = storeValue(course.attempt, element, value);
      course.attempt = attempt;
      course.urgent += Number(isUrgent);
    },
    // Without a stored reply the attempt exists all the same, but `LMSInitialize` answers "false".
    isOpen: () => Boolean(stored),
    finish: () => undefined,
  });
  return { api, course };
}

// A "c" or "p" must be followed by at least one more permitted character up to the very end, so a
// lone "C" and a trailing space both fail.
it.each([
  ['completed', true],
  ['Passed', true],
  ['C', false],
  ['completed ', false],
  ['incomplete', false],
  ['', false],
])('counts "%s" as final: %s', (status, is) => expect(isFinal(status)).toBe(is));

it('never gives up a passed course, whether or not the server has heard of it', () => {
  const { api, course } = run({ communicationid: 77, lesson_status: 'incomplete' });
  api.LMSSetValue('cmi.core.lesson_status', 'passed');
  // The answer is "true" although the value is dropped: a course never learns of it.
  expect(api.LMSSetValue('cmi.core.lesson_status', 'incomplete')).toBe('true');
  expect(api.LMSGetValue('cmi.core.lesson_status')).toBe('passed');

  // This moves "passed" from `newStatus` to `status`, so from here on the other half of the check
  // in `storeValue` has to hold off "failed".
  course.attempt = confirmAttempt(course.attempt);
  api.LMSSetValue('cmi.core.lesson_status', 'failed');

  expect(api.LMSGetValue('cmi.core.lesson_status')).toBe('passed');
  expect(course.urgent).toBe(1);
});

it('counts a new score as one attempt', () => {
  const { api, course } = run({ communicationid: 77, raw: 50, assessmentAttempts: '2' });
  // 50 is the text already held, and "50.0" is the same number, so neither counts. The first 80
  // raises the attempts from 2 to 3; the last two become the same text "80" and change nothing.
  for (const score of [50, '50.0', 80, '80', 80.0]) api.LMSSetValue('cmi.core.score.raw', score);
  expect([course.attempt.attempts, course.urgent]).toEqual([3, 1]);
});

it('keeps no score that is no number', () => {
  const { api, course } = run({ communicationid: 77 });
  for (const element of ['core.score.raw', 'core.score.max', 'objectives.0.score.raw']) {
    expect(api.LMSSetValue(`cmi.${element}`, String(0 / 0))).toBe('true');
  }
  // Only elements with ".score." in their name lose a "NaN"; elsewhere it is ordinary text and
  // stays.
  api.LMSSetValue('cmi.core.lesson_location', 'NaN');
  expect(course.attempt.attempts).toBe(0);
  const held = Object.entries(course.attempt.values).filter(([, value]) => value === 'NaN');
  expect(held).toEqual([['cmi.core.lesson_location', 'NaN']]);
});

it('gives back what was stored, and tells whether to resume', () => {
  const { api } = run({ communicationid: 77, lesson_location: 'page 4' });
  expect(api.LMSInitialize()).toBe('true');
  expect(api.LMSGetValue('cmi.core.entry')).toBe('resume');
  expect(api.LMSGetValue('cmi.core.lesson_location')).toBe('page 4');
  expect(api.LMSGetValue('cmi.comments')).toBe('');
  // Packages add to it.
  expect(api.LMSGetValue('cmi.core.total_time')).toBe('0000:00:00.00');
  // Each question counts one up, whether or not an interaction was stored.
  expect(['', '', ''].map(() => api.LMSGetValue('cmi.interactions._count'))).toEqual([
    '1',
    '2',
    '3',
  ]);
  // Two elements of objective 0 make one objective, since only distinct numbers count.
  api.LMSSetValue('cmi.objectives.0.id', 'knots');
  api.LMSSetValue('cmi.objectives.0.status', 'passed');
  expect(api.LMSGetValue('cmi.objectives._count')).toBe('1');
  expect(run({ communicationid: 77 }).api.LMSGetValue('cmi.core.entry')).toBe('ab-initio');
  expect(run(undefined).api.LMSInitialize()).toBe('false');
});

it('ends with the package, but never with one that begins and ends anew for each value', () => {
  vi.useFakeTimers();
  const finish = vi.fn();
  const host = { read: () => openAttempt(learner, 7, {}), write: () => undefined, finish };
  const [once, often] = [0, 1].map(() => scormApi({ ...host, isOpen: () => true }));
  // The second `LMSInitialize` comes while the first ending is still pending. That marks the
  // course as one that ends often, so the last `LMSFinish` starts no timer.
  for (const call of ['LMSInitialize', 'LMSFinish', 'LMSInitialize', 'LMSFinish'] as const) {
    often?.[call]();
  }
  vi.runAllTimers();
  expect(finish).not.toHaveBeenCalled();

  once?.LMSInitialize();
  once?.LMSFinish();
  vi.runAllTimers();
  expect(finish).toHaveBeenCalledOnce();
});

it.each([
  ['stays with a course whose page is turned', ['pagehide'], 0],
  ['ends with one that says so before its last page', ['click', 'pagehide'], 1],
])('%s', (_, events, times) => {
  vi.useFakeTimers();
  const finish = vi.fn();
  const host = { read: () => openAttempt(learner, 7, {}), write: () => undefined, finish };
  const api = scormApi({ ...host, isOpen: () => true });
  const frame = document.body.appendChild(document.createElement('iframe'));
  vi.stubGlobal('length', 1); // frames that this window doesn't count by itself
  vi.stubGlobal('0', frame.contentWindow);
  api.LMSInitialize();
  for (const type of events) {
    // The listener calls from within the event, because `isTurning` reads the frame's current
    // `event`, which is gone afterwards. After a click the course already counts as over, so the
    // later "pagehide" only starts the second anew.
    frame.contentWindow?.addEventListener(type, () => api.LMSFinish());
    frame.contentWindow?.dispatchEvent(new Event(type));
  }
  vi.runAllTimers();
  expect(finish).toHaveBeenCalledTimes(times);
  vi.unstubAllGlobals();
  frame.remove();
});

it('writes the record in the order that the server reads', () => {
  // A score of null becomes an empty text.
  const { api, course } = run({ communicationid: 77, userCourseDetailsID: '9', raw: null });
  api.LMSSetValue('cmi.core.session_time', '00:01:00');
  const text = JSON.stringify(attemptRecord(course.attempt));
  expect(text).toMatch(
    /^{"domainid":"5","userCode":"ana","courseID":"7","communicationid":77,"userCourseDetailsID":"9","score":"","assessmentAttempts":0,"oldCourseStatus":"","obj":{"cmi.suspend_data":"",.*"cmi.core.session_time":"00:01:00"},"interactionid":""}$/,
  );
  // `JSON.stringify` leaves out keys whose value is undefined, so an attempt without a stored
  // reply has no such key at all.
  expect(JSON.stringify(attemptRecord(run(undefined).course.attempt))).not.toContain(
    'communicationid',
  );
});
