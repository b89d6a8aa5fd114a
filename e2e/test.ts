import { type Browser, type BrowserContext, type Page, test as base } from '@playwright/test';
import { serve } from '#demo-server/serve';
import { newWorld } from '#demo-server/new-world';
import { touredOf } from '#demo-server/subjects/home/tours';
import type { TenantKind, World } from '#demo-server/world';
import { enAppSession } from '#protocol/session-keys';
import { encryptText } from '#protocol/signing/encryption';
import { tenantOf } from '#testing/signed-calls';
import { signedIn } from '#testing/signed-in';

/** Keeps the user signed in: tests close the client for longer than the start page allows. */
async function stayAlive(visit: BrowserContext): Promise<void> {
  await visit.addInitScript(() => {
    if (location.protocol !== 'http:') return;
    try {
      window.localStorage['closeTime'] = String(new Date());
    } catch {
      // in a full storage, the last time stays
    }
  });
}

/** Lets nothing drop that carries no data, as Safari does. */
async function dropAsSafari(visit: BrowserContext): Promise<void> {
  await visit.addInitScript(() => {
    const judge = (event: DragEvent) => {
      if (!event.dataTransfer?.types.length) event.stopImmediatePropagation();
    };
    window.addEventListener('drop', judge, true);
  });
}

/** Chooses the user's language before each page opens. */
export async function speak(page: Page, language: string): Promise<void> {
  const stored = [String(enAppSession.defaultLanguage), encryptText(language)] as const;
  await page.addInitScript(([key, value]) => {
    if (location.protocol === 'http:') localStorage.setItem(key, value);
  }, stored);
}

/** A running demo server, with a world of its own. */
export class DemoServer {
  private constructor(
    readonly world: World,
    readonly port: number,
    readonly close: () => void,
  ) {}

  static async start(world = newWorld()): Promise<DemoServer> {
    const { port, close } = await serve(world, 0);
    return new DemoServer(world, port, close);
  }

  addressOf(kind: TenantKind): string {
    const host = this.world.tenants.find((tenant) => tenant.kind === kind)?.host ?? '';
    return `http://${host}:${this.port}`;
  }

  /** The local storage of a browser where this user has signed in, or nobody. */
  storedFor(user?: string, kind: TenantKind = 'b2b'): Record<string, string> {
    const stored = user === undefined ? {} : signedIn(this.world, kind, user, this.addressOf(kind));
    touredOf(tenantOf(this.world, kind)).add(user ?? '');
    // As after a first visit: notices and feedback don't stand before the home page.
    return { ...stored, SplashShowed: 'YES', isFeedbackShown: 'true' };
  }

  /** Opens a browser where this user has signed in, or nobody. */
  async visit(browser: Browser, user?: string, kind: TenantKind = 'b2b'): Promise<BrowserContext> {
    const origin = this.addressOf(kind);
    const localStorage = Object.entries(this.storedFor(user, kind)).map(([name, value]) => ({
      name,
      value,
    }));
    const visit = await browser.newContext({
      baseURL: origin,
      storageState: { cookies: [], origins: [{ origin, localStorage }] },
    });
    await stayAlive(visit);
    await dropAsSafari(visit);
    return visit;
  }
}

interface Road {
  readonly server: DemoServer;
  readonly world: World;
  /**
   * Opens a page where this user has signed in, or nobody. All pages of a test share its server.
   */
  readonly signedInAs: (user?: string, kind?: TenantKind) => Promise<Page>;
}

/** A test with a demo server and a world of its own. */
export const test = base.extend<Road>({
  server: async ({}, use) => {
    const server = await DemoServer.start();
    await use(server);
    server.close();
  },
  world: ({ server }, use) => use(server.world),
  baseURL: ({ server }, use) => use(server.addressOf('b2b')),
  signedInAs: async ({ browser, server }, use) => {
    const visits: BrowserContext[] = [];
    await use(async (user, kind) => {
      const visit = await server.visit(browser, user, kind);
      visits.push(visit);
      return visit.newPage();
    });
    await Promise.all(visits.map((visit) => visit.close()));
  },
});
