import { signal } from '@angular/core';
import { environment } from '#protocol/environment';
import '#protocol/page-scripts';
import type { ScormApi } from '#protocol/course-run/scorm';
import { openWindow } from './browser-window';
import { Device, type DeviceAnalytics, DeviceError, type DeviceFiles } from './device';
import { relay } from './relay';

/** What a simulated phone answers, to be changed at will, and what was asked of it. */
interface SimulatedPhone {
  biometry: 'finger' | 'face' | null;
  /** Whether the user passes the check of finger or face. */
  accepts: boolean;
  certificate: string;
  rooted: boolean;
  orientation: 'landscape' | 'portrait' | null;
  readonly opened: string[];
  readonly shared: object[];
  /** Calls of analytics and crash reporting, with their values. */
  readonly tracked: unknown[][];
}

declare global {
  interface Window {
    simulatedPhone?: SimulatedPhone;
  }
}

/** What a browser can do of a phone's work. With a phone's platform it simulates that phone. */
export class BrowserDevice extends Device {
  readonly isOnline = signal(navigator.onLine);
  readonly files: DeviceFiles = relay<DeviceFiles>(async (name, values) => {
    const files: DeviceFiles = await import('./browser-files');
    return (files[name] as (...values: never[]) => Promise<unknown>)(...values);
  });
  readonly analytics = relay<DeviceAnalytics>((name, values) => this.track(name, ...values));
  readonly openWindow = openWindow;
  readonly takesScreenshots: boolean = false;
  /** Also at hand in the console, as `simulatedPhone`. */
  readonly answers: SimulatedPhone;

  constructor(readonly platform: Device['platform'] = 'web') {
    super();
    this.answers = {
      biometry: this.isPhone ? 'finger' : null,
      accepts: true,
      certificate: 'CONNECTION_SECURE',
      rooted: false,
      orientation: null,
      opened: [],
      shared: [],
      tracked: [],
    };
    if (this.isPhone) {
      window.simulatedPhone = this.answers;
      void import('./package-frame'); // packages run without a network too
      void import('../phone-tenant'); // the sign-out without a network needs it
    }
    for (const event of ['online', 'offline']) {
      addEventListener(event, () => this.isOnline.set(navigator.onLine));
    }
    document.addEventListener('backbutton', () => this.goBack());
  }

  async keepPages(): Promise<void> {
    const { keepAppCode } = await import('./file-worker');
    await keepAppCode();
  }

  info() {
    const { version } = environment;
    return Promise.resolve({ model: '', osVersion: '', id: '', version, packageName: 'v9' });
  }

  startCrashReporting(): Promise<void> {
    return this.track('startCrashReporting');
  }

  lockOrientation(to: SimulatedPhone['orientation']): Promise<void> {
    this.answers.orientation = to;
    return Promise.resolve();
  }

  showPackage(host: HTMLElement, startFile: string, api: ScormApi) {
    const frame = import('./package-frame').then((code) => code.showPackage(host, startFile, api));
    return { end: async () => (await frame).end() };
  }

  /** Web pages open in a window, calls and mails in their programs; other apps are only noted. */
  openOutside(url: string): Promise<void> {
    const { href, protocol } = new URL(url, location.href);
    this.answers.opened.push(href);
    const isPage = /^https?:$/.test(protocol);
    if (isPage && !openTab(href)) return refuse('unavailable', blocked);
    if (/^(tel|sms|mailto):$/.test(protocol)) window.open(href, '_self');
    else if (!isPage && !this.isPhone) return refuse('unavailable', 'No browser opens this');
    return Promise.resolve();
  }

  async openFile(path: string): Promise<void> {
    this.answers.opened.push(path);
    const tab = openTab(''); // within the click, before the address is known
    if (!tab) throw new DeviceError('unavailable', blocked);
    try {
      if (!(await this.files.exists(path))) throw new DeviceError('missing', `No file "${path}"`);
      tab.location.replace(await this.files.address(path));
    } catch (error) {
      tab.close();
      throw error;
    }
  }

  share(content: object): Promise<void> {
    this.answers.shared.push(content);
    return Promise.resolve();
  }

  screenshot(): Promise<string> {
    return refuse('unavailable', 'A browser takes no screenshots');
  }

  biometry() {
    return Promise.resolve(this.answers.biometry);
  }

  verifyUser(): Promise<void> {
    if (!this.answers.biometry) return refuse('refused', 'Nobody can be verified here');
    return this.answers.accepts
      ? Promise.resolve()
      : refuse('cancelled', 'The user stays unverified');
  }

  position() {
    return new Promise<{ latitude: number; longitude: number }>((resolve, reject) => {
      navigator.geolocation.getCurrentPosition(
        ({ coords }) => resolve(coords),
        ({ code, message, PERMISSION_DENIED }) =>
          reject(new DeviceError(code === PERMISSION_DENIED ? 'refused' : 'unavailable', message)),
        { enableHighAccuracy: true, timeout: 10_000 },
      );
    });
  }

  checkCertificate() {
    return Promise.resolve(this.answers.certificate);
  }

  isRooted() {
    return Promise.resolve(this.answers.rooted);
  }

  /** Loads the push service's script for browsers. */
  async startPush(appId: string): Promise<string | null> {
    const push = await window.loadPushSdk?.();
    return (await push?.start(appId)) ?? null;
  }

  hideSplash = () => Promise.resolve();
  /** A page can't close itself. */
  exit = () => Promise.resolve();

  private track(...call: unknown[]): Promise<void> {
    this.answers.tracked.push(call);
    return Promise.resolve();
  }
}

const blocked = 'The browser has blocked a window';

/** A window that has no way back to this page. */
function openTab(url: string): Window | null {
  const tab = window.open(url, '_blank');
  if (tab) tab.opener = null;
  return tab;
}

function refuse(code: DeviceError['code'], message: string): Promise<never> {
  return Promise.reject(new DeviceError(code, message));
}
