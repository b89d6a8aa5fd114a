import fc from 'fast-check';
import { isFinal } from '#protocol/course-run/scorm-attempt';
import { Clock } from './browser';
import { buildClient, Device } from './device';
import { buildPhoneClient, people, Phone } from './phone';
import { phoneFaults } from './phone-faults';
import { PhoneService } from './phone-service';
import { manners } from './service';
import { rare } from './rare-phone-stories';
import { playStories } from './stories';

/*
 * A learner has a phone with the course on it, and a browser at work. The phone's app may end at any moment, also in the
 * middle of writing a file.
 */

const second = 1000;
const minute = 60 * second;
/** Milliseconds of a run that may be lost when the app, or the course's window, ends. */
const patience = { run: 1500, window: 7500 };

interface State {
  readonly place: string;
  readonly score: number;
  readonly isDone: boolean;
  /** How long he has learned on the phone. */
  readonly minutes: number;
}

/** What a learner has really done, to compare it with what is stored in the end. */
class Learnt {
  now: State = { place: '', score: 0, isDone: false, minutes: 0 };
  /** What must not be lost any more, whatever happens. */
  sure = this.now;
  /** The pages that he has been to since then. */
  places = [''];
  /** The last place on each device that he has left. */
  readonly left: (readonly [unknown, string])[] = [];
  /** The device where he learned last. The app may forget that when it is killed. */
  device?: unknown;
  sureDevice?: unknown;
  /** How much he had learned, in steps, when that became sure. */
  sureSince = 0;
  attempts = 0;
  score = 0;
}

class World {
  readonly clock = new Clock();
  readonly service = new PhoneService(this.clock);
  readonly phone: Phone;
  readonly browser: Device;
  readonly learnt: Readonly<Record<string, Learnt>> = { ana: new Learnt(), ben: new Learnt() };
  /** Grows whenever the app is killed. */
  life = 0;
  /**
   * Whether the service was ever late, or hung: two devices' requests may then arrive in any order.
   */
  wasLate = false;
  pages = 0;

  constructor(code: Awaited<typeof client>) {
    this.phone = new Phone(this.clock, this.service, code.phone);
    this.browser = new Device(' at work', this.clock, this.service, code.browser);
  }

  /** Notes progress. `place` is where the course has the learner, even if he turned no page. */
  learn(learner: string, device: unknown, place: string, change: Partial<State>): void {
    const learnt = this.learnt[learner];
    if (!learnt) return;
    const now = (learnt.now = { ...learnt.now, place, ...change });
    const turns = 'place' in change;
    learnt.places.push(now.place);
    this.service.noteLearning(place);
    learnt.left.push([device, now.place]);
    learnt.device = device;
    const times = learnt.left.length;
    const { life, phone } = this;
    const settle = () => {
      if (device === phone && life !== this.life) return;
      // Only this device's own news: the other one may still lose its last ones.
      const { isDone, minutes, score } = learnt.sure;
      learnt.sure = {
        place: now.place,
        score: Math.max(score, change.score ?? 0),
        isDone: isDone || Boolean(change.isDone),
        minutes,
      };
      if (times < learnt.sureSince) return;
      learnt.sureDevice = device;
      learnt.sureSince = times;
      if (turns) learnt.places = learnt.places.slice(learnt.places.lastIndexOf(now.place));
    };
    if (device !== phone) settle();
    else this.clock.after(phone.window ? patience.window : patience.run, settle);
  }

  /** Counts the time of a run that has ended on the phone. */
  count(learner: string): void {
    const { life } = this;
    const add = (state: State) => ({ ...state, minutes: state.minutes + 1 });
    const learnt = this.learnt[learner];
    if (!learnt) return;
    learnt.now = add(learnt.now);
    this.clock.after(patience.run, () => {
      if (life === this.life) learnt.sure = add(learnt.sure);
    });
  }

  /** Notes that the app was killed: its last moments may be lost. */
  breakOff(): void {
    this.life++;
    this.service.forgetLatest();
    for (const learnt of Object.values(this.learnt)) {
      const { isDone, score } = learnt.sure;
      learnt.now = { ...learnt.now, isDone, score };
    }
  }
}

/** A step of a story. It returns false when it isn't possible at that moment. */
type Step = (world: World, moment: number) => unknown;
type Steps = Readonly<Record<string, Step>>;

type Set = (element: string, value: string) => void;
/** Something that the learner does in the course. It returns false when it isn't possible. */
type Change = (set: Set, learnt: Learnt, world: World) => Partial<State> | false;

/** A step in which the learner does something in the course on the phone. */
const onPhone =
  (change: Change): Step =>
  (world) => {
    const { api, learner } = world.phone;
    const learnt = world.learnt[learner];
    if (!api || !learnt) return false;
    const news = change((name, value) => api.LMSSetValue(`cmi.${name}`, value), learnt, world);
    const place = api.LMSGetValue('cmi.core.lesson_location');
    if (news) world.learn(learner, world.phone, place, news);
    return news !== false;
  };

