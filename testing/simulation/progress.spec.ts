import fc from 'fast-check';
import { Clock } from './browser';
import { buildClient, type Client, type CourseRun, Device, type Place, places } from './device';
import { elsewhere } from './elsewhere-stories';
import { rare, type Story } from './rare-stories';
import { type Attempt, manners, Service } from './service';
import { playStories } from './stories';

/*
 * Learners with two devices, windows, and a service that fails. All run the client's real code for
 * online courses.
 */

const second = 1000;
const minute = 60 * second;
/** How long after his last step the client doesn't expect a learner on another device. */
const soon = 90 * second;

interface Left {
  readonly run: CourseRun;
  readonly place: string;
  readonly at: number;
}

/** What a learner has really done, to compare it with what the service has in the end. */
class Learnt {
  /** The runs that he has left, with his place in each. The last one should count. */
  readonly left: Left[] = [];
  isDone = false;
  score = 0;
  attempts = 0;
}

class World {
  readonly clock = new Clock();
  readonly service = new Service(this.clock);
  readonly devices: readonly Device[];
  readonly learnt: Readonly<Record<string, Learnt>> = { ana: new Learnt(), ben: new Learnt() };
  pages = 0;
  /** When a course last told something only as it closed. */
  lastWordsAt = 0;

  constructor(client: Client) {
    const device = (name: string) => new Device(name, this.clock, this.service, client);
    this.devices = [device(''), device(' at work')];
  }
}

interface Scene {
  readonly world: World;
  readonly device: Device;
  readonly place: Place;
}

/** A step of a story. It returns false when it isn't possible at that moment. */
type Step = (scene: Scene) => unknown;
type Steps = Readonly<Record<string, Step>>;

/** A step in which the learner does something in the running course. */
function learn(work: (run: CourseRun, learnt: Learnt, world: World) => unknown): Step {
  return ({ device, place: where, world }) => {
    const run = device.runs.get(where);
    const learnt = world.learnt[run?.learner ?? ''];
    if (!run?.isReady || !learnt) return false;
    if (work(run, learnt, world) === false) return false;
    learnt.left.push({ run, place: run.place, at: world.clock.now });
    return true;
  };
}

/**
 * Whether the device has had one window only. Once storage is emptied, a second one can't know what
 * the first had stored.
 */
const hadOneWindow = ({ placesUsed }: Device) => placesUsed.size < 2;

/** A step in which he comes back and only closes the course, which then stores something by itself. */
function closeOnly(work: (run: CourseRun, learnt: Learnt, world: World) => unknown): Step {
  return async ({ device, place, world }) => {
    const run = device.runs.get(place);
    const learnt = world.learnt[run?.learner ?? ''];
    // Where he has done nothing else, what it stores then may be all that he has learned.
    if (!run?.isReady || !learnt?.left.some((one) => one.run === run)) return false;
    // Once the app's page that has opened it is gone, it may have no time to ask where he is. Two windows
    // tell by the clock in which he was last.
    const { opener } = run.page.window as { readonly opener?: { readonly closed: boolean } };
    if (opener?.closed || (device.browser.isReset && !hadOneWindow(device))) return false;
    for (const page of device.browser.pages) page.cover();
    await world.clock.pass(second);
    world.lastWordsAt = world.clock.now;
    work(run, learnt, world);
    device.close(place);
    return true;
  };
}

/** What a window tells as it closes may be in local storage alone, and on disk only after a minute. */
const isKept = ({ clock, lastWordsAt }: World) => clock.now > lastWordsAt + minute;

