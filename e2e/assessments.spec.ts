/*
 * Plays a learner's attempts at assessments in a browser against the demo server, and checks that
 * a reload begins no second attempt and that given answers reach the server. The attacks table
 * holds disturbances, and the loop below it turns each into a test: it opens a second page, begins
 * the quiz, runs the steps and lets expectTaken compare the server's record with the expected
 * count. Faults pushed into world make the server refuse results. Further tests cover a full
 * storage, a pass earned elsewhere and a killed browser.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, type Page } from '@playwright/test';
import { demoPassword } from '#demo-server/demo-accounts';
import { attemptsBy } from '#demo-server/subjects/assessments/attempts';
import { publishedAssessments } from '#demo-server/subjects/assessments/published';
import type { World } from '#demo-server/world';
import type { AssessmentStatusRecord } from '#protocol/assessments/quiz';
import { encryptText } from '#protocol/signing/encryption';
import { accountOf, tenantOf } from '#testing/signed-calls';
import { takeElsewhere } from '#testing/take-elsewhere';
import { startBrowser } from './killable-browser';
import { leftOnDevice } from './left-on-device';
import { test } from './test';

/**
 * The encrypted id is percent-encoded, so that its characters can't end the parameter or the path.
 */
const address = (id: number) =>
  `/launchassessment;assessmentID=${encodeURIComponent(encryptText(String(id)))}`;

/**
 * Returns a live array that grows with later requests. It has to be called before the page goes to
 * the assessment, or the first attempt is missed.
 */
function attemptsIn(page: Page): string[] {
  const counted: string[] = [];
  page.on('request', (request) => {
    if (request.url().includes('Assess/Attempts')) counted.push(request.url());
  });
  return counted;
}

test('a long word of an author leaves the page as wide as the phone', async ({
  signedInAs,
  world,
}) => {
  const published = publishedAssessments(tenantOf(world, 'b2b'));
  // This makes 14 × 9 = 126 characters without a space or hyphen, so a browser finds no ordinary
  // place to break the line.
  const questionInstruction = `See ${'crane_signals_'.repeat(9)}`;
  published.all = published.all.map((one) => ({
    ...one,
    questions: one.questions.map((question) => ({ ...question, questionInstruction })),
  }));
  const page = await signedInAs('learner', 'b2b');
  await page.setViewportSize({ width: 390, height: 800 });
  await page.goto(address(65));
  await expect(page.getByText(questionInstruction).first()).toBeVisible();
  // A document's scrollWidth is at least the width of the window, so exactly 390 means that
  // nothing sticks out at the side.
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(390);
});

test('a reload of the result begins no other attempt', async ({ signedInAs }) => {
  const page = await signedInAs('learner', 'b2b');
  const attempts = attemptsIn(page);
  await page.goto(address(62));
  await page.getByRole('button', { name: 'Hand in' }).click();
  await page.getByRole('button', { name: 'Hand in anyway' }).click();
  await expect(page.getByText('Your result has arrived')).toBeVisible();

  await page.reload();
  await expect(page.getByText('This attempt is over')).toBeVisible();
  expect(attempts).toHaveLength(1);
});

test('an attempt goes on after a reload though local storage had no room for it', async ({
  signedInAs,
}) => {
  const page = await signedInAs('learner', 'b2b');
  const attempts = attemptsIn(page);
  // An init script runs before the page's own scripts and once more after the reload, so the entry
  // is refused both times.
  await page.addInitScript(() => {
    // The original method is taken before it is replaced. Looked up later, it would be the
    // replacement, which would call itself without end.
    const store = Storage.prototype.setItem.bind(localStorage);
    Storage.prototype.setItem = (key, value) => {
      // Only the entry of this quiz fails, with the error name that browsers use for a full
      // storage. Other keys are still written, so the rest of the client works as usual.
      if (key.endsWith('/65/quiz')) throw new DOMException('full', 'QuotaExceededError');
      store(key, value);
    };
  });
  await page.goto(address(65));
  const question = page.locator('.question').first();
  const text = await question.innerText();
  await expect(page.getByText('short of storage space')).toBeVisible();

  await page.reload();
  // The text was read with innerText, so it is compared in the same way. The default, textContent,
  // can differ in white space and hidden parts.
  await expect(question).toHaveText(text, { useInnerText: true });
  expect(attempts).toHaveLength(1);
});