const turn = (set: Set, _: Learnt, world: World): Partial<State> => {
  const place = `page ${++world.pages}`;
  set('core.lesson_location', place);
  set('suspend_data', `answers up to ${place}`);
  return { place };
};
const score = (set: Set, learnt: Learnt): Partial<State> => {
  learnt.attempts++;
  learnt.score += 10;
  set('core.score.raw', String(learnt.score));
  return { score: learnt.score };
};
const scoreLess = (set: Set, learnt: Learnt): Partial<State> | false => {
  if (!learnt.score) return false;
  learnt.attempts++;
  set('core.score.raw', String(learnt.score - 1 / learnt.attempts));
  return {};
};
const complete = (set: Set, learnt: Learnt): Partial<State> | false => {
  if (learnt.now.isDone) return false;
  set('core.lesson_status', 'completed');
  return { isDone: true };
};

const inCourse: Steps = {
  async 'opens the course'({ clock, phone }) {
    if (phone.api) return false;
    phone.start().open();
    return clock.pass(2 * second);
  },
  'turns a page': onPhone(turn),
  scores: onPhone(score),
  'tries again and scores less': onPhone(scoreLess),
  completes: onPhone(complete),
  'ends the course': (world) => end(world),
  'closes its window': (world) => {
    if (!world.phone.window) return false;
    world.breakOff();
    world.phone.closeWindow();
    return true;
  },
};

async function end(world: World): Promise<boolean> {
  const { clock, phone } = world;
  const { api, learner } = phone;
  if (!api) return false;
  api.LMSSetValue('cmi.core.session_time', '00:01:00');
  api.LMSFinish();
  if (phone.window) {
    await clock.pass(4 * second); // the app needs a moment to notice that the course has ended
    return true;
  }
  phone.app?.close();
  world.count(learner);
  return true;
}

const withPhone: Steps = {
  downloads: ({ phone }) => phone.start().download(people[phone.learner] ?? 0),
  'removes the download'({ phone }) {
    phone.hasRemoved = true;
    phone.start().removeDownload(people[phone.learner] ?? 0);
  },
  'loses the network': ({ phone }) => phone.isOnline && !(phone.isOnline = false),
  'has a network again'({ phone }) {
    if (phone.isOnline) return false;
    phone.isOnline = true;
    phone.app?.backOnline();
    return true;
  },
  'fills the phone'({ phone: { disk } }) {
    // Without the phone's reserve of room nothing could be saved at all.
    if (disk.isFull || !disk.entries.has('DATA/reserve')) return false;
    disk.fill();
    return true;
  },
  'makes room again': ({ phone: { disk } }) => disk.isFull && disk.makeRoom(),
  'looks at another page of the app': ({ phone }) => phone.start().turn(),
  'comes back to the app': ({ phone }) => Boolean(phone.app) && phone.comeBack(),
  'ends the app': (world, moment) => {
    if (!world.phone.app) return false;
    const { life } = world;
    const kill = () => {
      if (life !== world.life) return;
      world.breakOff();
      world.phone.kill();
    };
    world.phone.disk.interrupt(moment, kill);
    world.clock.after(second, kill);
    return true;
  },
  'ana signs in': ({ phone }) => signIn(phone, 'ana'),
  'ben signs in': ({ phone }) => signIn(phone, 'ben'),
  'erases the app’s data': ({ phone }) => !phone.api && phone.start().erase(),
  'sets the clock back': ({ phone: { browser } }) => browser.setClock(-60 * minute),
  'sets the clock ahead': ({ phone: { browser } }) => browser.setClock(60 * minute),
};

function signIn(phone: Phone, learner: string): boolean {
  if (phone.window || phone.api || phone.learner === learner) return false; // a course still runs
  phone.learner = learner;
  phone.start().signIn();
  return true;
}

/** The place where the same learner's course opens in his browser at work. */
const there = 'in window 1';
const atWork: Steps = {
  'opens the course at work': ({ browser }) => !browser.runs.has(there) && browser.open(there),
  'turns a page at work': (world) => inBrowser(world, turn),
  'scores at work': (world) => inBrowser(world, score),
  'completes at work': (world) => inBrowser(world, complete),
  'closes the course at work': ({ browser }) => browser.runs.has(there) && browser.close(there),
};

function inBrowser(world: World, change: Change): boolean {
  const run = world.browser.runs.get(there);
  const learnt = world.learnt['ana'];
  if (!run?.isReady || !learnt) return false;
  const set: Set = (name, value) => run.set(name, value);
  const news = change(set, learnt, world);
  if (news) world.learn('ana', world.browser, run.place, news);
  return news !== false;
}

