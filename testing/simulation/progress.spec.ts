import fc from 'fast-check';
import { isFinal } from '#protocol/course-run/scorm-attempt';
import { Clock } from './browser';
import { buildClient, type Client, type CourseWindow, Device } from './device';
import { manners, Service } from './service';
import { playStories } from './stories';

/*
 * Learners with two devices, windows, and a service that fails. All run the client's real code for
 * online courses.
 */

const second = 1000;
const minute = 60 * second;

/** What a learner has done, whoever else knows of it. */
class Learnt {
  /** Where he learned last, and his place there. */
  window?: CourseWindow;
  place = '';
  /** Wherever a device has left him. */
  readonly left: (readonly [Device, string])[] = [];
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

  constructor(client: Client) {
    const device = (name: string) => new Device(name, this.clock, this.service, client);
    this.devices = [device(''), device(' at work')];
  }
}

interface Scene {
  readonly world: World;
  readonly device: Device;
  /** The window's number there. */
  readonly number: number;
}

/** False for what can't happen at that moment. */
type Step = (scene: Scene) => unknown;
type Steps = Readonly<Record<string, Step>>;

/** Something new in a window where the course runs. */
function learn(work: (window: CourseWindow, learnt: Learnt, world: World) => unknown): Step {
  return ({ device, number, world }) => {
    const window = device.windows[number];
    const learnt = world.learnt[window?.learner ?? ''];
    if (!window?.isReady || !learnt || work(window, learnt, world) === false) return false;
    learnt.window = window;
    learnt.place = window.place;
    learnt.left.push([device, window.place]);
    return true;
  };
}

function close({ device, number, world }: Scene, isExit = true): boolean {
  const window = device.windows[number];
  const learnt = world.learnt[window?.learner ?? ''];
  if (!window || !learnt) return false;
  if (window.isReady) learnt.left.push([device, window.place]);
  device.close(number, isExit);
  return true;
}

const inWindow: Steps = {
  'opens the course': ({ device, number }) =>
    !device.windows[number] && !device.isBare && device.open(number),
  'turns a page': learn((window, _, world) => {
    window.set('core.lesson_location', `page ${++world.pages}`);
    window.set('suspend_data', `answers up to page ${world.pages}`);
  }),
  scores: learn((window, learnt) => {
    learnt.attempts++;
    learnt.score += 10;
    window.set('core.score.raw', String(learnt.score));
  }),
  completes: learn((window, learnt) => {
    if (learnt.isDone) return false;
    learnt.isDone = true;
    window.set('core.lesson_status', 'completed');
    return true;
  }),
  'begins anew': learn((window) => {
    if (!window.place) return false;
    window.set('core.lesson_location', '');
    window.set('suspend_data', '');
    return true;
  }),
  'ends and begins again': ({ device, number }) => {
    const api = device.windows[number]?.api; // some courses do so for each value
    api?.LMSFinish();
    return api?.LMSInitialize() === 'true';
  },
  closes: (scene) => close(scene),
  reloads: (scene) =>
    !scene.device.isBare && close(scene, false) && scene.device.open(scene.number),
};

/** Once storage is emptied, a second window can't know what the first one had left there. */
const hadOneWindow = ({ windows }: Device) => Object.keys(windows).length < 2;

const onDevice: Steps = {
  'looks at another page of the app': ({ device }) => device.useApp(),
  'closes the app': ({ device }) => device.closeApp(),
  'ana signs in': ({ device }) => device.useApp('ana'),
  'ben signs in': ({ device }) => device.useApp('ben'),
  'kills the browser': ({ device }) => !device.isBare && device.kill(),
  'sets the clock back': ({ device: { browser } }) => (browser.shift -= 60 * minute),
  'sets the clock ahead': ({ device: { browser } }) => (browser.shift += 60 * minute),
  'empties local storage': ({ device }) =>
    !device.isBare && hadOneWindow(device) && device.browser.storage.replace({}),
  'empties all site data': ({ device, number, world }) => {
    const window = device.windows[number];
    if (!window || !hadOneWindow(device)) return false;
    const { learner } = window;
    const isLast = world.learnt[learner]?.window === window;
    // Nobody could save what no open window knows.
    if (!isLast || !device.waiting().every((name) => name.includes(learner))) return false;
    device.empty();
    return true;
  },
};

const everywhere: Steps = {
  'ten minutes pass': ({ world }) => world.clock.pass(10 * minute),
  ...Object.fromEntries(
    manners.map((manner) => [
      `the service ${manner}`,
      ({ world: { service } }: Scene) => service.manner !== manner && (service.manner = manner),
    ]),
  ),
};

const steps: Steps = { ...inWindow, ...onDevice, ...everywhere };
const oneOf = (some: Steps) => fc.constantFrom(...Object.keys(some));
const stories = fc.array(
  fc.record({
    name: fc.oneof(
      { arbitrary: oneOf(inWindow), weight: 3 },
      { arbitrary: oneOf(onDevice), weight: 1 },
      { arbitrary: oneOf(everywhere), weight: 1 },
    ),
    at: fc.constantFrom(0, 0, 0, 1),
    number: fc.constantFrom(0, 0, 1),
  }),
  { maxLength: 30, size: 'max' },
);
type Story = ReturnType<typeof stories.generate>['value'];
const client = buildClient();

/** Plays it until all is quiet: what has happened, and what is wrong then. */
async function play(story: Story) {
  const world = new World(await client);
  const { clock, devices, service } = world;
  const told: string[] = [];
  for (const { at, name, number } of story) {
    const device = devices[at];
    if (!device || (await steps[name]?.({ world, device, number })) === false) continue;
    const window = name in inWindow ? ` in window ${number + 1}` : '';
    told.push(name in everywhere ? name : `${name}${window}${device.name}`);
    await clock.pass(second);
  }
  service.manner = 'works';
  for (const device of devices) for (const number of [0, 1]) close({ world, device, number });
  for (const device of devices) {
    for (const learner of Object.keys(world.learnt)) {
      await clock.pass(2 * minute);
      device.useApp(learner);
    }
  }
  await clock.pass(2 * minute);
  return { told, faults: faultsOf(world) };
}

/** What must hold once all is quiet. */
function faultsOf({ devices, learnt, service }: World): string[] {
  const faults = service.misnamed.map((name) => `a record of ${name} came under another name`);
  const expected = (isSo: boolean, fault: string) => isSo || faults.push(fault);
  for (const [learner, { attempts, isDone, left, place, score, window }] of Object.entries(
    learnt,
  )) {
    const has = service.of(learner);
    const there = has.values['cmi.core.lesson_location'] ?? '';
    // Of two devices the one that sends last holds, even if the course was only closed there.
    const isOther = left.some(([device, one]) => device !== window?.device && one === there);
    expected(there === place || isOther, `${learner} is at "${there}", not "${place}"`);
    expected(!isDone || isFinal(has.values['cmi.core.lesson_status'] ?? ''), 'not completed');
    expected(has.score >= score, `score ${has.score}, not ${score}`);
    expected(has.attempts <= attempts, `${has.attempts} attempts count, not ${attempts}`);
    // Where two windows close at once, the last words of one may come twice.
    const isOnce = new Set(has.sessions).size === has.sessions.length;
    expected(isOnce || !devices.every(hadOneWindow), 'the time of a window counts twice');
  }
  expected(!devices.some((device) => device.waiting().length), 'something waits for ever');
  return faults;
}

playStories('loses no progress, whatever happens', stories, play, 2000);