const opens = 'opens the course';
const inCourse: Steps = {
  [opens]: ({ device, place }) => !device.runs.has(place) && !device.isBare && device.open(place),
  'turns a page': learn((run, _, world) => {
    run.set('core.lesson_location', `page ${++world.pages}`);
    run.set('suspend_data', `answers up to page ${world.pages}`);
  }),
  scores: learn((run, learnt) => {
    learnt.attempts++;
    learnt.score += 10;
    run.set('core.score.raw', String(learnt.score));
  }),
  'tries again and scores less': learn((run, learnt) => {
    if (!learnt.score) return false;
    learnt.attempts++;
    run.set('core.score.raw', String(learnt.score - 1 / learnt.attempts));
    return true;
  }),
  completes: learn((run, learnt) => {
    if (learnt.isDone) return false;
    learnt.isDone = true;
    run.set('core.lesson_status', 'completed');
    return true;
  }),
  'begins anew': learn((run) => {
    if (!run.place) return false;
    run.set('core.lesson_location', '');
    run.set('suspend_data', '');
    return true;
  }),
  'turns a page with a score, after which the course ends and begins again': learn(
    (run, learnt, world) => {
      learnt.attempts++;
      learnt.score += 10;
      run.set('core.lesson_location', `page ${++world.pages}`);
      run.set('core.score.raw', String(learnt.score));
      run.api?.LMSFinish();
      run.api?.LMSInitialize();
    },
  ),
  'ends and begins again': ({ device, place }) => {
    const api = device.runs.get(place)?.api; // some courses save after each value
    api?.LMSFinish();
    return api?.LMSInitialize() === 'true';
  },
  closes: ({ device, place }) => device.runs.has(place) && device.close(place),
  'comes back and closes, and the course notes when': closeOnly((run, _, { clock }) =>
    run.api?.LMSSetValue('cmi.suspend_data', `left at ${clock.now}`),
  ),
  'comes back and closes, and the course completes itself': closeOnly((run, learnt) => {
    learnt.isDone = true;
    run.api?.LMSSetValue('cmi.core.lesson_status', 'completed');
  }),
  'closes without a word': ({ device, place }) =>
    device.runs.has(place) && device.close(place, false, true),
  reloads: ({ device, place }) => {
    if (device.isBare || !device.runs.has(place)) return false;
    device.close(place, false);
    return device.open(place);
  },
};

const onDevice: Steps = {
  'looks at another page of the app': ({ device }) => device.useApp(),
  'closes the app': ({ device }) => device.closeApp(),
  'ana signs in': ({ device }) => device.useApp('ana'),
  'ben signs in': ({ device }) => device.useApp('ben'),
  'locks the device': ({ device: { browser } }) => {
    for (const page of browser.pages) page.cover();
  },
  'kills the browser': ({ device, world }) => !device.isBare && isKept(world) && device.kill(),
  'sets the clock back': ({ device: { browser } }) => browser.setClock(-60 * minute),
  'sets the clock ahead': ({ device: { browser } }) => browser.setClock(60 * minute),
  'empties local storage': ({ device, world }) =>
    !device.isBare && isKept(world) && device.browser.storage.replace({}),
  'runs out of local storage': ({ device }) => !device.isBare && device.browser.storage.leave(0),
  'has room for a few letters': ({ device }) =>
    !device.isBare && device.browser.storage.leave(1000),
  'has room again': ({ device }) => device.browser.storage.leave(Infinity),
  'empties all site data': ({ device, place, world }) => {
    const run = device.runs.get(place);
    if (!run) return false;
    const { learner } = run;
    const isLast = world.learnt[learner]?.left.at(-1)?.run === run;
    // What only a closed window knew is lost without a fault of the client.
    if (
      !isLast ||
      device.browser.storage.isShort ||
      !device.waiting().every((name) => name.includes(learner))
    )
      return false;
    device.empty();
    return true;
  },
};

const everywhere: Steps = {
  'two minutes pass': ({ world }) => world.clock.pass(2 * minute),
  'ten minutes pass': ({ world }) => world.clock.pass(10 * minute),
  ...Object.fromEntries(
    manners.map((manner) => [
      `the service ${manner}`,
      ({ world: { service } }: Scene) => service.manner !== manner && (service.manner = manner),
    ]),
  ),
  'the service does so with courses that open, too': ({ world: { service } }) =>
    !service.isSoWithAll && (service.isSoWithAll = true),
};

