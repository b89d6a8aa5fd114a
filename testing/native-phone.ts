/*
 * Lets a page in a browser call plug-ins that run in Node. The page posts each call as JSON text
 * to an exposed function, hear runs the matching method, and the reply returns through
 * Capacitor.fromNative. Calls that add a listener are kept instead, and tell later sends events
 * under their callbackId. The plug-ins announced to the page come from the Android sources in
 * node_modules, while routes serve files from a temporary folder that lasts until close.
 */
import type { BrowserContext, Page, Route } from '@playwright/test';
import { globSync, readFileSync } from 'node:fs';
import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, resolve, sep } from 'node:path';
import { nativeFiles, type Plugin, type Refusal } from './native-files';

interface Call {
  readonly callbackId: string;
  readonly pluginId: string;
  readonly methodName: string;
  readonly options: Readonly<Record<string, unknown>>;
}

interface Method {
  readonly name: string;
  readonly rtype: string;
}

/**
 * This path, like the others for sources and package.json, is relative, so the process has to
 * start in the project's root.
 */
const shell = 'node_modules/@capacitor/android/capacitor/src/main';

/**
 * Finds annotated methods in Java ("public void") and Kotlin ("fun"). An annotation with
 * RETURN_CALLBACK before "public void watch(" gives the name "watch" and the rtype "callback"; one
 * without a return type gives "promise".
 */
