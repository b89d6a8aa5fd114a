/*
 * What the simulated phone app finds in place of Angular, of the services behind its pages, and of
 * the phone itself. `here` is a global of each page.
 */
import { defer } from 'rxjs';
import { Device } from '#core/device/device';
import { phoneFiles } from '#core/device/phone-files';

interface Person {
  readonly id: number;
  readonly userCode: string;
}

declare const here: {
  /** The signed-in user. */
  learner(): Person | undefined;
  isOnline(): boolean;
  request(path: string, signer: string | undefined, body: unknown): Promise<unknown>;
  readonly plugins: Readonly<Record<string, object>>;
  openWindow: Device['openWindow'];
};

// Capacitor
export function registerPlugin(name: string) {
  return here.plugins[name];
}
export const Capacitor = { getPlatform: () => 'android', convertFileSrc: (uri: string) => uri };

// Angular
const services = new Map<unknown, unknown>();
type Token<T> = new () => T;
/**
 * Makes one instance of a class when it is first asked for, and keeps it; a token that is an
 * object is its own service. The instance is stored only after its constructor is done, so two
 * classes can't inject each other while they are built.
 */
export function inject<T>(token: Token<T>): T {
  if (!services.has(token)) services.set(token, typeof token === 'function' ? new token() : token);
  return services.get(token) as T;
}
export const Service = () => (): void => undefined;
/**
 * Calling the signal reads the value that `set` changes; nobody is told of the change.
 */
export function signal<T>(value: T) {
  const set = (next: T) => (value = next);
  const read = () => value;
  return Object.assign(read, {
    set,
    update: (change: (value: T) => T) => set(change(value)),
    asReadonly: () => read,
  });
}
export const effect = (): void => undefined;
export const untracked = (work: () => unknown): unknown => work();
/**
 * Works out its value anew at each call, so it is current without knowing which signals it read.
 */
export const computed = <T>(read: () => T) => read;
export const DestroyRef = { onDestroy: (): void => undefined };

// The phone
services.set(Device, {
  platform: 'android',
  isPhone: true,
  // Asks `here` at each call, since the network may come and go during a story.
  isOnline: () => here.isOnline(),
  files: phoneFiles,
  keepPages: () => Promise.resolve(),
  clearCache: () => Promise.resolve(),
  lockOrientation: () => Promise.resolve(),
  openWindow: (...options: Parameters<Device['openWindow']>) => here.openWindow(...options),
});

// The session, and the way to the server
export const AppSessionObject = {
  isSignedIn: () => Boolean(here.learner()),
  // When nobody is signed in, the defaults make the user's texts empty rather than "undefined". A
  // key that isn't listed gives an empty text too.
  text(key: number) {
    const { id = '', userCode = '' } = here.learner() ?? {};
    const texts: Partial<Record<number, string>> = {
      1: String(id),
      2: userCode,
      4: userCode,
      35: '5',
      47: 'https://tenant.example',
      48: 'https://',
    };
    return texts[key] ?? '';
  },
};
/**
 * `defer` sends only on subscription, again for each one, and reads only then who is signed in.
 */
const send = (path: string, body?: unknown) =>
  defer(() => here.request(path, here.learner()?.userCode, body));
export const ApiService = { get: send, post: send };
export const pageAddress = (): string => '/b2b/elearn';
export const injectSay = () => (text: string) => text;
export const pageLanguage = (): string => 'en';

/** Stands in for services that only show or log something: every call does nothing. */
const silent: object = new Proxy(
  {},
  { get: (_, name) => (name === 'then' ? undefined : () => undefined) },
);
/**
 * `then` is left undefined in `silent`, as `await` would otherwise take the object for a promise,
 * and one that never settles.
 */
export {
  silent as AlertService,
  silent as AssessmentSharedDataService,
  silent as CommonService,
  silent as EncryptedStorage,
  silent as EventLog,
  silent as FileManagerService,
  silent as GlobalErrorHandler,
  silent as Helpers,
  silent as KeptAttempts,
  silent as LoggingService,
  silent as ModalService,
  silent as MultiTenancy,
  silent as PageRun,
  silent as StepNews,
  silent as UserSession,
};
export const WayHere = { unassigned: undefined, showOwn: (): void => undefined };
export const newsOf = undefined;
