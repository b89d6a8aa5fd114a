/*
 * Stands in for a phone in tests: file operations act on a map in memory, and web windows run
 * scripts against a document that the test prepares. Calls on `files` pass through the relay to
 * the method of the same name on `disk`, whose result or error reaches the caller as a promise.
 * Tests can fill or inspect `disk` directly, without waiting.
 */
import { BrowserDevice } from '#core/device/browser-device';
import { type Device, DeviceError, type DeviceFiles, type DeviceWindow } from '#core/device/device';
import { filePath, folderPath } from '#core/device/file-path';
import { relay } from '#core/device/relay';

/** A simulated phone that keeps its files in memory, for tests without a browser. */
export class TestPhone extends BrowserDevice {
  readonly disk = new Disk();
  override readonly files = relay<DeviceFiles>((name, values) => {
    const disk: Record<keyof DeviceFiles, (...values: never[]) => unknown> = this.disk;
    // Calling inside `then` turns what the disk throws into a rejection, so callers never see a
    // synchronous error.
    return Promise.resolve().then(() => disk[name](...values));
  });

  constructor(platform: 'android' | 'ios' = 'android') {
    super(platform);
  }

  override keepPages(): Promise<void> {
    return Promise.resolve();
  }
}

/** A phone whose window for web pages shows the page that the test names. */
export class PhoneWithWindow extends TestPhone {
  readonly opened: string[] = [];
  isClosed = false;
  /** What that page has in local storage. */
  readonly stored = new Map<string, string>();
  readonly page = document.implementation.createHTMLDocument();
  show: Parameters<Device['openWindow']>[1] = () => undefined;

  override readonly openWindow: Device['openWindow'] = (url, on): DeviceWindow => {
    this.opened.push(url);
    this.show = on;
    const storage = {
      getItem: (key: string) => this.stored.get(key) ?? null,
      setItem: (key: string, value: string) => this.stored.set(key, value),
    };
    // The script must be an expression, since it is put after `return`. Its `document` and
    // `localStorage` are the parameters, which hide the globals of the test's own page.
    const run = (script: string) =>
      Promise.resolve().then(() => {
        // eslint-disable-next-line @typescript-eslint/no-implied-eval -- the client's own code
        const ask = new Function('document', 'localStorage', `return ${script}`) as (
          ...seen: readonly unknown[]
        ) => unknown;
        return ask(this.page, storage);
      });
    return { run, close: () => (this.isClosed = true) };
  };
}

type AtOnce<Operations extends Record<keyof Operations, (...values: never[]) => unknown>> = {
  [Name in keyof Operations]: (
    ...values: Parameters<Operations[Name]>
  ) => Awaited<ReturnType<Operations[Name]>>;
};

class Disk implements AtOnce<DeviceFiles> {
  /** Texts of files by path; null for a folder. */
  readonly entries = new Map<string, string | null>();
  /** The contents that can be downloaded, by address. */
  readonly web = new Map<string, string>();
  isFull = false;

  exists(path: string): boolean {
    return this.entries.has(filePath(path).join('/'));
  }
  list(folder: string) {
    // Fails both for a file, whose entry is a string, and for a path without an entry.
    if (this.entries.get(folderPath(folder).join('/')) !== null) fail('missing', folder);
    const start = `${folder}/`;
    return [...this.entries]
      .filter(([path]) => path.startsWith(start) && !path.includes('/', start.length))
      .map(([path, text]) => ({
        name: path.slice(start.length),
        isFolder: text === null,
        size: text?.length ?? 0,
      }));
  }
  read(path: string): string {
    // A folder's null falls through to the failure as well, while an empty file is still read as
    // "".
    return this.entries.get(filePath(path).join('/')) ?? fail('missing', path);
  }
  write(path: string, text: string): void {
    // Checked before folders are made, so a full disk stays unchanged.
    if (this.isFull) fail('full', path);
    this.createFolder(filePath(path).slice(0, -1).join('/'));
    this.entries.set(path, text);
  }
  createFolder(path: string): void {
    const names = folderPath(path);
    // Enters each parent too: "a/b" gives "a", then "a/b".
    names.forEach((_, at) => this.entries.set(names.slice(0, at + 1).join('/'), null));
  }
  move(from: string, to: string): void {
    // Deleting comes last, so a failed read or write leaves the source in place.
    this.write(to, this.read(from));
    this.entries.delete(from);
  }
  remove(path: string): void {
    filePath(path);
    for (const each of this.entries.keys()) {
      // The slash spares neighbours: removing "a/b" keeps "a/bc".
      if (each === path || each.startsWith(`${path}/`)) this.entries.delete(each);
    }
  }
  download(url: string, path: string): void {
    this.write(path, this.web.get(url) ?? fail('missing', url));
  }
  unzip(path: string): never {
    return fail('unavailable', path);
  }
  address(path: string): string {
    return `/device-files/${filePath(path).join('/')}`;
  }
}

function fail(code: DeviceError['code'], path: string): never {
  throw new DeviceError(code, path);
}
