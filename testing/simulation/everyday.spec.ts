/*
 * Plays random stories of one learner, on a phone and in the places of a computer, and lists where
 * the stored progress differs from what he did. The phone, the computer and the service of a story
 * share one clock. `Seat` hides which device a step happens on, and `Learnt` writes to the open
 * seat's course while it notes what to expect. Values are compared whenever another place opens,
 * and at the end along with attempts, score and session times.
 */
import fc from 'fast-check';
import type { ScormApi } from '#protocol/course-run/scorm';
import { Clock } from './browser';
import { buildClient, Device, type Place, places } from './device';
import { buildPhoneClient, Phone } from './phone';
import { PhoneService } from './phone-service';
import { playStories } from './stories';

/*
 * A learner who does one thing after the other, with a service that works: then all that the course has told
 * arrives exactly, and wherever he opens it, it is as he left it.
 */

const second = 1000;
const minute = 60 * second;
const time = 'cmi.core.session_time';
const client = Promise.all([buildClient(), buildPhoneClient()]);

/** Notes the time of each session as often as it arrives. */
class CountingService extends PhoneService {
  readonly times: unknown[] = [];

  /**
   * Finds a session time in either form of request: one `parameter` with its `value`, or several
   * values together in `obj`. Repeats are kept, so a time that arrives twice shows at the end.
   */
  protected override take(...asked: Parameters<PhoneService['take']>): unknown {
    const { obj, parameter, value } = asked[2] as Record<string, unknown>;
    const told = parameter === time ? value : (obj as Record<string, unknown> | undefined)?.[time];
    if (told) this.times.push(told);
    return super.take(...asked);
  }
}

/** Where he learns, one place at a time. */
interface Seat {
  readonly api: () => ScormApi | undefined;
  open(): unknown;
  close(): void;
  hide(isHidden: boolean): void;
}

function onComputer(computer: Device, place: Place): Seat {
  return {
    api: () => computer.runs.get(place)?.api,
    open: () => computer.open(place),
    close: () => computer.close(place, false, true),
    hide: (isHidden) => {
      for (const page of computer.browser.pages) page.hide(isHidden);
    },
  };
}

function onPhone(phone: Phone): Seat {
  return {
    api: () => phone.api,
    open: () => phone.start().open(),
    close: () => phone.closeWindow(),
    hide: (isHidden) => phone.window?.hide(isHidden),
  };
}

/** What he has done, as the service should have it in the end. */
class Learnt {
  readonly values: Record<string, string> = {};
  readonly times: string[] = [];
  attempts = 0;
  score = 0;
  steps = 0;

  constructor(private readonly api: () => ScormApi | undefined) {}

  /**
   * The value is expected even if no course is open to take it, so a course that failed to open
   * shows as a fault later. Times and scores are left out, since `times`, `attempts` and `score`
   * account for them.
   */
  set(name: string, value: string): void {
    this.api()?.LMSSetValue(name, value);
    if (name !== time && !name.includes('score')) this.values[name] = value;
  }

  tryQuiz(score: number): void {
    this.attempts++;
    this.score = Math.max(this.score, score);
    this.set('cmi.core.score.raw', String(score));
  }
}

/**
 * `steps` counts on across all of these, so no numbered text comes twice and a stale one is
 * noticed. A lower score differs from the one before as well: with a best of 1 after one try it is
 * 1 - 1/3, then 1 - 1/4, while the expected score stays 1.
 */
const inCourse: Readonly<Record<string, (learnt: Learnt) => void>> = {
  'turns a page': (learnt) => learnt.set('cmi.core.lesson_location', `page ${++learnt.steps}`),
  'goes to the menu': (learnt) => {
    learnt.set('cmi.core.lesson_location', 'menu');
    learnt.set('cmi.suspend_data', `chapter ${++learnt.steps}`);
  },
  'writes something': (learnt) => learnt.set('cmi.suspend_data', `note ${++learnt.steps}`),
  answers: (learnt) => learnt.set('cmi.interactions.0.result', `answer ${++learnt.steps}`),
  'scores more': (learnt) => learnt.tryQuiz(learnt.score + 1),
  'scores less': (learnt) => learnt.tryQuiz(learnt.score - 1 / (learnt.attempts + 2)),
};
const meanwhile = [
  'waits a minute',
  'watches a film',
  'locks the screen',
  'closes',
  'notes and closes',
];

