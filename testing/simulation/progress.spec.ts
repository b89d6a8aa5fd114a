import fc from 'fast-check';
import { Clock } from './browser';
import { buildClient, type Client, type CourseRun, Device, type Place, places } from './device';
import { type Attempt, manners, Service } from './service';
import { playStories } from './stories';

/*
 * Learners with two devices, windows, and a service that fails. All run the client's real code for
 * online courses.
 */

const second = 1000;
const minute = 60 * second;

interface Step {
  readonly run: CourseRun;
  readonly hasTurned: boolean;
  /** His place as the course tells it, and a second later: it may have begun anew, at his latest page. */
  readonly ends: readonly string[];
  readonly at: number;
}

/** What a learner has really done, to compare it with what the service has in the end. */
class Learnt {
  readonly steps: Step[] = [];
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
  /** When the service has last failed. */
  failedAt = 0;

  constructor(
    client: Client,
    /** Whether he leaves a device without locking it, so that its course stays in sight. */
    readonly staysInSight: boolean,
  ) {
    const device = (name: string) => new Device(name, this.clock, this.service, client);
    this.devices = [device(''), device(' at work')];
  }

  /** He locks the other device, and looks at this one minutes later. */
  async turnTo(device: Device): Promise<void> {
    if (this.staysInSight) return;
    const others = this.devices.filter((one) => one !== device);
    for (const one of [...others, device]) {
      const isLocked = one !== device;
      if (one.isLocked === isLocked) continue;
      one.isLocked = isLocked;
      for (const page of one.browser.pages) page.hide(isLocked);
      await this.clock.pass(isLocked ? 3 * minute : second);
    }
  }
}

interface Scene {
  readonly world: World;
  readonly device: Device;
  readonly place: Place;
}

/** A step of a story. It returns false when it isn't possible at that moment. */
type Act = (scene: Scene) => unknown;
type Acts = Readonly<Record<string, Act>>;

/** The learner does something in the running course. */
function learn(work: (run: CourseRun, learnt: Learnt, world: World) => unknown): Act {
  return async ({ device, place: where, world }) => {
    const run = device.runs.get(where);
    const learnt = world.learnt[run?.learner ?? ''];
    const before = run?.place;
    if (!run?.isReady || !learnt || work(run, learnt, world) === false) return false;
    const at = world.clock.now;
    const told = run.place;
    await world.clock.pass(second);
    learnt.steps.push({ run, hasTurned: told !== before, ends: [told, run.place], at });
    return true;
  };
}

const opens = 'opens the course';
const inCourse: Acts = {
  [opens]: ({ device, place }) => !device.runs.has(place) && device.open(place),
  'turns a page': learn((run, _, world) => {
    run.set('core.lesson_location', `page ${++world.pages}`);
    run.set('suspend_data', `answers up to page ${world.pages}`);
  }),
  scores: learn((run, learnt) => {
    learnt.attempts++;
    learnt.score += 10;
    run.set('core.score.raw', String(learnt.score));
  }),
  completes: learn((run, learnt) => {
    if (learnt.isDone) return false;
    learnt.isDone = true;
    run.set('core.lesson_status', 'completed');
    return true;
  }),
  'ends and begins again': ({ device, place }) => {
    const api = device.runs.get(place)?.api; // some courses save after each value
    api?.LMSFinish();
    return api?.LMSInitialize() === 'true';
  },
  closes: ({ device, place }) => device.runs.has(place) && device.close(place),
  'closes, and the course notes when': ({ device, place, world }) => {
    const run = device.runs.get(place);
    const steps = world.learnt[run?.learner ?? '']?.steps;
    // Where he has turned no page, that would be all that tells where he is.
    if (!run?.isReady || !steps?.some((step) => step.run === run && step.ends[0])) return false;
    run.set('suspend_data', `left at ${world.clock.now}`);
    device.close(place);
    return true;
  },
  reloads: ({ device, place }) => {
    if (!device.runs.has(place)) return false;
    device.close(place, false);
    return device.open(place);
  },
};

const onDevice: Acts = {
  'looks at another page of the app': ({ device }) => device.useApp(),
  'closes the app': ({ device }) => device.closeApp(),
  'ana signs in': ({ device }) => device.useApp('ana'),
  'ben signs in': ({ device }) => device.useApp('ben'),
  'kills the browser': ({ device }) => device.kill(),
};

const everywhere: Acts = {
  'five minutes pass': ({ world }) => world.clock.pass(5 * minute),
  'an hour passes': ({ world }) => world.clock.pass(60 * minute),
  ...Object.fromEntries(
    manners.map((manner) => [
      `the service ${manner}`,
      ({ world }: Scene) => {
        const { clock, service } = world;
        if (service.manner === manner) return false;
        service.manner = manner;
        if (manner === 'works') world.failedAt = clock.now;
        return true;
      },
    ]),
  ),
};

