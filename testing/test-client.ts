import { readFileSync } from 'node:fs';
import { BrowserPlatformLocation, PlatformLocation } from '@angular/common';
import {
  HttpBackend,
  HttpErrorResponse,
  HttpHeaders,
  HttpRequest,
  HttpResponse,
} from '@angular/common/http';
import { DestroyRef, Injector, type Type } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import {
  filter,
  firstValueFrom,
  from,
  map,
  type Observable,
  of,
  switchMap,
  throwError,
} from 'rxjs';
import { AppComponent } from '#app/app.component';
import { appConfig } from '#app/app.config';
import { ControlLanguage } from '#app/frames/control-language';
import { PageStyles } from '#app/frames/page-styles';
import { StartUp } from '#app/start-up';
import { Build } from '#core/build';
import { BrowserDevice } from '#core/device/browser-device';
import { Device } from '#core/device/device';
import { FormSender } from '#core/form-sender';
import { PageExit } from '#core/page-address';
import { answer, takeFault } from '#demo-server/answer';
import { answerPage } from '#demo-server/answer-page';
import { newWorld } from '#demo-server/new-world';
import { uploadedFile } from '#demo-server/subjects/files/uploads';
import { touredOf } from '#demo-server/subjects/home/tours';
import { outsideHost } from '#demo-server/tenants';
import { menuOf } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { DemoReply, DemoRequest, Tenant, TenantKind, World } from '#demo-server/world';
import { forgetEntries } from '#protocol/course-run/entries';
import { environment, type Environment } from '#protocol/environment';
import { coachingTexts, joinTexts } from '#tools/join-texts';
import { tenantOf } from './signed-calls';
import { Accordion } from '#ui/accordion/accordion';
import { openAt, signedIn } from './signed-in';

// jsdom knows dialogs, but not how to open them.
HTMLDialogElement.prototype.showModal = function () {
  this.open = true;
};
HTMLDialogElement.prototype.close = function () {
  this.open = false;
  this.dispatchEvent(new Event('close'));
};

// jsdom has no popovers.
HTMLElement.prototype.togglePopover = function () {
  const newState = this.toggleAttribute('data-open') ? 'open' : 'closed';
  return this.dispatchEvent(Object.assign(new Event('beforetoggle'), { newState }));
};
HTMLElement.prototype.hidePopover = function () {
  if ('open' in this.dataset) this.togglePopover();
};
document.addEventListener('click', ({ target }) => {
  const id = (target as HTMLElement).getAttribute('popovertarget');
  if (id) document.getElementById(id)?.togglePopover();
});

// jsdom has no addresses for files.
URL.createObjectURL = () => 'about:blank';
URL.revokeObjectURL = () => undefined;

// jsdom doesn't scroll.
HTMLElement.prototype.scrollTo = window.scrollTo = () => undefined;
HTMLElement.prototype.scrollIntoView = () => undefined;
HTMLElement.prototype.checkVisibility = function () {
  return this.isConnected;
};

// Keeps the client from loading other pages' code ahead.
Object.defineProperty(navigator, 'connection', { value: { saveData: true } });

/** The folder of the icons, which the build copies into the client's assets. */
const icons = 'node_modules/@ant-design/icons-angular/src/inline-svg/';

interface TestOptions {
  /**
   * The account that is signed in when the page opens, such as "learner" or "admin"; nobody by
   * default.
   */
  readonly user?: string;
  /** The tenant at whose address the page lies; "b2b" by default. */
  readonly tenant?: TenantKind;
  /** The content of local storage when the page opens. */
  readonly stored?: Readonly<Record<string, string>>;
  readonly device?: Device;
  /** Build settings that differ from the demo's. */
  readonly build?: Partial<Environment>;
  readonly world?: World;
  /** Whether the server writes its replies as untidily as the real one may; true by default. */
  readonly rough?: boolean;
}

/** The whole client in this process, answered by the demo server. */
export class TestClient {
  readonly world: World;
  /** The tenant at whose address the page lies. */
  readonly tenant: Tenant;
  /** Whether the server can be reached. */
  online = true;
  /** Addresses that answer "not found". */
  readonly missing = new Set<string>();
  /** The requests that the client has sent, newest last. */
  readonly requests: DemoRequest[] = [];
  /** Addresses outside of the client that it has opened; the tests' page stays. */
  readonly left: string[] = [];
  private fixture?: ComponentFixture<unknown>;

