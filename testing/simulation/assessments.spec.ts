import fc from 'fast-check';
import type { QuizRun } from '#data/assessments/quiz-run';
import { AssessmentService, questions } from './assessment-service';
import { Clock } from './browser';
import { buildClient, type Client, Device } from './device';
import { manners } from './service';
import { playStories } from './stories';

/* Learners take an assessment in two tabs on two devices, by the client's real code. */

const second = 1000;
const minute = 60 * second;

/** An attempt as its learner saw it. */
interface Attempt {
  readonly device: Device;
  readonly learner: string;
  readonly answers: Record<number, string>;
  /** Whether the service had a pass of his as it began. */
  readonly hadPassed: boolean;
  /** When he handed it in himself. */
  handedInAt?: number;
}

class World {
  readonly clock = new Clock();
  readonly service: AssessmentService;
  readonly devices: readonly Device[];
  readonly attempts = new Map<string, Attempt>();
  readonly shown = new Map<string, QuizRun>();
  answers = 0;

  constructor(client: Client, duration: number) {
    this.service = new AssessmentService(this.clock, duration);
    const device = (name: string) => new Device(name, this.clock, this.service, client);
    this.devices = [device(''), device(' at work')];
  }

  /** The attempt that shows in a tab. */
  attemptIn({ device, tab }: Scene): Attempt | undefined {
    const run = this.shown.get(`${tab}${device.name}`);
    const { begun, hadPassed = false } = run?.['attempt']() ?? {};
    if (!run || !begun) return undefined;
    const learner = run['place'].owner.userCode;
    const name = `${learner} ${begun}${device.name}`;
    const attempt = this.attempts.get(name) ?? { device, learner, answers: {}, hadPassed };
    this.attempts.set(name, attempt);
    return attempt;
  }
}

interface Scene {
  readonly world: World;
  readonly device: Device;
  readonly tab: number;
}

type Steps = Readonly<Record<string, (scene: Scene) => unknown>>;

const runIn = ({ device, tab, world }: Scene) => world.shown.get(`${tab}${device.name}`);

function leave({ device, tab, world }: Scene): void {
  world.shown.delete(`${tab}${device.name}`);
}

const begins = 'begins the assessment or goes on';
const inQuiz: Steps = {
  [begins]: (scene) => {
    const { device, tab, world } = scene;
    if (runIn(scene)?.phase() === 'running') return false;
    const app = device.useApp(device.learner, tab);
    const { hasPassed: hadPassed = false } = world.service.reached[device.learner] ?? {};
    world.shown.set(`${tab}${device.name}`, app.takeAssessment(31, { hadPassed }));
    return true;
  },
  answers: (scene) => {
    const run = runIn(scene);
    const attempt = scene.world.attemptIn(scene);
    if (run?.phase() !== 'running' || !attempt) return false;
    const count = ++scene.world.answers;
    const at = count % questions.length;
    run.answer(at, [{ id: 1, otherValue: `answer ${count}` }]);
    const seen = run.answers()[at]?.[0]?.otherValue;
    if (seen !== `answer ${count}`) return false; // the page says why it takes no answers
    attempt.answers[at] = seen;
    return true;
  },
  'hands in': (scene) => {
    const run = runIn(scene);
    const attempt = scene.world.attemptIn(scene);
    if (run?.phase() !== 'running' || !attempt) return false;
    attempt.handedInAt = scene.world.clock.now;
    return run.handIn();
  },
  'turns to another page': (scene) => {
    leave(scene);
    scene.device.useApp(scene.device.learner, scene.tab);
  },
  'closes the tab': (scene) => {
    if (!scene.device.tabs.has(scene.tab)) return false;
    leave(scene);
    scene.device.closeApp(scene.tab);
    return true;
  },
};