const everywhere: Steps = {
  'ten minutes pass': ({ clock }) => clock.pass(10 * minute),
  'the service does so with progress alone': ({ service }) =>
    service.isSoWithAll && !(service.isSoWithAll = false),
  'a newer package is published': ({ service }) => service.version < 9 && service.version++,
  ...Object.fromEntries(
    manners.map((manner) => [
      `the service ${manner}`,
      (world: World) => {
        if (world.service.manner === manner) return false;
        world.service.manner = manner;
        world.wasLate ||= manner.endsWith('late') || manner === 'hangs';
        return true;
      },
    ]),
  ),
};

const steps: Steps = { ...inCourse, ...withPhone, ...atWork, ...everywhere };
const oneOf = (some: Steps) => fc.constantFrom(...Object.keys(some));
const stories = fc.array(
  fc.record({
    name: fc.oneof(
      { arbitrary: oneOf(inCourse), weight: 6 },
      { arbitrary: oneOf(withPhone), weight: 3 },
      { arbitrary: fc.constant('ends the app'), weight: 2 },
      { arbitrary: oneOf(atWork), weight: 2 },
      { arbitrary: oneOf(everywhere), weight: 1 },
      { arbitrary: fc.constant('ten minutes pass'), weight: 1 },
    ),
    /** After how many steps with its files the app is killed. */
    moment: fc.nat(60),
  }),
  { maxLength: 30, size: 'max' },
);
type Story = ReturnType<typeof stories.generate>['value'];
const client = Promise.all([buildPhoneClient(), buildClient()]).then(([phone, browser]) => ({
  phone: { ...phone, course: browser.course },
  browser,
}));

async function play(story: Story) {
  const world = new World(await client);
  const { browser, clock, phone, service } = world;
  phone.start().signIn();
  await clock.pass(second);
  phone.start().download(1);
  await clock.pass(2 * second);
  const told: string[] = [];
  for (const { moment, name } of story) {
    if ((await steps[name]?.(world, moment)) === false) continue;
    if (name === 'ends the app') told.push(`${name} after ${moment} steps with its files`);
    else {
      told.push(name);
      await clock.pass(second); // what has just begun may be lost
    }
  }
  await clock.pass(second); // the app may still end
  service.manner = 'works';
  phone.isOnline = true;
  phone.disk.makeRoom();
  browser.close(there);
  await clock.pass(second); // nobody closes two devices at once
  for (let ends = 0; ends < 2; ends++) {
    // If a course was only opening, it shows now, and has to be closed.
    await end(world);
    if (phone.window) phone.closeWindow();
    await clock.pass(2 * minute);
  }
  browser.useApp();
  await clock.pass(second); // if both sent at once, either might win
  for (const learner of ['ana', 'ben', 'ana']) {
    phone.learner = learner;
    phone.start().signIn();
    await clock.pass(2 * minute);
    phone.start().list(); // what he reads there
    await clock.pass(second);
  }
  return { told, faults: faultsOf(world) };
}

/** Returns which rules are broken at the end, when nothing is on its way any more. */
function faultsOf({ browser, learnt, phone, service, wasLate }: World): string[] {
  const isRace = wasLate && browser.placesUsed.size > 0;
  const faults = service.misnamed.map((name) => `a record of ${name} came under another name`);
  const expected = (isSo: boolean, fault: string) => isSo || faults.push(fault);
  for (const [learner, one] of Object.entries(learnt)) {
    const { attempts, device, left, now, places, sure, sureDevice } = one;
    const { attempts: counted, score, values } = service.of(learner);
    const there = values['cmi.core.lesson_location'] ?? '';
    // If he learned on two devices, the place of the one that sends last counts.
    const isLast = (where: unknown) => where === device && where === sureDevice;
    const isOther = left.some(([where, place]) => !isLast(where) && place === there);
    const isCrossed = service.crossed.get(learner) === there;
    expected(
      places.includes(there) || isOther || isRace || isCrossed,
      `${learner} is at "${there}", not "${places.join('" or "')}"`,
    );
    expected(!sure.isDone || isFinal(values['cmi.core.lesson_status'] ?? ''), 'not completed');
    expected(!sure.isDone || !service.lowered.has(learner), 'a completion is lowered');
    expected(score >= sure.score, `score ${score}, not ${sure.score}`);
    expected(counted <= attempts, `${counted} attempts count, not ${attempts}`);
    const [, minutes = 0] = (values['cmi.core.total_time'] ?? '').split(':').map(Number);
    const isRight = minutes >= sure.minutes && minutes <= now.minutes;
    expected(isRight, `${minutes} minutes count, not ${sure.minutes} to ${now.minutes}`);
  }
  expected(!browser.waiting().length, 'something waits at work for ever');
  faults.push(...service.undone.map((what) => `the phone undoes ${what}`));
  return [...faults, ...phoneFaults(phone, service)];
}

playStories('loses no progress on a phone, whatever happens', stories, play, 600, rare);
