import type { Signal } from '@angular/core';
import type { ScormApi } from '#protocol/course-run/scorm';

/** A failure of the device. Callers decide on `code`; the message is for the log. */
export class DeviceError extends Error {
  constructor(
    readonly code:
      'missing' | 'refused' | 'cancelled' | 'network' | 'full' | 'damaged' | 'unavailable',
    message: string,
    options?: ErrorOptions,
  ) {
    super(message, options);
  }
}

export interface DownloadProgress {
  readonly lengthComputable: boolean;
  readonly loaded: number;
  readonly total: number;
}

/** Files of the app. A path begins with `data/` (tables, packages), `external/` or `cache/`. */
export interface DeviceFiles {
  exists(path: string): Promise<boolean>;
  /** What lies in a folder; fails with 'missing'. */
  list(folder: string): Promise<{ name: string; isFolder: boolean; size: number }[]>;
  /** The text in a file; fails with 'missing'. */
  read(path: string): Promise<string>;
  /** Writes a file anew and makes the folders around it; fails with 'full'. */
  write(path: string, text: string): Promise<void>;
  /** Makes a folder; an existing one stays as it is. */
  createFolder(path: string): Promise<void>;
  /** Moves a file, which replaces one with the new path. */
  move(from: string, to: string): Promise<void>;
  /** Removes a file or a whole folder, if it is there. */
  remove(path: string): Promise<void>;
  /**
   * Downloads a file, which exists only once it is whole. Fails with 'missing', 'network' or
   * 'full'.
   */
  download(
    url: string,
    path: string,
    progress?: (progress: DownloadProgress) => void,
  ): Promise<void>;
  /** Unpacks an archive. Fails with 'damaged'; entries already written stay. */
  unzip(path: string, folder: string): Promise<void>;
  /** A file's address for pictures, players and fetch, not for pages. */
  address(path: string): Promise<string>;
}

export interface DeviceAnalytics {
  debugMode(): Promise<void>;
  startTrackerWithId(id: string): Promise<void>;
  trackView(name: string): Promise<void>;
  setUserId(id: string): Promise<void>;
  enableUncaughtExceptionReporting(on: boolean): Promise<void>;
  trackEvent(category: string, action: string, label: string): Promise<void>;
  trackTiming(
    category: string,
    milliseconds: number,
    variable: string,
    label: string,
  ): Promise<void>;
}

export interface PackageFrame {
  /** Removes the frame; resolves when the last values have arrived. */
  end(): Promise<void>;
}

export interface DeviceWindow {
  /** Runs a script in the window's page. Resolves with undefined while nothing is loaded. */
  run(script: string): Promise<unknown>;
  close(): void;
}

/** What a push notification says. */
export interface PushNotification {
  readonly title?: string;
  readonly body?: string;
}

export interface DeviceInfo {
  readonly model: string;
  readonly osVersion: string;
  readonly id: string;
  readonly version: string;
  readonly packageName: string;
}

/** All that the phone does for the app. In browsers it answers as far as a browser can. */
export abstract class Device {
  private backHandlers: { readonly priority: number; readonly handler: () => void }[] = [];

  abstract readonly platform: 'web' | 'android' | 'ios';
  /** Whether this is a phone, be it a simulated one. */
  get isPhone(): boolean {
    return this.platform !== 'web';
  }
  abstract readonly isOnline: Signal<boolean>;
  abstract readonly files: DeviceFiles;
  /** Makes all pages open without a network, also those that have never shown. Never fails. */
  abstract keepPages(): Promise<void>;
  abstract readonly analytics: DeviceAnalytics;
  /** What is known of the device; "" for all else. */
  abstract info(): Promise<DeviceInfo>;
  abstract startCrashReporting(): Promise<void>;
  /** Locks the screen's orientation; null unlocks it. */
  abstract lockOrientation(to: 'landscape' | 'portrait' | null): Promise<void>;
  /**
   * Handles the phone's back button. Only the handler of the highest priority runs, the newest
   * among equals. The returned function removes it.
   */
  onBack(priority: number, handler: () => void): () => void {
    const added = { priority, handler };
    this.backHandlers = [added, ...this.backHandlers].sort((a, b) => b.priority - a.priority);
    return () => (this.backHandlers = this.backHandlers.filter((kept) => kept !== added));
  }
  /** The phone's back button was pressed. */
  protected goBack(): void {
    this.backHandlers[0]?.handler();
  }
  abstract showPackage(host: HTMLElement, startFile: string, api: ScormApi): PackageFrame;
  /**
   * Opens a web page in a window. A phone's own one has a name, and options for its look and
   * behaviour.
   */
  abstract openWindow(
    url: string,
    on: (event: 'loadstart' | 'loadstop' | 'loaderror' | 'exit', url: string) => void,
    own?: { readonly target: string; readonly options: string },
  ): DeviceWindow;
  /**
   * Opens an address in the system's browser, "tel:", a store, or another app by its scheme or as
   * "package:" and its id; fails with 'unavailable'.
   */
  abstract openOutside(url: string): Promise<void>;
  abstract openFile(path: string, type?: string): Promise<void>;
  abstract share(content: { title?: string; text?: string; files?: string[] }): Promise<void>;
  abstract readonly takesScreenshots: boolean;
  /** A picture of the screen, as a `data:` address. */
  abstract screenshot(): Promise<string>;
  abstract biometry(): Promise<'finger' | 'face' | null>;
  /** Asks for the user's finger or face; fails with 'cancelled' or 'refused'. */
  abstract verifyUser(reason: string): Promise<void>;
  /** Where the device is, as precisely as it can tell; fails after ten seconds. */
  abstract position(): Promise<{ latitude: number; longitude: number }>;
  /** "CONNECTION_SECURE" if the server's certificate has this fingerprint, else another answer. */
  abstract checkCertificate(url: string, fingerprint: string): Promise<string>;
  abstract isRooted(): Promise<boolean>;
  /**
   * Starts push notifications, and resolves with the push user's id. What arrives while the app is
   * in front is only told, never shown by the phone.
   */
  abstract startPush(
    appId: string,
    on: (event: 'received' | 'opened', notification: PushNotification) => void,
  ): Promise<string | null>;
  /** Empties Cache Storage, except what the service worker keeps. */
  async clearCache(): Promise<void> {
    if (!('caches' in window)) return;
    const names = (await caches.keys()).filter((name) => !name.startsWith('ngsw:'));
    await Promise.all(names.map((name) => caches.delete(name)));
  }
  abstract hideSplash(): Promise<void>;
  abstract exit(): Promise<void>;
}