const onDevice: Steps = {
  'ana signs in': (scene) => {
    leave(scene);
    scene.device.useApp('ana', scene.tab);
  },
  'ben signs in': (scene) => {
    leave(scene);
    scene.device.useApp('ben', scene.tab);
  },
  'kills the browser': ({ device, world }) => {
    for (const tab of [0, 1]) leave({ device, tab, world });
    device.kill();
  },
  // Without room in storage, a new tab knows what a closed one wrote last only by the time.
  'sets the clock back': ({ device: { browser } }) =>
    !browser.storage.isShort && (browser.shift -= 60 * minute),
  'sets the clock ahead': ({ device: { browser } }) => (browser.shift += 60 * minute),
  'empties local storage': ({ device }) => device.browser.storage.replace({}),
  'runs out of local storage': ({ device }) => device.browser.storage.leave(0),
  'has room for a few letters': ({ device }) => device.browser.storage.leave(1000),
  'has room again': ({ device }) => device.browser.storage.leave(Infinity),
};

const everywhere: Steps = {
  'ten minutes pass': ({ world }) => world.clock.pass(10 * minute),
  ...Object.fromEntries(
    manners.map((manner) => [
      `the service ${manner}`,
      ({ world: { service } }: Scene) => service.manner !== manner && (service.manner = manner),
    ]),
  ),
  'the service does so with who begins, too': ({ world: { service } }) =>
    !service.isSoWithAll && (service.isSoWithAll = true),
};

const steps: Steps = { ...inQuiz, ...onDevice, ...everywhere };
const oneOf = (some: Steps) => fc.constantFrom(...Object.keys(some));
const stories = fc.record({
  /** The time limit in minutes; 0 for none. */
  duration: fc.constantFrom(0, 15),
  /** Whether all happens in one tab, as in half of the stories. */
  isInOneTab: fc.boolean(),
  steps: fc.array(
    fc.record({
      name: fc.oneof(
        { arbitrary: oneOf(inQuiz), weight: 3 },
        { arbitrary: oneOf(onDevice), weight: 1 },
        { arbitrary: oneOf(everywhere), weight: 1 },
      ),
      at: fc.constantFrom(0, 0, 0, 1),
      tab: fc.constantFrom(0, 0, 1),
    }),
    { maxLength: 30, size: 'max' },
  ),
});
type Story = ReturnType<typeof stories.generate>['value'];
const client = buildClient();

async function play({ duration, isInOneTab, steps: story }: Story) {
  const world = new World(await client, duration);
  const { clock, devices, service } = world;
  const told: string[] = [];
  const look = () => {
    for (const device of devices) for (const tab of [0, 1]) world.attemptIn({ world, device, tab });
  };
  const act = async (name: string, { device, tab }: Pick<Scene, 'device' | 'tab'>) => {
    if ((await steps[name]?.({ world, device, tab })) === false) return;
    const where = name in everywhere ? '' : ` in tab ${tab + 1}${device.name}`;
    told.push(name + where);
    await clock.pass(second);
    look();
  };
  for (const { at, name, tab: chosen } of story) {
    const device = devices[isInOneTab ? 0 : at];
    const tab = isInOneTab ? 0 : chosen;
    if (!device) continue;
    if (name === 'answers' || name === 'hands in') await act(begins, { device, tab });
    await act(name, { device, tab });
  }
  service.manner = 'works';
  await clock.pass(2 * minute);
  look();
  for (const device of devices) {
    for (const learner of ['ana', 'ben']) {
      for (const tab of [0, 1]) leave({ world, device, tab });
      device.closeApp(1);
      const app = device.useApp(learner);
      await clock.pass(2 * minute);
      const scene = { world, device, tab: 0 };
      world.shown.set(`0${device.name}`, app.takeAssessment(31, { isBegun: true }));
      await clock.pass(second);
      await steps['hands in']?.(scene);
      await clock.pass(2 * minute);
    }
  }
  return { told, faults: faultsOf(world) };
}

