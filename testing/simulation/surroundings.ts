/*
 * What the simulated pages find in place of Angular, of the app's other services, and of what only a
 * real window can do. `here` is a global of each page.
 */
import { defer, type Observable } from 'rxjs';
import type { LaunchData } from '#protocol/course-run/launch-data';

declare const here: {
  readonly launch: LaunchData;
  /** The signed-in user. */
  learner(): { readonly domainID: string; readonly userCode: string } | undefined;
  request(path: string, body: object, isLast?: boolean): Promise<unknown>;
};

// A page that a course runs in
export const whenLaunched = (work: () => void): void => work();
export const sayWaiting = (): void => undefined;
export const stopWaiting = (): void => undefined;
export const launchQuery = (): string => '';
export const refuse = (): void => undefined;
export const say = (text: string): string => text;
export const readLaunchData = (): LaunchData => here.launch;
export const courseFrame = (): object => ({ address: '' });
export const signature = ({ userCode }: { readonly userCode: string }): string => userCode;

// Angular
export const Service = () => (): void => undefined;
export const signal = (first: unknown): object => {
  let value = first;
  const set = (next: unknown) => (value = next);
  const update = (change: (value: unknown) => unknown) => set(change(value));
  return Object.assign(() => value, { set, update });
};
export const effect = (): void => undefined;
export const untracked = (work: () => unknown): unknown => work();
export const computed = (work: () => unknown): (() => unknown) => work;
export const linkedSignal = (): object => signal(undefined);
const made = new Map<object, object>();
/** Gives the client's own services, one for each page, and stand-ins for all others. */
export function inject(service: object): object {
  if (service === DestroyRef) return view;
  if (typeof service !== 'function') return service;
  const one = made.get(service) ?? new (service as new () => object)();
  made.set(service, one);
  return one;
}
export const DestroyRef = {};

/** The life of one page of the app, which ends when the learner turns to another. */
class View {
  destroyed = false;
  private readonly ends: (() => void)[] = [];

  onDestroy(end: () => void): () => void {
    this.ends.push(end);
    return () => undefined;
  }

  destroy(): void {
    this.destroyed = true;
    for (const end of this.ends) end();
  }
}
let view = new View(); // the app itself never ends
export const whenBack = (): void => undefined;
export const hopelessIn = (): void => undefined;
export const openView = (): View => (view = new View());

// The app
export const AppSessionObject = {
  absence: () => 'DEVICE_SIGNED_OUT',
  isSignedIn: () => Boolean(here.learner()),
  text: (key: number) => here.learner()?.[key === 2 ? 'userCode' : 'domainID'],
  tickedValues: () => [],
};
export const readVisitor = () => ({ ...here.learner(), id: 12, fullName: '' });
const send =
  (path: string) =>
  (body: object, isLast?: boolean): Observable<unknown> =>
    defer(() => here.request(path, body, isLast));
export const ElearnSharedDataService = {
  getCommunicationId: send('InitializeUser'),
  LMSSetPendingValue: send('Parameter'),
  sendUserKeyValues: send('UserKeyValues'),
  sendErrorLogAsEmail: send('sendException'),
};
export const AssessmentSharedDataService = {
  getOwnAssessment: () => send('details')({}),
  getOwnAssessments: () => send('details')({}),
  getAssessmentQuestionList: () => send('assessment')({}),
  setAssessmentAttemptCount: () => send('attempts')({}),
  setAssessmentStatus: send('result'),
};
const nothing = (): void => undefined;
/** Stands in for services that only show or log something: every call does nothing. */
const silent = new Proxy({}, { get: () => nothing });
export const AlertService = silent;
export const CommonService = { getVersion: () => '', isMobile: () => false, isOnLine: () => true };
export const ConfirmDialogService = { confirm: () => Promise.resolve(true), questions: () => [] };
export const CourseWindowError = Error;
export const EncryptedStorage = {
  set: (key: string, value: string) => localStorage.setItem(key, value),
  read: (key: string) => localStorage.getItem(key),
  remove: (key: string) => localStorage.removeItem(key),
  encrypt: (text: string) => text,
  decrypt: (text: string) => text,
};
export const Device = silent;
export const EventLog = silent;
export const GlobalErrorHandler = silent;
export const Leaving = { askWith: () => nothing };
export const LearningPathService = {
  updateStatus: (_: number, pathID: number) => send('path')({ pathID }),
};
export const readSteps = nothing;
export const coversSteps = (): boolean => false;
export const shareOf = () => 0;
export { firstValueFrom as ask } from 'rxjs';
export const load = () => ({ status: () => 'loading' });
export const ModalService = silent;
export const progressReport = (): object => ({});