/**
 * The assessments' ids: one of twelve questions in 15 minutes, and one of four in a single minute.
 */
const quizzes = { ladders: 68, deck: 64 };
type QuizName = keyof typeof quizzes;

/**
 * Topic and assessment are encrypted one by one, as each is its own part of the path. The result
 * has no host, so a test outside the usual fixture must put one before it.
 */
function detailsOf(name: QuizName): string {
  const [topic, id] = [11, quizzes[name]].map((one) => encodeURIComponent(encryptText(`${one}`)));
  return `/b2b/assess/assesslist/${topic}/assessdetails/${id}`;
}

async function begin(page: Page, name: QuizName): Promise<void> {
  await page.goto(detailsOf(name));
  await page.getByRole('button', { name: 'Start the assessment' }).click();
  // Waits for the first question, so that the caller can cut the network or close the page knowing
  // that the attempt is running.
  await expect(page.getByRole('radiogroup').first()).toBeVisible();
}

async function goOn(page: Page, name: QuizName): Promise<void> {
  await page.goto(detailsOf(name));
  await page.getByRole('button', { name: 'Continue the assessment' }).click();
}

/** Chooses the first option of the question at this place of the page. */
const answer = (page: Page, place = 0) =>
  page.getByRole('radiogroup').nth(place).getByRole('radio').first().click();

async function handIn(page: Page): Promise<void> {
  // Without exact, the name would also match "Hand in anyway", since Playwright looks for a part
  // of the name.
  await page.getByRole('button', { name: 'Hand in', exact: true }).click();
  await page.getByRole('button', { name: 'Hand in anyway' }).click();
}

/**
 * Waits until the server has one attempt with so many answers, and nothing is left on the device.
 */
async function expectTaken(
  world: World,
  page: Page,
  name: QuizName,
  answers: number,
): Promise<void> {
  const { person } = accountOf(world, 'b2b', 'learner');
  // Reads the server's state afresh at each call: attempts started, scores stored and answers in
  // the latest result. Without an attempt it gives undefined values instead of throwing, so that
  // polling can go on.
  const taken = () => {
    const own = attemptsBy(tenantOf(world, 'b2b'), person.id).get(quizzes[name]);
    const result = own?.latest ? (JSON.parse(own.latest) as AssessmentStatusRecord) : undefined;
    return [own?.started, own?.scores.length, result?.answers.length];
  };
  // With four answers this waits for [1, 1, 4]. A second start or a result that was stored twice
  // would make one of the first two numbers 2.
  await expect.poll(taken).toEqual([1, 1, answers]);
  await expect.poll(() => leftOnDevice(page, 'selectedOptionID')).toEqual([]);
  // This function runs inside the browser, so it can't use variables of the test. An entry may
  // stay behind as long as its text is empty; only one that still holds a text counts as left
  // over.
  const kept = () =>
    Object.entries<string>(localStorage).filter(
      ([key, entry]) =>
        key.startsWith('keptAssessment/') && (JSON.parse(entry) as { text: string }).text,
    );
  expect(await page.evaluate(kept)).toEqual([]);
  // Looks once more after the device is empty, because a late repetition could have changed the
  // record since the first look.
  expect(taken()).toEqual([1, 1, answers]);
}

async function signOut(page: Page): Promise<void> {
  await page.goto('/logout');
  // The sign-in form shows that signing out is complete. Without this wait, a next step could
  // still meet the old session.
  await page.getByLabel('Username / Email ID').waitFor();
}

async function signIn(page: Page): Promise<void> {
  await page.getByLabel('Username / Email ID').fill('learner');
  await page.getByLabel('Password', { exact: true }).fill(demoPassword);
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/\/b2b\/index/);
}