function methodsIn(source: string): Method[] {
  const found = source.matchAll(
    /@PluginMethod(?:\((.*?)\))?\s*(?:@\w+\s*)?(?:override\s+)?(?:public void|fun)\s+(\w+)\(/g,
  );
  return [...found].map(([, options = '', name = '']) => {
    const [, type = 'promise'] = /RETURN_(\w+)/.exec(options) ?? [];
    return { name, rtype: type.toLowerCase() };
  });
}

/**
 * The phone's plug-ins and their methods, read from their own code, as its shell announces them to
 * the page.
 */
function pluginHeaders(): { name: string; methods: Method[] }[] {
  // Methods of the base class are inherited, so a plug-in's own source doesn't show them and they
  // are added to each.
  const common = methodsIn(readFileSync(`${shell}/java/com/getcapacitor/Plugin.java`, 'utf8'));
  const { dependencies } = JSON.parse(readFileSync('package.json', 'utf8')) as {
    dependencies: Record<string, string>;
  };
  return Object.keys(dependencies).flatMap((name) =>
    globSync(`node_modules/${name}/android/src/main/**/*.{java,kt}`).flatMap((path) => {
      const source = readFileSync(path, 'utf8');
      const [, plugin] = /@CapacitorPlugin\(\s*name = "(\w+)"/.exec(source) ?? [];
      // Sources without the annotation are helpers of a plug-in, and the empty list drops them.
      return plugin ? [{ name: plugin, methods: [...common, ...methodsIn(source)] }] : [];
    }),
  );
}

/**
 * The native side of a phone: the real shell's script runs in the page, and Node answers its calls
 * to the plug-ins. Files lie in a real folder; the other plug-ins answer only what the app needs to
 * start.
 */
export class NativePhone {
  private readonly listeners: Call[] = [];
  /** Files that the app has given to other apps. */
  readonly opened: { filePath?: string; contentType?: string }[] = [];
  private readonly plugins: Readonly<Record<string, Plugin>>;

  private constructor(
    private readonly folder: string,
    private readonly page: Page,
  ) {
    this.plugins = {
      ...nativeFiles(folder, (...event) => this.tell(...event)),
      App: { getInfo: () => ({ id: 'example.harbour.learning', version: '9.0.0' }) },
      Device: {
        getId: () => ({ identifier: 'stand-in' }),
        getInfo: () => ({ model: 'Stand-in', osVersion: '16' }),
      },
      FileOpener: { open: (file) => void this.opened.push(file) },
      Network: { getStatus: () => ({ connected: true, connectionType: 'wifi' }) },
    };
  }

  /** Puts the phone behind a page, which must not have opened its address yet. */
  static async behind(page: Page): Promise<NativePhone> {
    const phone = new NativePhone(await mkdtemp(join(tmpdir(), 'phone-')), page);
    await page.exposeFunction('native', (call: string) => phone.hear(JSON.parse(call) as Call));
    const script = readFileSync(`${shell}/assets/native-bridge.js`, 'utf8');
    const headers = pluginHeaders();
    const names = Object.fromEntries(headers.map(({ name }) => [name, {}]));
    // The order counts: the bridge is there before the shell's script runs, and the last settings
    // need the Capacitor object after it. Frames inside the page get none of this. An undefined
    // reply, as for listeners, isn't passed on.
    await page.addInitScript(`if (window === top) {
      window.WEBVIEW_SERVER_URL = location.origin;
      window.androidBridge = { postMessage: (call) =>
        window.native(call).then((reply) => reply && Capacitor.fromNative(reply)) };
      ${script}
      Capacitor.isLoggingEnabled = false;
      Capacitor.PluginHeaders = ${JSON.stringify(headers)};
      Capacitor.Plugins = ${JSON.stringify(names)};
      window.plugins = { sslCertificateChecker: { check: (secure) => secure('CONNECTION_SECURE') } };
    }`);
    await phone.serve(page.context());
    return phone;
  }

  close(): Promise<void> {
    return rm(this.folder, { recursive: true, force: true, maxRetries: 5 });
  }

  /**
   * Serves the phone's files to the page: downloaded packages at an origin of their own, others at
   * the app's.
   */
  private async serve(context: BrowserContext): Promise<void> {
    // Filesystem joins directory and path in the same way, so what the app writes under "DATA" and
    // this name is found here.
    const packages = join(this.folder, 'DATA', 'downloadedpackeged');
    await context.route('https://packages.localhost/**', async (route) => {
      const { pathname } = new URL(route.request().url());
      // The dot makes the path relative; with its leading slash, resolve would drop the packages
      // folder. Decoding comes first, so that encoded dots and slashes count in the comparison
      // below.
      const path = resolve(packages, `.${decodeURIComponent(pathname)}`);
      if (pathname === '/player.html') await route.fulfill({ path: 'public/player.html' });
      else await answer(route, path.startsWith(packages + sep) ? path : '');
    });
    await context.route('**/_capacitor_file_/**', async (route) => {
      const { pathname } = new URL(route.request().url());
      // What follows the marker is a full path: "/_capacitor_file_/tmp/phone-1/DATA/a.js" becomes
      // "/tmp/phone-1/DATA/a.js".
      const path = decodeURIComponent(pathname.replace('/_capacitor_file_', ''));
      await answer(route, path.startsWith(this.folder + sep) ? path : '');
    });
  }

  private async hear(call: Call): Promise<object | undefined> {
    const { callbackId, methodName, options, pluginId } = call;
    if (methodName === 'addListener') this.listeners.push(call);
    // This covers adding and removing alike. A listener hears nothing until its first event.
    if (methodName.endsWith('Listener')) return undefined;
    const reply = { callbackId, methodName, pluginId };
    try {
      const data = await this.plugins[pluginId]?.[methodName]?.(options as Record<string, string>);
      return { ...reply, data: data ?? {}, success: true };
    } catch (error) {
      // The failure travels as a reply, since the page needs the callbackId to match it to its
      // call. An ordinary error has no code or data, only its message.
      const { code, data, message } = error as Refusal;
      return { ...reply, error: { code, data, message }, success: false };
    }
  }

  /** Sends an event of a plug-in to the app. */
  async tell(plugin: string, event: string, data: object): Promise<void> {
    // Listeners are served one after the other, and the caller waits until the page has taken each
    // event.
    for (const { callbackId, options, pluginId } of this.listeners) {
      if (pluginId !== plugin || options['eventName'] !== event) continue;
      const reply = JSON.stringify({ callbackId, data, pluginId, save: true, success: true });
      await this.page.evaluate(`Capacitor.fromNative(${reply})`);
    }
  }
}

const types: Partial<Record<string, string>> = {
  css: 'text/css',
  html: 'text/html',
  js: 'text/javascript',
  svg: 'image/svg+xml',
};

async function answer(route: Route, path: string): Promise<void> {
  // An empty path skips the reading and a failed read gives undefined; both end as 404. An empty
  // file still counts as found, because its buffer is truthy.
  const body = path && (await readFile(path).catch(() => undefined));
  const contentType = types[path.split('.').at(-1) ?? ''] ?? 'application/octet-stream';
  await route.fulfill(body ? { body, contentType } : { status: 404 });
}
