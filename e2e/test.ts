import { type Browser, type Page, test as base } from '@playwright/test';
import { serve } from '#demo-server/serve';
import { newWorld } from '#demo-server/tenants';
import type { TenantKind, World } from '#demo-server/world';
import { signedIn } from '#testing/signed-in';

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

  /** A page of its own at the tenant, where this user has signed in before, or nobody. */
  async openPage(browser: Browser, user?: string, kind: TenantKind = 'b2b'): Promise<Page> {
    const origin = this.addressOf(kind);
    const stored = user === undefined ? {} : signedIn(this.world, kind, user, origin);
    const localStorage = Object.entries(stored).map(([name, value]) => ({ name, value }));
    const context = await browser.newContext({
      baseURL: origin,
      storageState: { cookies: [], origins: [{ origin, localStorage }] },
    });
    return context.newPage();
  }
}

interface Road {
  readonly server: DemoServer;
  readonly world: World;
  /** Opens a page where this user is signed in, or nobody; several may share a test's world. */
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
    const pages: Page[] = [];
    await use(async (user, kind) => {
      const page = await server.openPage(browser, user, kind);
      pages.push(page);
      return page;
    });
    await Promise.all(pages.map((page) => page.context().close()));
  },
});