const kept = 'Your result is kept on this device';
/**
 * With acts, one request is stored but answered with status 500. Otherwise requests are refused
 * until the count of 999 is used up or the test empties world.faults.
 */
const refuse = (world: World, acts = false) =>
  world.faults.push({
    path: 'v1/Assess/Status',
    times: acts ? 1 : 999,
    status: 500,
    delay: 0,
    acts,
  });

interface Attack {
  /** The learner's page, where the attempt runs. */
  readonly page: Page;
  /** Another page in the same browser, which is still open at the end. */
  readonly other: Page;
  readonly world: World;
}

/**
 * What happens during an attempt: the assessment, how many answers the server has at the end, and
 * the steps.
 */
const attacks: Readonly<Record<string, [QuizName, number, (attack: Attack) => Promise<void>]>> = {
  'its page is closed and opened again': [
    'ladders',
    4,
    async ({ other, page }) => {
      for (const place of [0, 1, 2]) await answer(page, place);
      await page.close();
      await goOn(other, 'ladders');
      await expect(other.getByRole('radio', { checked: true })).toHaveCount(3);
      await answer(other, 3);
      await handIn(other);
    },
  ],
  'no network when he hands in': [
    'ladders',
    2,
    async ({ page }) => {
      await answer(page, 0);
      await page.context().setOffline(true);
      await page.getByRole('button', { name: 'Hand in', exact: true }).click();
      // The dialog is left by its last button, and the attempt has to go on: the second answer is
      // given while the network is still away.
      await page.getByRole('dialog').getByRole('button').last().click();
      await answer(page, 1);
      await page.context().setOffline(false);
      await handIn(page);
    },
  ],
  'no network when the time ends': [
    'deck',
    1,
    async ({ page }) => {
      await answer(page);
      await page.context().setOffline(true);
      // The deck quiz lasts one minute, so 70 seconds on the page's clock pass its end without a
      // real wait.
      await page.clock.fastForward(70_000);
      await expect(page.getByText(kept)).toBeVisible();
      // Nothing is clicked after the network returns; the page has to send the kept result by
      // itself.
      await page.context().setOffline(false);
      await expect(page.getByText('Your result has arrived')).toBeVisible();
    },
  ],
  'refused until its page is gone': [
    'ladders',
    1,
    async ({ other, page, world }) => {
      refuse(world);
      await answer(page);
      await handIn(page);
      await expect(page.getByText(kept)).toBeVisible();
      await page.close();
      // The faults end only after the page has closed, so it can't deliver the result itself. The
      // visit to the library has to do so from what is kept on the device.
      world.faults.length = 0;
      await other.goto('/b2b/library');
    },
  ],
  'taken, but answered with an error': [
    'ladders',
    1,
    async ({ page, world }) => {
      refuse(world, true);
      await answer(page);
      await handIn(page);
      // The first request was already stored, so this sends the same result a second time.
      // expectTaken still demands a single score.
      await page.getByRole('button', { name: 'Send again' }).click();
    },
  ],
  'in two windows, the idle one closed last': [
    'ladders',
    2,
    async ({ other, page }) => {
      await answer(page, 0);
      await goOn(other, 'ladders');
      await expect(page.getByText('in another tab')).toBeVisible();
      await answer(other, 1);
      await handIn(other);
      await expect(other.getByText('Your result has arrived')).toBeVisible();
      // By default Playwright closes a page without its beforeunload handlers. Here they run, so
      // that the idle window, which knows one answer, gets its chance to overwrite the result with
      // two.
      await page.close({ runBeforeUnload: true });
    },
  ],
  'in two windows, and back in the first one': [
    'ladders',
    3,
    async ({ other, page }) => {
      await answer(page, 0);
      await goOn(other, 'ladders');
      await answer(other, 1);
      // The first window takes the attempt back and must then know the answer given in the second,
      // since three are expected at the end.
      await page.getByRole('button', { name: 'Continue the assessment' }).click();
      await expect(other.getByText('in another tab')).toBeVisible();
      await answer(page, 2);
      await handIn(page);
    },
  ],
  'signed out before he hands in': [
    'ladders',
    2,
    async ({ other, page }) => {
      await answer(page, 0);
      await signOut(other);
      await signIn(other);
      await goOn(other, 'ladders');
      await expect(other.getByRole('radio', { checked: true })).toHaveCount(1);
      await answer(other, 1);
      await handIn(other);
    },
  ],
  'signed out in another window, and he goes on all the same': [
    'ladders',
    2,
    async ({ other, page }) => {
      await answer(page, 0);
      await signOut(other);
      await answer(page, 1);
      await handIn(page);
      // The session is gone, so the result has to wait on the device. Signing in again in the
      // other window is the step that lets it through.
      await expect(page.getByText(kept)).toBeVisible();
      await signIn(other);
    },
  ],
  'the device sleeps past the end of the time': [
    'deck',
    2,
    async ({ page }) => {
      await answer(page);
      await page.getByRole('button', { name: 'Next' }).click();
      await answer(page);
      // The clock jumps ahead instead of ticking through each second, much as it does for a device
      // that wakes up.
      await page.clock.fastForward(70_000);
      await expect(page.getByText('Your result has arrived')).toBeVisible();
    },
  ],
};