  constructor({
    user,
    tenant = 'b2b',
    stored = {},
    device = new BrowserDevice(),
    build = {},
    world = newWorld(),
    rough = true,
  }: TestOptions = {}) {
    this.world = world;
    this.tenant = tenantOf(world, tenant);
    openAt(world, tenant);
    localStorage.clear();
    sessionStorage.clear();
    forgetEntries();
    const session = user === undefined ? {} : signedIn(world, tenant, user);
    touredOf(this.tenant).add(user ?? ''); // a tour would lie over the page
    world.isRough = rough;
    for (const [key, value] of Object.entries({ ...session, ...stored })) {
      localStorage.setItem(key, value);
    }
    const bring = (service: Type<unknown>) => TestBed.inject(service);
    const handle = (request: HttpRequest<unknown>) => this.reply(request);
    const send: FormSender['send'] = ({ address, headers }, form) => {
      const sent = new HttpRequest('POST', address, form, { headers: new HttpHeaders(headers) });
      return this.reply(sent).pipe(map(({ body }) => body));
    };
    TestBed.configureTestingModule({
      providers: [
        ...appConfig.providers,
        { provide: HttpBackend, useValue: { handle } },
        { provide: FormSender, useFactory: () => Object.assign(new FormSender(), { send }) },
        { provide: Device, useValue: device },
        { provide: Build, useValue: { ...environment, ...build } },
        // Stylesheets aren't shown, but tests read their addresses.
        {
          provide: PageStyles,
          useValue: { load: () => Promise.resolve([Accordion, ControlLanguage].map(bring)) },
        },
        // The real address bar, since the client reads it too. Tests have a pretended one by
        // default.
        { provide: PlatformLocation, useClass: BrowserPlatformLocation },
      ],
    });
    // The phone must not call back this client once its test is over.
    TestBed.inject(DestroyRef).onDestroy(() => Object.assign(device, { backHandlers: [] }));
    const exit = TestBed.inject(PageExit);
    exit.leave = exit.leaveWhole = (address) => void this.left.push(address);
    exit.reload = () => void this.left.push(location.href);
  }

  /** Opens an address. The first call starts the client there. */
  async open(address: string): Promise<void> {
    if (!this.fixture) history.replaceState(null, '', address);
    this.fixture ??= TestBed.createComponent(AppComponent);
    void TestBed.inject(Router).navigateByUrl(address);
    await this.settle();
  }

  /** Shows a component of the test in place of the client's page. */
  async show<Host>(host: Type<Host>): Promise<Host> {
    await this.open('/');
    const shown = TestBed.createComponent(host);
    this.fixture = shown;
    await this.settle();
    return shown.componentInstance;
  }

  /** Opens a page of the administration in its menu entry, by the address below that. */
  async openEntry(address: string): Promise<void> {
    const entry = menuOf(this.tenant).find(({ PageUrl }) => PageUrl === address);
    if (!entry) throw new Error(`Nothing in the menu leads to "${address}"`);
    await this.open(`/admin/subpagelist/${entry.MenuStructureID}/${address}`);
  }

  /** Changes to another window and back. */
  async comeBack(): Promise<void> {
    for (const event of ['blur', 'focus']) dispatchEvent(new Event(event));
    await this.settle();
  }

  /** Waits until the client has nothing more to do, or its start has failed. */
  async settle(): Promise<void> {
    const { hasFailed } = TestBed.inject(StartUp);
    const stopped = firstValueFrom(
      toObservable(hasFailed, { injector: TestBed.inject(Injector) }).pipe(filter(Boolean)),
      { defaultValue: true },
    );
    do {
      await Promise.race([this.fixture?.whenStable(), stopped]);
      // What has just ended may start something else.
      await new Promise((resolve) => setTimeout(resolve));
    } while (this.fixture?.isStable() === false && !hasFailed());
    if (hasFailed()) this.fixture?.detectChanges();
  }

  /** A service of the client. */
  get<Service>(type: Type<Service>): Service {
    return TestBed.inject(type);
  }

  text(): string {
    return this.element().textContent.replace(/\s+/g, ' ').trim();
  }

  /** Presses the button with this text, or follows the link. */
  async click(text: string): Promise<void> {
    const all = [...this.element().querySelectorAll<HTMLElement>('button, a')];
    const found = all.filter(({ textContent }) => textContent.includes(text));
    const control = found.find((one) => one.matches('button')) ?? found[0];
    if (!control) throw new Error(`Nothing to click says "${text}" in: ${this.text()}`);
    control.click();
    await this.settle();
  }

  async tick(row: string): Promise<void> {
    this.input(row, 'tr, label').click();
    await this.settle();
  }

  /** Types into the field with this label. */
  async type(label: string, text: string): Promise<void> {
    await this.fill(this.input(label, 'app-form-row'), text);
  }

