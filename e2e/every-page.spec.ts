import AxeBuilder from '@axe-core/playwright';
import { expect, type Page, test as base } from '@playwright/test';
import type { TenantKind } from '#demo-server/world';
import { type PageAddress, pageAddresses } from '#testing/page-addresses';
import { joinTexts } from '#tools/join-texts';
import { DemoServer } from './test';

/**
 * Addresses that only lead on to another: reports without a choice, or an assessment for somebody who
 * isn't signed in.
 */
const gates =
  /^\/$|^\/quenby(\/chat|\/list)?$|\/(logout|catalogue|launchassessment|deeplinkurl\/:uniqueurl)$|\/learningpathreport\/\w+$/;

/** Refuses the address's id, since it takes only those that were made for a link. */
const signOn = /\/token\/sso\/\w+$/;

/** Words by which a page says that it can't do its work. */
const failure =
  /could not|cannot be|can’t be|went wrong|does not exist|no longer|no access|answer came/;

/** The text that an address without a real id or code has to show. */
const refused: Readonly<Record<string, string>> = {
  '/404': 'This page does not exist',
  '/b2cnotfound': 'This page does not exist',
  '/admin/error': 'This page does not exist',
  '/admin/noaccess': 'You have no access to this page',
  '/rootederror': 'This phone can’t be used here',
  '/home': 'Your company account could not be checked',
  '/redirect': 'Your company account could not be checked',
  '/unsubscribe': 'E-mails can’t be switched off here',
  '/sso/:ssoid': 'You could not be signed in with this link',
  '/b2cadminsso/:ssoid': 'You could not be signed in with this link',
};

/** Pages that show what was chosen on another one, with that one's address. */
const chosenAt: Readonly<Record<string, string>> = { '/chatscreen': '/quenby/chat' };

/** Keys of texts that look like nothing that a page says itself. */
const keys = Object.keys(joinTexts('en')).filter((key) =>
  /^[A-Z0-9]+_\w+$|^[A-Z0-9]{12,}$/.test(key),
);

/** Stops the page's timers, so that it doesn't lead on before it has been examined. */
function endTimers(): void {
  for (let timer = Number(setTimeout(() => undefined)); timer > 0; timer--) clearTimeout(timer);
}

/** A browser tab in which a user opens one page after the other. */
class Tab {
  private faults: string[] = [];

  constructor(private readonly page: Page) {
    const note = (fault: string) => void this.faults.push(fault);
    page.on('pageerror', ({ message }) => {
      note(message);
    });
    page.on('console', (line) => {
      const isTold = line.text().startsWith('Failed to load resource'); // by its address, below
      if (line.type() === 'error' && !isTold) note(line.text());
    });
    page.on('requestfailed', (request) => {
      const { errorText = '' } = request.failure() ?? {};
      if (errorText !== 'net::ERR_ABORTED') note(`${request.url()}: ${errorText}`);
    });
    page.on('response', (reply) => {
      const isUnknownId = reply.status() === 404 && signOn.test(reply.url());
      if (reply.status() >= 400 && !isUnknownId) note(`${reply.url()}: ${reply.status()}`);
    });
  }

  /** What is wrong with the page at an address. */
  async faultsAt({ path, kind, address }: PageAddress, examined: Set<string>): Promise<string[]> {
    const before = chosenAt[kind];
    if (before) {
      await this.page.goto(before);
      await this.page.waitForURL(address);
    }
    await this.page.goto('about:blank'); // so that errors of the last page don't count here
    this.faults = [];
    await this.page.goto(address);
    await this.page.locator('#mainloader.gone').waitFor({ state: 'attached' });
    await this.page.waitForLoadState('networkidle');
    const refusal = refused[kind];
    if (refusal) await this.page.getByText(refusal).first().waitFor();
    await this.page.evaluate(endTimers);
    const opened = decodeURIComponent(new URL(this.page.url()).pathname);
    if (!gates.test(path) && opened !== address) this.faults.push(`leads on to ${opened}`);
    return [
      ...this.faults,
      ...textFaults(await this.page.locator('app-root').innerText(), Boolean(refusal)),
      ...(await barriers(this.page, examined)),
    ];
  }
}

/** Texts that are missing or show as keys, and those by which a page says that it has failed. */
function textFaults(text: string, mayFail: boolean): string[] {
  if (!text.trim()) return ['shows nothing'];
  const words = new Set(text.match(/\w+/g));
  const failures = text.split('\n').filter((line) => failure.test(line));
  return [
    ...keys.filter((key) => words.has(key)).map((key) => `shows the key ${key}`),
    ...(mayFail ? [] : failures),
  ];
}

/**
 * The serious barriers for people with disabilities, with their places. Each kind of page and frame
 * is examined once.
 */
async function barriers(page: Page, examined: Set<string>): Promise<string[]> {
  const parts = await page
    .locator('router-outlet + *')
    .evaluateAll((all) => all.map(({ localName }) => localName));
  if (parts.length && parts.every((part) => examined.has(part))) return [];
  for (const part of parts) examined.add(part);
  // The loader may be fading out.
  const axe = new AxeBuilder({ page }).exclude('#mainloader').setLegacyMode();
  const { violations } = await axe.analyze();
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .map(({ help, nodes }) => `${help}: ${nodes.map(({ html }) => html).join(' ')}`);
}

interface Visits {
  readonly tabOf: (user: string | undefined, tenant: TenantKind) => Promise<Tab>;
  /** Names of pages and frames that this worker has examined. */
  readonly examined: Set<string>;
}

const test = base.extend<object, Visits>({
  examined: [({}, use) => use(new Set()), { scope: 'worker' }],
  tabOf: [
    async ({ browser }, use) => {
      const server = await DemoServer.start();
      const tabs = new Map<string, Promise<Tab>>();
      const open = async (user: string | undefined, tenant: TenantKind) => {
        const visit = await server.visit(browser, user, tenant);
        return new Tab(await visit.newPage());
      };
      await use((user, tenant) => {
        const name = `${user ?? 'nobody'} ${tenant}`;
        const tab = tabs.get(name) ?? open(user, tenant);
        tabs.set(name, tab);
        return tab;
      });
      server.close();
    },
    { scope: 'worker' },
  ],
});

/** Pages that lead out of the client. */
const exits = ['/launchmedia'];
/** Pages that lead on after some seconds, so their timers are stopped. */
const stops = ['/mailconfirmation/:userid'];

for (const [kind, pages = []] of Object.entries(
  Object.groupBy(pageAddresses, ({ kind }) => kind),
)) {
  if (exits.includes(kind)) continue;
  test(`${kind} opens without a fault`, async ({ tabOf, examined }) => {
    for (const page of pages) {
      const tab = await tabOf(page.user, page.tenant);
      const faults = await tab.faultsAt(page, examined);
      const isOver = stops.includes(kind) && faults.every((one) => one.startsWith('leads on to'));
      expect(isOver ? [] : faults, page.path).toEqual([]);
    }
  });
}
