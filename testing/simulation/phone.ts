import type { Device as PhoneDevice } from '#core/device/device';
import type { ScormApi } from '#protocol/course-run/scorm';
import { Browser, type Clock, Page } from './browser';
import { Disk } from './disk';
import type { PhoneApp } from './phone-app';
import type { PhoneService } from './phone-service';
import { buildScripts } from './scripts';

/** Builds the client's code for the phone app's pages and for course windows. */
export const buildPhoneClient = () =>
  buildScripts(
    {
      app: `import { PhoneApp } from './testing/simulation/phone-app';
            window.phone = new PhoneApp();`,
    },
    {
      replaced:
        /^@angular|(core|\.)\/page-address$|^@capacitor\/core$|^#core\/event-log$|\/(alert\.service|api\.service|app-session-object|assessment-shared-data\.service|common\.service|day-text|encrypted-storage|file-manager\.service|global-error-handler|helpers|kept-attempts|logging\.service|modal\.service|multi-tenancy|page-run|say|step-news|user-session|way-here)$/,
      file: 'phone-surroundings.ts',
    },
  );

/** The learners, with their ids on phones. */
export const people: Readonly<Record<string, number>> = { ana: 1, ben: 2 };

interface Code {
  readonly app: string;
  /** The code for the window that a course runs in. */
  readonly course: string;
}

/** A phone with the app, which runs a course from its files, or in a window of its own. */
export class Phone {
  readonly browser: Browser;
  readonly disk: Disk;
  /** The browser behind the app's window for courses, with a storage of its own. */
  readonly windows: Browser;
  isOnline = true;
  /** Whether somebody has removed the download. */
  hasRemoved = false;
  learner = 'ana';
  window?: Page;
  private page?: Page;
  private hear: Parameters<PhoneDevice['openWindow']>[1] = () => undefined;

  constructor(
    private readonly clock: Clock,
    private readonly service: PhoneService,
    private readonly code: Code,
  ) {
    this.browser = new Browser(clock);
    this.windows = new Browser(clock);
    const version = () => (this.isOnline ? `PK ${service.version} KP` : undefined);
    this.disk = new Disk(clock, version);
  }

  get app(): PhoneApp | undefined {
    return this.page?.window['phone'] as PhoneApp | undefined;
  }

  /** The interface of the running course; undefined if none runs. */
  get api(): ScormApi | undefined {
    const api = this.app?.api ?? (this.window?.window['API'] as ScormApi | undefined);
    return api?.LMSInitialize() === 'true' ? api : undefined;
  }

  start(): PhoneApp {
    if (this.app) return this.app;
    this.page = new Page(this.browser, this.code.app, (page) => ({
      document: { addEventListener: () => undefined },
      here: {
        learner: () => ({ id: people[this.learner], userCode: this.learner }),
        isOnline: () => this.isOnline,
        request: (path: string, signer: string, body: unknown) =>
          page.hear(this.request(path, signer, body, page)),
        plugins: this.disk.pluginsFor(page),
        openWindow: this.openWindow.bind(this),
      },
      location: { origin: 'https://localhost', href: 'https://localhost/' },
      performance: { now: () => this.clock.now },
    }));
    const app = this.app as unknown as PhoneApp;
    app.start();
    return app;
  }

  /** He turns to another app for a moment. */
  comeBack(): void {
    this.page?.tell('blur');
    for (const isHidden of [true, false]) this.window?.hide(isHidden);
    this.page?.tell('focus');
  }

  /** Ends the app and its window in the middle of whatever they do. */
  kill(): void {
    this.browser.kill();
    this.windows.kill();
    this.page = this.window = undefined;
  }

  closeWindow(): void {
    this.window?.tell('pagehide');
    this.window?.end();
    this.window = undefined;
    this.hear('exit', '');
    this.page?.tell('focus');
  }

  private async request(
    path: string,
    signer: string,
    body: unknown,
    caller: Page,
    options: { readonly isLast?: boolean; readonly patience?: number } = { isLast: true },
  ): Promise<unknown> {
    this.needNetwork();
    // A copy, since the sender may change it.
    const said = JSON.parse(JSON.stringify(body ?? {})) as unknown;
    const { service } = this;
    try {
      const answer = await service.request(path, signer, said, { caller, ...options });
      this.needNetwork(); // the network may have gone meanwhile
      if (caller.isOpen) service.noteHeard(path, signer, said, answer);
      return answer;
    } catch (error) {
      if (caller.isOpen) service.noteHeard(path, signer, said);
      throw error;
    }
  }

  private needNetwork(): void {
    if (!this.isOnline) throw Object.assign(new Error('No network'), { status: 0 });
  }

  private openWindow(
    _: string,
    on: Parameters<PhoneDevice['openWindow']>[1],
  ): ReturnType<PhoneDevice['openWindow']> {
    this.hear = on;
    this.page?.tell('blur');
    const { learner } = this;
    const launch = { userCode: learner, domain_id: '5', course_id: '9', mobileApp: 'mobileapp' };
    const opened = (this.window = new Page(this.windows, this.code.course, (page) => ({
      fetch: async (address: string, init: RequestInit & { readonly signal?: unknown }) => {
        const { authorization = '' } = init.headers as Record<string, string>;
        const options = { isLast: init.keepalive, patience: init.signal as number | undefined };
        const body: unknown = JSON.parse((init.body as string | undefined) ?? '{}');
        const signer = authorization.replace('amx ', '');
        const answer = await page.hear(this.request(address, signer, body, page, options));
        return { ok: true, json: () => answer, text: () => JSON.stringify(answer) };
      },
      here: { launch },
      opener: null,
    })));
    this.clock.after(500, () => {
      on('loadstart', '');
      on('loadstop', '');
    });
    return {
      run: (script) => {
        // eslint-disable-next-line @typescript-eslint/no-implied-eval -- as the phone runs it
        const ask = new Function('localStorage', `return ${script}`) as (data: unknown) => unknown;
        return new Promise((resolve) => {
          this.clock.after(5, () => resolve(opened.isOpen ? ask(this.windows.storage) : undefined));
        });
      },
      close: () => {
        if (this.window === opened) this.closeWindow();
      },
    };
  }
}