  /** Types into a field, or the first that the selector finds, and leaves it. */
  async fill(one: string | Element | null | undefined, text: string): Promise<void> {
    const field = typeof one === 'string' ? document.querySelector(one) : one;
    if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement)) {
      const wanted = typeof one === 'string' ? one : 'to write into';
      throw new Error(`No field ${wanted} in: ${this.text()}`);
    }
    if (field.readOnly || field.disabled) throw new Error(`${field.id} is locked`);
    field.value = text;
    for (const event of ['input', 'change']) field.dispatchEvent(new Event(event));
    field.dispatchEvent(new FocusEvent('focusout', { bubbles: true }));
    await this.settle();
  }

  /** Presses Enter in a field. Unless that is caught, browsers press the form’s first button. */
  async enter(selector: string): Promise<void> {
    const field = this.element().querySelector<HTMLInputElement>(selector);
    const press = new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true });
    const isFree = field?.dispatchEvent(press);
    if (isFree) field?.form?.querySelector<HTMLElement>('button:not([type=button])')?.click();
    await this.settle();
  }

  /** Chooses an option of a field, by its text or value. */
  async choose(id: string, option: string): Promise<void> {
    const field = this.element().querySelector<HTMLElement>(`#${id}`);
    if (field instanceof HTMLSelectElement) {
      const wanted = [...field.options].find(({ text, value }) =>
        [text.trim(), value].includes(option),
      );
      if (!wanted) throw new Error(`No "${option}" in ${id}`);
      field.value = wanted.value;
      for (const event of ['input', 'change']) field.dispatchEvent(new Event(event));
    } else {
      field?.focus(); // as a press does in browsers; else a late change of the page may take the focus
      field?.click();
      await this.settle();
      this.input(option, `#${id}-choices label`).click();
    }
    await this.settle();
  }

  element(): HTMLElement {
    return this.fixture?.nativeElement as HTMLElement;
  }

  /** The field within the innermost element of this kind that shows the text. */
  private input(text: string, around: string): HTMLInputElement {
    const places = [...this.element().querySelectorAll<HTMLElement>(around)];
    const shown = places.filter((element) => element.textContent.includes(text));
    const place = shown.find((one) => !shown.some((other) => other !== one && one.contains(other)));
    const found = place?.querySelector('input');
    if (!found) throw new Error(`No field "${text}" in: ${this.text()}`);
    return found;
  }

  private reply(sent: HttpRequest<unknown>): Observable<HttpResponse<unknown>> {
    const { method, urlWithParams: url, headers } = sent;
    const icon = /assets\/((fill|outline)\/[^/]+\.svg)$/.exec(url)?.[1];
    if (icon) return of(new HttpResponse({ body: readFileSync(icons + icon, 'utf8') }));
    const language = /^\/assets\/i18n\/([^/]+)\.json$/.exec(url)?.[1];
    const [, coaching] = /^\.\/assets\/client\/quenby\/i18n\/([^/]+)\.json$/.exec(url) ?? [];
    const isMissing = this.missing.has(url) || (url.startsWith('/assets/') && !language);
    if (!this.online || isMissing) {
      return throwError(() => new HttpErrorResponse({ status: isMissing ? 404 : 0, url }));
    }
    if (language) return of(new HttpResponse({ body: joinTexts(language) }));
    if (coaching) return of(new HttpResponse({ body: coachingTexts(coaching) }));
    const request = { method, url, body: bodyOf(sent), headers: plain(headers) };
    this.requests.push(request);
    return request.body instanceof FormData
      ? from(uploadedFile(request.body)).pipe(
          switchMap((file) => this.answer({ ...request, file })),
        )
      : this.answer(request);
  }

  private answer(request: DemoRequest): Observable<HttpResponse<unknown>> {
    const { url } = request;
    if (!new URL(url).pathname.startsWith('/api/')) {
      const reply = outsideReply(this.world, request);
      const isForeign = reply.status === 307 || new URL(url).hostname === outsideHost;
      // Browsers keep replies of other sites from scripts.
      return this.respond(isForeign ? { status: 0, body: null } : reply, url);
    }
    const fault = takeFault(this.world, request);
    const act = () => answer(this.world, request, fault);
    if (!fault?.wait && !fault?.delay) return this.respond(act(), url);
    // A request that has been sent takes effect, even if nobody waits for the reply any more.
    const reply = pause(fault.wait).then(async () => {
      const done = act();
      await pause(fault.delay);
      return done;
    });
    return from(reply).pipe(switchMap((done) => this.respond(done, url)));
  }

  private respond(reply: DemoReply, url: string): Observable<HttpResponse<unknown>> {
    return reply.status && reply.status < 300
      ? of(new HttpResponse({ ...reply, body: structuredClone(reply.body) }))
      : throwError(() => new HttpErrorResponse({ ...reply, error: reply.body, url }));
  }
}

const pause = (milliseconds = 0) => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** The reply of another system that the demo stands in for. */
function outsideReply(world: World, { body, ...request }: DemoRequest): DemoReply {
  const sent = typeof body === 'string' ? body : JSON.stringify(body);
  const {
    status = 200,
    type,
    text = '',
  } = answerPage(world, { ...request, body: sent }) ?? {
    status: 404,
  };
  return { status, body: type?.includes('json') ? (JSON.parse(text) as unknown) : text };
}

/** The request's body as the server reads it. */
function bodyOf(sent: HttpRequest<unknown>): unknown {
  const serialized = sent.serializeBody() ?? '';
  const body = serialized instanceof URLSearchParams ? String(serialized) : serialized;
  const isJson = (sent.headers.get('content-type') ?? sent.detectContentTypeHeader())?.includes(
    'json',
  );
  return isJson && typeof body === 'string' ? (JSON.parse(body) as unknown) : body;
}

function plain(headers: HttpHeaders): Record<string, string> {
  const pairs = headers
    .keys()
    .map((name) => [name.toLowerCase(), headers.get(name) ?? ''] as const);
  return Object.fromEntries(pairs);
}