for (const [name, [quiz, answers, attack]] of Object.entries(attacks)) {
  test(`loses no answer: ${name}`, async ({ signedInAs, world }) => {
    const page = await signedInAs('learner');
    const other = await page.context().newPage();
    await other.goto('/b2b/library');
    // The clock must be replaced before the attempt begins, or the countdown would run on real
    // time and fastForward wouldn't end it.
    if (quiz === 'deck') await page.clock.install();
    await begin(page, quiz);
    await attack({ page, other, world });
    // The check goes through the other page, since some of the steps close the first one.
    await expectTaken(world, other, quiz, answers);
  });
}

test('a result that another tab leaves out, since the learner has passed elsewhere, says so', async ({
  signedInAs,
  world,
}) => {
  const page = await signedInAs('learner');
  const other = await page.context().newPage();
  await other.goto('/b2b/library');
  await page.clock.install();
  await begin(page, 'deck');
  takeElsewhere({ tenant: tenantOf(world, 'b2b'), world }, 'One minute on deck', 100);
  // The route holds for this page alone, so its result stays on the device while the other tab can
  // still reach the server.
  await page.route('**/v1/Assess/**', (route) => route.abort());
  await page.clock.fastForward(70_000);
  await expect(page.getByText(kept)).toBeVisible();
  // The other tab was never offline, so the event is sent by hand to make it look for results that
  // wait on the device.
  await other.evaluate(() => dispatchEvent(new Event('online')));
  await expect(page.getByText('This assessment already counts as passed')).toBeVisible();
});

test('loses no answer: the browser is killed a second after the last one', async ({
  server,
  world,
}) => {
  const folder = mkdtempSync(join(tmpdir(), 'browser-'));
  const home = server.addressOf('b2b');
  const { kill, page } = await startBrowser(server, folder);
  try {
    await page.goto(home + detailsOf('ladders'));
    await page.getByRole('button', { name: 'Start the assessment' }).click();
    for (const place of [0, 1, 2]) await answer(page, place);
    // Gives the browser a second to bring its storage to disk, which a killed process can't do any
    // more.
    await page.waitForTimeout(1000);
  } finally {
    await kill();
  }
  // The same folder serves as the profile again, so the new browser finds what the killed one had
  // written.
  const again = await startBrowser(server, folder);
  try {
    await again.page.goto(home + detailsOf('ladders'));
    await again.page.getByRole('button', { name: 'Continue the assessment' }).click();
    await handIn(again.page);
    await expectTaken(world, again.page, 'ladders', 3);
  } finally {
    await again.kill();
    // Removal is repeated a few times, because files of a browser that has just ended can stay
    // busy for a moment.
    rmSync(folder, { recursive: true, force: true, maxRetries: 5 });
  }
});
