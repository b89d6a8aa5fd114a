import type { ScormApi } from '#protocol/course-run/scorm';
import type { Waiting } from '#protocol/course-run/waiting-progress';
import { Browser, type Clock, Page } from './browser';
import { buildScripts } from './scripts';
import type { Service } from './service';

/** The client's code for the app, and for the window of a course. */
export const buildClient = () =>
  buildScripts(
    {
      app: `import { ProgressOutbox } from './src/data/courses/outbox/progress-outbox';
            window.outbox = new ProgressOutbox();`,
      course: `import './launch/scorm-page';`,
    },
    {
      replaced:
        /^@angular|^#core|\/(assessments|gate|say|signature|launch-data|step-news|elearn-shared|last-words|progress-report)\b/,
      file: 'surroundings.ts',
    },
  );
export type Client = Awaited<ReturnType<typeof buildClient>>;

/** A window in which the course runs. */
export class CourseWindow {
  constructor(
    readonly device: Device,
    readonly page: Page,
    readonly learner: string,
  ) {}

  get api(): ScormApi {
    return this.page.window['API'] as ScormApi;
  }

  /** Before that, nothing of the course would be kept. */
  get isReady(): boolean {
    return this.api.LMSInitialize() === 'true';
  }

  get place(): string {
    return this.api.LMSGetValue('cmi.core.lesson_location');
  }

  set(element: string, value: string): void {
    this.api.LMSSetValue(`cmi.${element}`, value);
  }
}

/** A learner's device: a browser with the app, and windows that it has opened for the course. */
export class Device {
  readonly browser: Browser;
  readonly windows: (CourseWindow | undefined)[] = [];
  learner = 'ana';
  /** Whether nobody but its open window knows what waits. */
  isBare = false;
  private app?: Page;
  private sessions = 0;

  constructor(
    readonly name: string,
    clock: Clock,
    private readonly service: Service,
    private readonly client: Client,
  ) {
    this.browser = new Browser(clock);
  }

  /** Somebody signs in, or turns to another page of the app. */
  useApp(learner = this.learner): void {
    this.learner = learner;
    this.app ??= this.show(this.client.app);
    const { outbox } = this.app.window as { outbox: { watch(): void; send(): Promise<boolean> } };
    outbox.watch();
    void outbox.send();
  }

  closeApp(): void {
    this.app?.end();
    this.app = undefined;
  }

  /** The app opens the course's window, and stays behind it. */
  async open(number: number): Promise<void> {
    if (!this.app) {
      this.useApp();
      await this.browser.clock.pass(1000);
    }
    this.windows[number] = new CourseWindow(
      this,
      this.show(this.client.course, this.app),
      this.learner,
    );
  }

  /** The course tells how long it was open, and with "Exit" also that it is done. */
  close(number: number, isExit = true): void {
    const window = this.windows[number];
    window?.set('core.session_time', `${++this.sessions}${this.name}`);
    if (isExit) window?.api.LMSFinish();
    window?.page.tell('pagehide');
    window?.page.end();
    this.windows[number] = undefined;
  }

  kill(): void {
    this.browser.kill();
    this.app = undefined;
    this.windows.length = 0;
  }

  /** Somebody clears all that the browser keeps. */
  empty(): void {
    this.browser.storage.replace({});
    this.browser.database.clear();
    this.isBare = true;
  }

  /** The names of what the service doesn't have yet. */
  waiting(): string[] {
    const { database, storage } = this.browser;
    const names = Object.keys(storage).filter((name) => name.startsWith('waitingProgress/'));
    const stored = names.map((name) => JSON.parse(storage.getItem(name) ?? '') as Waiting);
    const all = [...stored, ...(database.values() as Iterable<Waiting>)];
    return all.filter(({ text }) => text).map(({ name }) => name);
  }

  private show(script: string, opener?: Page): Page {
    const { learner, service } = this;
    const launch = { userCode: learner, domain_id: '5', course_id: '9', mobileApp: 'web' };
    return new Page(this.browser, script, (page) => ({
      fetch: async (address: string, init: RequestInit & { readonly signal?: unknown }) => {
        const { authorization = '' } = init.headers as Record<string, string>;
        const patience = init.signal as number | undefined;
        const options = { caller: page, isLast: init.keepalive, patience };
        const body: unknown = JSON.parse((init.body as string | undefined) ?? '{}');
        const signer = authorization.replace('amx ', '');
        const answer = await page.hear(service.request(address, signer, body, options));
        return { ok: true, json: () => answer };
      },
      here: {
        launch,
        learner: () => ({ domainID: '5', userCode: this.learner }),
        request: (path: string, signer: string, body: object) =>
          page.hear(service.request(path, signer, body, { caller: page })),
      },
      opener: opener && {
        get closed() {
          return !opener.isOpen;
        },
        carryProgress: (...work: unknown[]) =>
          page.hear(
            (opener.window['carryProgress'] as (...all: unknown[]) => Promise<unknown>)(...work),
          ),
      },
    }));
  }
}
