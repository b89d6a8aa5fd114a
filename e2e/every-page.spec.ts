import AxeBuilder from '@axe-core/playwright';
import { type BrowserContext, expect, type Page, test as base } from '@playwright/test';
import type { TenantKind } from '#demo-server/world';
import { pageAddresses } from '#testing/page-addresses';
import { joinTexts } from '#tools/join-texts';
import { DemoServer } from './test';

/** Addresses that only lead on to another. */
const gates = /^\/$|\/(logout|catalogue|annualcertification|deeplinkurl\/:uniqueurl)$/;

/** Knows only ids that were made for a link; the one in the address wasn't. */
const signOn = /\/token\/sso\/\w+$/;

/** Keys that can't be mistaken for what a page itself has to say. */
const keys = Object.keys(joinTexts('en')).filter((key) =>
  /^[A-Z0-9]+_\w+$|^[A-Z0-9]{12,}$/.test(key),
);

/** A page that leads on after a while stays until it has been looked at. */
function endTimers(): void {
  for (let timer = Number(setTimeout(() => undefined)); timer > 0; timer--) clearTimeout(timer);
}

/** Gathers what goes wrong while a page opens. */
function watch(page: Page): string[] {
  const faults: string[] = [];
  page.on('pageerror', ({ message }) => faults.push(message));
  page.on('console', (line) => {
    const isTold = line.text().startsWith('Failed to load resource'); // by its address, below
    if (line.type() === 'error' && !isTold) faults.push(line.text());
  });
  page.on('requestfailed', (request) => {
    const { errorText = '' } = request.failure() ?? {};
    if (errorText !== 'net::ERR_ABORTED') faults.push(`${request.url()}: ${errorText}`);
  });
  page.on('response', (reply) => {
    const isUnknownId = reply.status() === 404 && signOn.test(reply.url());
    if (reply.status() >= 400 && !isUnknownId) faults.push(`${reply.url()}: ${reply.status()}`);
  });
  return faults;
}

/** Texts that are missing: all of them, or one behind its key. */
async function textFaults(page: Page): Promise<string[]> {
  const text = (await page.locator('app-root').textContent()) ?? '';
  if (!text.trim()) return ['shows nothing'];
  const words = new Set(text.match(/\w+/g));
  return keys.filter((key) => words.has(key)).map((key) => `shows the key ${key}`);
}

/** What shuts people out: the serious findings, with the places. */
async function barriers(page: Page): Promise<string[]> {
  // The loader may be fading out.
  const axe = new AxeBuilder({ page }).exclude('#mainloader').setLegacyMode();
  const { violations } = await axe.analyze();
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .map(({ help, nodes }) => `${help}: ${nodes.map(({ html }) => html).join(' ')}`);
}

interface Visits {
  /** The browser of this user; it stays open for all his pages, as his own would. */
  readonly visitOf: (user: string | undefined, tenant: TenantKind) => Promise<BrowserContext>;
}

const test = base.extend<object, Visits>({
  visitOf: [
    async ({ browser }, use) => {
      const server = await DemoServer.start();
      const visits = new Map<string, Promise<BrowserContext>>();
      await use((user, tenant) => {
        const name = `${user ?? 'nobody'} ${tenant}`;
        const visit = visits.get(name) ?? server.visit(browser, user, tenant);
        visits.set(name, visit);
        return visit;
      });
      server.close();
    },
    { scope: 'worker' },
  ],
});

for (const { path, address, tenant, user } of pageAddresses) {
  test(`${path} opens without a fault`, async ({ visitOf }) => {
    const visit = await visitOf(user, tenant);
    const page = await visit.newPage();
    const faults = watch(page);

    await page.goto(address);
    await page.waitForLoadState('networkidle');
    await page.evaluate(endTimers);

    faults.push(...(await textFaults(page)), ...(await barriers(page)));
    expect(faults).toEqual([]);
    const opened = decodeURIComponent(new URL(page.url()).pathname);
    if (!gates.test(path)) expect(opened).toBe(address);
    await page.close();
  });
}