const steps: Steps = { ...inCourse, ...onDevice, ...everywhere };
const oneOf = (some: Steps) => fc.constantFrom(...Object.keys(some));
const story = (name: fc.Arbitrary<string>, at: readonly number[]): fc.Arbitrary<Story> =>
  fc.record({
    only: fc.option(fc.constantFrom(...places), { freq: 1 }),
    steps: fc.array(
      fc.record({ name, at: fc.constantFrom(...at), place: fc.constantFrom(places[0], ...places) }),
      { maxLength: 30, size: 'max' },
    ),
  });
const anything = fc.oneof(
  { arbitrary: oneOf(inCourse), weight: 3 },
  { arbitrary: oneOf(onDevice), weight: 1 },
  { arbitrary: oneOf(everywhere), weight: 1 },
);
/** Nothing fails: he only turns from one device to the other. */
const learning = fc.oneof(
  { arbitrary: oneOf(inCourse), weight: 3 },
  { arbitrary: fc.constantFrom('two minutes pass', 'ten minutes pass'), weight: 1 },
);
const stories = fc.oneof(
  { arbitrary: story(anything, [0, 0, 0, 1]), weight: 3 },
  { arbitrary: story(learning, [0, 1]), weight: 1 },
);
const client = buildClient();

/**
 * Plays a story, and waits until nothing is on its way any more. Returns what has happened, and
 * what is wrong.
 */
async function play({ only, steps: story }: Story) {
  const world = new World(await client);
  const { clock, devices, service } = world;
  const told: string[] = [];
  const act = async (name: string, { device, place }: Pick<Scene, 'device' | 'place'>) => {
    if ((await steps[name]?.({ world, device, place })) === false) return;
    const where = name in inCourse ? ` ${place}` : '';
    told.push(name in everywhere ? name : `${name}${where}${device.name}`);
    await clock.pass(second);
  };
  for (const { at, name, place } of story) {
    const device = devices[only ? 0 : at];
    if (!device) continue;
    const here = { device, place: only ?? place };
    if (name in inCourse) await act(opens, here);
    if (name !== opens) await act(name, here);
  }
  service.manner = 'works';
  for (const device of devices) {
    for (const place of places) device.close(place);
    await clock.pass(second); // nobody closes two devices at once
  }
  for (const device of devices) {
    for (const learner of Object.keys(world.learnt)) {
      await clock.pass(2 * minute);
      device.useApp(learner);
    }
  }
  await clock.pass(2 * minute);
  return { told, faults: faultsOf(world) };
}

/**
 * Whether the service may keep an older place: the device that sent it couldn't know of the last
 * one, or that of the last one couldn't know which is older.
 */
function mayStay(
  there: string,
  left: readonly Left[],
  { heard, past, refused, unheard }: Attempt,
): boolean {
  const last = left.at(-1);
  if (!last) return false;
  const { device, openedAt } = last.run;
  // Another device can't see that he has come back to a page that he had left, or to the beginning.
  const { at: turnedAt = 0 } = (last.place && left.find(({ place }) => place === last.place)) || {};
  const isBackThere = left.some(({ at, place }) => place !== last.place && at > turnedAt);
  if (isBackThere && left.some(({ run }) => run.device !== device)) return true;
  const came = past.filter(({ place }) => place === there);
  const lastAt = past.findLast(({ at, place }) => place === last.place && at >= last.at)?.at;
  if (!lastAt) {
    // A device that hears of another place just after he has turned a page knows that it is older, if
    // its clock is right.
    const turns = left.filter((one) => one === left.find(({ place }) => place === one.place));
    const known = turns.findLast(
      ({ at: step, run }) =>
        run === last.run &&
        heard.some(({ at, from }) => from === device && at >= step && at < step + soon),
    );
    const since = known && !device.browser.isReset ? Math.max(openedAt, known.at - soon) : openedAt;
    return came.some(({ at, from }) => from !== device && at > since);
  }
  const late = came.find(({ at }) => at >= lastAt);
  const { at: olderAt = 0, askedAt, from, isLast, leftAt = 0 } = late ?? {};
  const older = left.findLast(({ run }) => run.device === from);
  if (!older || from === device) return false;
  const asked = past.filter(({ from: asker, place }) => !place && asker === from);
  const hasAsked = asked.some(({ at }) => at <= lastAt && at > lastAt - 10 * second);
  // A learner's only copy is never held back, even if nobody tells where he is. A result waits no
  // longer than ten seconds for that.
  const isBlind = unheard.some(
    (one) =>
      one.from === from &&
      one.at > olderAt - 10 * second &&
      (one.at <= olderAt || one.leftAt <= leftAt - 10 * second),
  );
  // What a device sends soon after his last step there goes without a question, however late it
  // arrives: the client takes it for granted that nobody goes on elsewhere so fast.
  const isSoon = leftAt < older.at + soon;
  // Another place that it hears of by then may come from before or after that step: it takes the
  // longer time for the likelier one. A clock that was set ahead makes the time before seem longer.
  const away = older.run.device.browser.isReset ? soon : older.at - older.run.openedAt;
  const isTaken =
    turnedAt < older.at + soon && asked.some(({ at }) => at >= turnedAt && at < older.at + away);
  // A window that closes can't wait for an answer, and may still have what it couldn't send before.
  const failed = [...refused, ...unheard].filter((one) => one.from === from && one.at <= leftAt);
  const isLastTry = isLast && (askedAt !== undefined || failed.some(({ at }) => at > older.at));
  return isBlind || isSoon || isTaken || isLastTry || (hasAsked && olderAt < lastAt + 10 * second);
}