/**
 * `fc.nat` includes its upper bound, so `seat` is 0 for the phone or 1 to `places.length` for the
 * computer. Steps in the course are listed twice to come up more often: 12 of 17 names.
 */
const stories = fc.array(
  fc.record({
    seat: fc.nat(places.length),
    name: fc.constantFrom(...Object.keys(inCourse), ...Object.keys(inCourse), ...meanwhile),
  }),
  { maxLength: 10, size: 'max' },
);

async function play(story: ReturnType<typeof stories.generate>['value']) {
  const [code, phoneCode] = await client;
  const clock = new Clock();
  const service = new CountingService(clock);
  const phone = new Phone(clock, service, { ...phoneCode, course: code.course });
  const computer = new Device('', clock, service, code);
  const seats = [onPhone(phone), ...places.map((place) => onComputer(computer, place))];
  phone.start().signIn();
  computer.useApp();
  await clock.pass(2 * second);

  let seat: Seat | undefined;
  const learnt = new Learnt(() => seat?.api());
  const told: string[] = [];
  const faults: string[] = [];
  const compare = (where: string, value: (name: string) => string | undefined) => {
    for (const [name, wanted] of Object.entries(learnt.values)) {
      const there = value(name) ?? '';
      if (there !== wanted) faults.push(`${where}, ${name} is "${there}", not "${wanted}"`);
    }
  };
  // The session time has to be set while `seat` still stands, since `learnt` reaches the course
  // through it. Its text is only a mark, `time 0`, then `time 1`, by which a lost, repeated or
  // misplaced one is found.
  const close = async () => {
    if (!seat) return;
    learnt.times.push(`time ${learnt.times.length}`);
    learnt.set(time, learnt.times.at(-1) ?? '');
    seat.close();
    seat = undefined;
    await clock.pass(15 * minute);
  };
  const open = async (next: Seat) => {
    if (seat === next) return;
    await close();
    await next.open();
    await clock.pass(8 * second);
    seat = next;
    const { api } = next;
    // A SCORM 1.2 course can write interactions but not read them, so they pass here and are
    // compared only at the end.
    compare('as it opens', (name) =>
      name.includes('interactions') ? learnt.values[name] : api()?.LMSGetValue(name),
    );
  };
  const pass: Readonly<Record<string, () => Promise<void>>> = {
    'waits a minute': () => clock.pass(minute),
    'watches a film': () => clock.pass(12 * minute),
    'locks the screen': async () => {
      seat?.hide(true);
      await clock.pass(5 * minute);
      seat?.hide(false);
    },
    closes: close,
    'notes and closes': () => {
      inCourse['writes something']?.(learnt);
      return close();
    },
  };
  // Each name stands in one of the two tables, so the other lookup does nothing. Even `closes`
  // first opens its place if it isn't open, which compares the values there.
  for (const { name, seat: at } of story) {
    const next = seats[at];
    if (!next) continue;
    await open(next);
    inCourse[name]?.(learnt);
    await pass[name]?.();
    told.push(`${name} ${['on the phone', ...places][at]}`);
    await clock.pass(3 * second); // what he does just before he closes a phone's window may be lost
  }
  await close();
  const { attempts, score, values } = service.of('ana');
  compare('in the end', (name) => values[name]);
  const isRight = attempts === learnt.attempts && score === learnt.score;
  if (!isRight)
    faults.push(`${attempts} attempts up to ${score}, not ${learnt.attempts} to ${learnt.score}`);
  const times = service.times.join();
  if (times !== learnt.times.join()) faults.push(`the times ${times} count`);
  return { told, faults };
}

playStories('lets all arrive exactly, on ordinary days', stories, play, 400);
