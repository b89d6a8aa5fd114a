import type { ScormApi } from '#protocol/course-run/scorm';
import type { Waiting } from '#protocol/course-run/waiting-progress';
import type { AppPage } from './app-page';
import { Browser, type Clock, Page } from './browser';
import { buildScripts } from './scripts';
import type { Service } from './service';

/** Builds the client's code for the app's pages and for course windows. */
export const buildClient = () =>
  buildScripts(
    {
      app: `import './testing/simulation/app-page';`,
      course: `import './launch/scorm-page';`,
    },
    {
      replaced:
        /^@angular|^#core|\/(assessment-shared|gate|say|signature|launch-data|learning-path\.service|path-steps|elearn-shared|progress-report|course-window)\b/,
      file: 'surroundings.ts',
    },
  );
export type Client = Awaited<ReturnType<typeof buildClient>>;

/** A course that runs, in a window of its own or in a frame of the app's page. */
export class CourseRun {
  private tellEnd: () => void = () => undefined;
  readonly isOver = new Promise<void>((resolve) => (this.tellEnd = resolve));

  constructor(
    readonly device: Device,
    readonly page: Page,
    readonly learner: string,
    /** When the learner wanted it: the service may answer later. */
    readonly openedAt: number,
    /** Called once the course's frame has gone. */
    private readonly leave: () => void,
  ) {}

  end(): void {
    this.leave();
    this.tellEnd();
  }

  /** Undefined while the course begins anew. */
  get api(): ScormApi | undefined {
    return this.page.window['API'] as ScormApi | undefined;
  }

  /** Whether the course can save. Until then the learner is told that nothing is kept. */
  get isReady(): boolean {
    return this.api?.LMSInitialize() === 'true';
  }

  get place(): string {
    return this.api?.LMSGetValue('cmi.core.lesson_location') ?? '';
  }

  set(element: string, value: string): void {
    this.api?.LMSSetValue(`cmi.${element}`, value);
  }
}

/** Where a course can run on a device: two windows, and the app's page. */
export const places = ['in window 1', 'in window 2', "in the app's page"] as const;
export type Place = (typeof places)[number];

/** A learner's device: a browser with the app, and windows that it has opened for the course. */
export class Device {
  readonly browser: Browser;
  readonly runs = new Map<Place, CourseRun>();
  readonly placesUsed = new Set<Place>();
  isLocked = false;
  learner = 'ana';
  /** The app's pages; the first one opens windows and has a frame for courses. */
  readonly tabs = new Map<number, Page>();
  private sessions = 0;
  /**
   * Stands for the course that the app's page shows or opens. One that was left meanwhile won't
   * show.
   */
  private stage?: object;

  constructor(
    readonly name: string,
    clock: Clock,
    private readonly service: Service,
    private readonly client: Client,
  ) {
    this.browser = new Browser(clock);
  }

  /** Opens a page of the app, after a sign-in if the learner is another one. */
  useApp(learner = this.learner, tab = 0): AppPage {
    this.learner = learner;
    if (tab === 0) {
      this.close("in the app's page", false);
      this.stage = undefined;
    }
    const page = this.tabs.get(tab) ?? this.show(this.client.app);
    this.tabs.set(tab, page);
    const app = page.window['app'] as AppPage;
    app.look();
    return app;
  }

  closeApp(tab = 0): void {
    const run = tab === 0 && this.runs.get("in the app's page");
    if (run) {
      this.tellTime(run);
      this.runs.delete("in the app's page");
    }
    const page = this.tabs.get(tab);
    page?.tell('pagehide');
    page?.end();
    this.tabs.delete(tab);
  }

  async open(place: Place): Promise<void> {
    this.placesUsed.add(place);
    if (!this.tabs.has(0)) {
      this.useApp();
      await this.browser.clock.pass(1000);
    }
    const page = this.tabs.get(0);
    const { learner } = this;
    const openedAt = this.browser.clock.now;
    if (!page) return;
    const app = page.window['app'] as AppPage;
    const run = (where: Page, end: () => void) => {
      const begun = new CourseRun(this, where, learner, openedAt, end);
      this.runs.set(place, begun);
      void app.followStep(9, page.hear(begun.isOver));
    };
    if (place === "in the app's page") {
      const stage = (this.stage = {});
      const show = (end: () => void) => (stage === this.stage ? run(page, end) : end());
      app.play(9).then(show, () => undefined); // the page says why there is none
      return;
    }
    const window = this.show(this.client.course, page);
    run(window, () => {
      window.tell('pagehide');
      window.end();
    });
  }

  /**
   * Closes a course. Most send how long they were open, and by "Exit" also that they are completed.
   */
  close(place: Place, isExit = true, isSilent = false): void {
    const run = this.runs.get(place);
    if (!run) return;
    if (!isSilent) this.tellTime(run);
    if (isExit) run.api?.LMSFinish();
    run.end();
    this.runs.delete(place);
  }

  kill(): void {
    this.browser.kill();
    this.tabs.clear();
    this.runs.clear();
  }

  /** The keys of progress that the service doesn't have yet. */
  waiting(): string[] {
    const { database, storage } = this.browser;
    const names = Object.keys(storage).filter((name) => name.startsWith('waitingProgress/'));
    const stored = names.map((name) => JSON.parse(storage.getItem(name) ?? '') as Waiting);
    const all = [...stored, ...(database.values() as Iterable<Waiting>)];
    return all
      .filter(({ name, text }) => text && name.startsWith('waiting'))
      .map(({ name }) => name);
  }

  private tellTime(run: CourseRun): void {
    run.set('core.session_time', `${++this.sessions}${this.name}`);
  }

  private show(script: string, opener?: Page): Page {
    const { learner, service } = this;
    const launch = { userCode: learner, domain_id: '5', course_id: '9', mobileApp: 'web' };
    return new Page(this.browser, script, (page) => ({
      fetch: async (address: string, init: RequestInit & { readonly signal?: unknown }) => {
        const { authorization = '' } = init.headers as Record<string, string>;
        const patience = init.signal as number | undefined;
        const options = { caller: page, from: this, isLast: init.keepalive, patience };
        const body: unknown = JSON.parse((init.body as string | undefined) ?? '{}');
        const signer = authorization.replace('amx ', '');
        const answer = await page.hear(service.request(address, signer, body, options));
        return { ok: true, json: () => answer, text: () => JSON.stringify(answer) };
      },
      here: {
        launch,
        learner: () => ({ domainID: '5', userCode: this.learner }),
        request: (path: string, body: object, isLast?: boolean) =>
          page.hear(
            service.request(path, this.learner, body, { caller: page, from: this, isLast }),
          ),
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