/** Returns which rules are broken at the end, when nothing is on its way any more. */
function faultsOf({ devices, learnt, service }: World): string[] {
  const faults = service.misnamed.map((name) => `a record of ${name} came under another name`);
  const expected = (isSo: boolean, fault: string) => isSo || faults.push(fault);
  for (const [learner, { attempts, isDone, left, score }] of Object.entries(learnt)) {
    const has = service.of(learner);
    const there = has.values['cmi.core.lesson_location'] ?? '';
    const { place = '' } = left.at(-1) ?? {};
    const isThere = there === place || mayStay(there, left, has);
    expected(isThere, `${learner} is at "${there}", not "${place}"`);
    expected(!isDone || service.isDone(learner), 'not completed');
    expected(!service.lowered.has(learner), 'a completion is lowered');
    const isCounted = [3, 4].every((path) => has.counted.get(path));
    expected(
      isCounted || !isDone || devices.some(({ isBare }) => isBare),
      'a path hears of no end',
    );
    expected(has.score >= score, `score ${has.score}, not ${score}`);
    // Two windows know of each other's progress only once it has arrived.
    const isKnown =
      devices.filter(({ placesUsed }) => placesUsed.size).length < 2 && devices.every(hadOneWindow);
    const isCounted1 = isKnown ? has.attempts === attempts : has.attempts <= attempts;
    expected(isCounted1, `${has.attempts} attempts count, not ${attempts}`);
    // If two windows close at once, the last request of one may be sent twice.
    const isOnce = new Set(has.sessions).size === has.sessions.length;
    expected(isOnce || !devices.every(hadOneWindow), 'the time of a window counts twice');
  }
  expected(!devices.some((device) => device.waiting().length), 'something waits for ever');
  const shortest = Math.min(...devices.flatMap(({ triedInVain }) => triedInVain));
  expected(shortest >= 30, `a course began in vain after ${shortest} s`);
  return faults;
}

playStories('loses no progress, whatever happens', stories, play, 700, [...elsewhere, ...rare]);

it.each([
  ['a result', []],
  ['a result after a new page', ['turns a page']],
])(
  'sends %s soon after its window has closed, though the service tells nobody where he is',
  async (_, before) => {
    const world = new World(await client);
    const { clock, devices, service } = world;
    const [device] = devices as [Device];
    const act = async (name: string) => {
      await steps[name]?.({ world, device, place: places[0] });
      await clock.pass(5 * second);
    };
    for (const name of [opens, 'turns a page', 'ten minutes pass']) await act(name);
    service.manner = 'hangs';
    vi.spyOn(service, 'meetsFailures').mockImplementation((path) =>
      path.endsWith('InitializeUser'),
    );
    for (const name of ['locks the device', ...before, 'scores', 'closes without a word'])
      await act(name);
    await clock.pass(minute);
    expect(service.of('ana').score).toBe(10);
  },
);
