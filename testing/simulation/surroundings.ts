/*
 * What the simulated pages find in place of Angular, of the app's other services, and of what only a
 * real window can do. `here` is a global of each page.
 */
import { defer } from 'rxjs';
import type { LaunchData } from '#protocol/course-run/launch-data';

declare const here: {
  readonly launch: LaunchData;
  /** Who has signed in by now. */
  learner(): { readonly domainID: string; readonly userCode: string } | undefined;
  request(path: string, signer: string | undefined, body: object): Promise<unknown>;
};

// A page that a course runs in
export const whenLaunched = (work: () => void): void => work();
export const stopWaiting = (): void => undefined;
export const launchQuery = (): string => '';
export const refuse = (): void => undefined;
export const say = (text: string): string => text;
export const readLaunchData = (): LaunchData => here.launch;
export const courseFrame = (): object => ({ address: '' });
export const signature = ({ userCode }: { readonly userCode: string }): string => userCode;

// The app: whoever injects a service gets what stands here
export const Service = () => (): void => undefined;
export const inject = <T>(service: T): T => service;
export const DestroyRef = { onDestroy: (): void => undefined };
export const AppSessionObject = {
  isSignedIn: () => Boolean(here.learner()),
  text: (key: number) => here.learner()?.[key === 2 ? 'userCode' : 'domainID'],
};
const send = (path: string) => (body: object) =>
  defer(() => here.request(path, here.learner()?.userCode, body));
export const ElearnSharedDataService = {
  sendUserKeyValues: send('UserKeyValues'),
  sendErrorLogAsEmail: send('sendException'),
};
export const GlobalErrorHandler = { logError: (): void => undefined };
export const KeptAttempts = { endOverdue: () => Promise.resolve(undefined) };
export const LastWords = { heard: Promise.resolve() };
export const AssessmentSharedDataService = {};
export const CommonService = { getVersion: () => '', isMobile: () => false };
export const StepNews = {};
export const newsOf = undefined;
export const progressReport = (): object => ({});