/** Returns which rules are broken at the end, when nothing is on its way any more. */
function faultsOf({ attempts, devices, service }: World): string[] {
  const faults: string[] = [];
  const left = new Set(service.results.map(([learner, result]) => `${learner} ${result}`));
  const all = new Map<string, Attempt[]>();
  for (const attempt of attempts.values()) {
    const answers = Object.entries(attempt.answers);
    const name = `${attempt.learner} ${JSON.stringify(answers.map(([at, one]) => [Number(at), one]))}`;
    all.set(name, [...(all.get(name) ?? []), attempt]);
    const { best = 0, hasPassed } = service.reached[attempt.learner] ?? {};
    const isNeedless =
      hasPassed && !attempt.hadPassed && answers.length / questions.length <= best / 100;
    if (!left.has(name) && !isNeedless) faults.push(`no result is ${name}`);
  }
  for (const name of left) if (!all.has(name)) faults.push(`nobody has answered ${name}`);
  for (const { at, from, result, since } of service.lowerings) {
    // Whoever hands in an attempt wants it to count, and so does an attempt after a pass.
    const mayLower = ({ device, hadPassed, handedInAt = 0 }: Attempt) =>
      device === from && (hadPassed || Math.max(handedInAt, since) > at - 20 * second);
    if (!all.get(result)?.some(mayLower)) faults.push(`a pass was lowered by ${result}`);
  }
  for (const learner of ['ana', 'ben']) {
    const begun = [...attempts.values()].filter((one) => one.learner === learner).length;
    const counted = service.counted.filter((one) => one === learner).length;
    if (service.resultsOf(learner) !== (service.inPath[learner] ?? 0)) {
      faults.push(`the path hears of no end of ${learner}`);
    }
    if (counted > begun) faults.push(`${counted} attempts of ${learner} count, not ${begun}`);
  }
  if (devices.some((device) => device.waiting().length)) faults.push('something waits for ever');
  return faults;
}

/** A story where the closed tab's last note lies in local storage alone. */
const emptied = [
  'answers',
  'closes the tab',
  'sets the clock back',
  'ten minutes pass',
  'empties local storage',
];
/** The killed browser finds that old note on its disk again. It must not replace newer ones. */
const rare = [
  story(...emptied, 'answers', 'kills the browser'),
  story(...emptied, 'hands in', begins, 'kills the browser'),
];

function story(...names: readonly string[]): Story {
  return { duration: 0, isInOneTab: true, steps: names.map((name) => ({ name, at: 0, tab: 0 })) };
}

/** Time runs out for two tabs at once. Without room in storage they hear of each other late. */
const inBoth: Story = {
  duration: 15,
  isInOneTab: false,
  steps: [
    ...story(begins, 'closes the tab').steps,
    { name: begins, at: 0, tab: 1 },
    ...story('hands in', 'the service refuses', 'answers', 'ten minutes pass').steps,
    ...story('runs out of local storage', 'turns to another page').steps,
    ...story('the service takes all late', 'ten minutes pass').steps,
  ],
};

/** A page closes while it waits for its turn to let the path count again. */
const closedInTurn: Story = {
  duration: 0,
  isInOneTab: false,
  steps: [
    ...story('the service refuses').steps,
    ...inSecondTab('hands in'),
    ...story(begins).steps,
    ...inSecondTab('hands in', 'hands in'),
    ...story('turns to another page').steps,
  ],
};

/**
 * Three results are sent again after long pauses. The path that couldn't count then mustn't wait as
 * long for its next turn.
 */
const afterPauses: Story = {
  duration: 0,
  isInOneTab: false,
  steps: [
    ...story('the service refuses', 'hands in', 'hands in').steps,
    ...inSecondTab('hands in'),
  ],
};

function elsewhere(step: Story['steps'][number]): Story['steps'][number] {
  return { ...step, at: 1 };
}

function inSecondTab(...names: readonly string[]): Story['steps'] {
  return names.map((name) => ({ name, at: 0, tab: 1 }));
}

/** Time runs out for an attempt that was left, once the learner has passed on his other device. */
const passedElsewhere: Story = {
  duration: 15,
  isInOneTab: false,
  steps: [
    ...story('answers', 'closes the tab').steps,
    ...story('answers', 'answers', 'answers', 'hands in').steps.map(elsewhere),
    ...story('ten minutes pass', 'ten minutes pass', 'turns to another page').steps,
  ],
};

const stubborn = [...rare, inBoth, closedInTurn, afterPauses, passedElsewhere];
playStories('loses no answer, whatever happens', stories, play, 700, stubborn);