const acts: Acts = { ...inCourse, ...onDevice, ...everywhere };
const oneOf = (some: Acts) => fc.constantFrom(...Object.keys(some));
const stories = fc.record({
  /** Where the course runs in half of the stories, in which more must hold. */
  only: fc.option(fc.constantFrom(...places), { freq: 1 }),
  staysInSight: fc.boolean(),
  steps: fc.array(
    fc.record({
      name: fc.oneof(
        { arbitrary: oneOf(inCourse), weight: 4 },
        { arbitrary: oneOf(onDevice), weight: 1 },
        { arbitrary: oneOf(everywhere), weight: 1 },
      ),
      at: fc.constantFrom(0, 0, 0, 1),
      place: fc.constantFrom(places[0], ...places),
    }),
    { maxLength: 30, size: 'max' },
  ),
});
type Story = ReturnType<typeof stories.generate>['value'];
const client = buildClient();

/**
 * Plays a story, and waits until nothing is on its way any more. Returns what has happened, and
 * what is wrong.
 */
async function play({ only, staysInSight, steps }: Story) {
  const world = new World(await client, staysInSight);
  const { clock, devices, service } = world;
  const told: string[] = [];
  const act = async (name: string, { device, place }: Pick<Scene, 'device' | 'place'>) => {
    if (!(name in everywhere)) await world.turnTo(device);
    if ((await acts[name]?.({ world, device, place })) === false) return;
    const where = name in inCourse ? ` ${place}` : '';
    told.push(name in everywhere ? name : `${name}${where}${device.name}`);
    await clock.pass(second);
  };
  for (const { at, name, place } of steps) {
    const device = devices[only ? 0 : at];
    if (!device) continue;
    const here = { device, place: only ?? place };
    if (name in inCourse) await act(opens, here);
    if (name !== opens) await act(name, here);
  }
  if (service.manner !== 'works') world.failedAt = clock.now;
  service.manner = 'works';
  for (const device of devices) {
    await world.turnTo(device);
    for (const place of places) device.close(place);
    await clock.pass(3 * minute);
  }
  for (const device of devices) {
    for (const learner of Object.keys(world.learnt)) {
      device.useApp(learner);
      await clock.pass(3 * minute);
    }
  }
  return { told, faults: faultsOf(world) };
}

/**
 * Whether the service may keep an older page: of somebody who has learned on two devices at nearly the same
 * time, or on two or in several windows while the service failed, or just after that.
 */
function mayStay(there: string, steps: readonly Step[], world: World): boolean {
  const { failedAt, staysInSight } = world;
  const last = steps.at(-1);
  if (!last || !steps.some(({ ends }) => ends.includes(there))) return false;
  const nearly = staysInSight ? last.at - 10 * minute : last.at;
  const since = failedAt >= last.at - 2 * minute ? 0 : nearly;
  const { device } = last.run;
  const isCrossed = since === 0 && device.placesUsed.size > 1; // a late answer may tell of an older page
  return isCrossed || steps.some(({ at, run }) => at > since && run.device !== device);
}

/** Returns which rules are broken at the end, when nothing is on its way any more. */
function faultsOf(world: World): string[] {
  const { devices, learnt, service } = world;
  const faults = service.misnamed.map((name) => `a record of ${name} came under another name`);
  const expected = (isSo: boolean, fault: string) => isSo || faults.push(fault);
  const hadOneWindow = devices.reduce((sum, { placesUsed }) => sum + placesUsed.size, 0) < 2;
  for (const [learner, { attempts, isDone, score, steps }] of Object.entries(learnt)) {
    const has: Attempt = service.of(learner);
    const there = has.values['cmi.core.lesson_location'] ?? '';
    const last = [steps.findLast(({ hasTurned }) => hasTurned), steps.at(-1)];
    const ends = last.flatMap((step) => step?.ends ?? '');
    const isThere = ends.includes(there) || mayStay(there, steps, world);
    expected(isThere, `${learner} is at "${there}", not "${ends.join('" or "')}"`);
    expected(!isDone || service.isDone(learner), 'not completed');
    expected(!service.lowered.has(learner), 'a completion is lowered');
    expected(!isDone || [3, 4].every((path) => has.counted.get(path)), 'a path hears of no end');
    expected(has.score >= score, `score ${has.score}, not ${score}`);
    const isCounted = hadOneWindow ? has.attempts === attempts : has.attempts <= attempts;
    expected(isCounted, `${has.attempts} attempts count, not ${attempts}`);
    const isOnce = new Set(has.sessions).size === has.sessions.length;
    expected(isOnce || !hadOneWindow, 'the time of a window counts twice');
  }
  expected(!devices.some((device) => device.waiting().length), 'something waits for ever');
  return faults;
}

playStories('loses no progress, whatever happens', stories, play, 700);
