import type { Device, DeviceWindow } from './device';

interface BrowserEvent {
  readonly url?: string;
}

interface InAppBrowser {
  addEventListener(name: string, heard: (event: BrowserEvent) => void): void;
  executeScript(script: { code: string }, done: (results?: unknown[]) => void): void;
  close(): void;
}

/** Plug-ins of an older kind, which the app's shell hangs on the window. */
declare global {
  interface Window {
    cordova?: {
      InAppBrowser?: { open(url: string, target: string, options: string): InAppBrowser };
    };
  }
}

/** A web page above the app, in which scripts can be run. The phone's own way back closes it. */
export function openWindow(
  url: string,
  on: Parameters<Device['openWindow']>[1],
  { options, target } = { options: 'location=no,zoom=no', target: '_blank' },
): DeviceWindow {
  const { href } = new URL(url, location.href);
  const opened = window.cordova?.InAppBrowser?.open(href, target, options);
  if (!opened) {
    queueMicrotask(() => {
      on('loaderror', href);
      on('exit', href);
    });
    return { run: () => Promise.resolve(undefined), close: () => undefined };
  }
  let address = href;
  let isLoaded = false;
  for (const name of ['loadstart', 'loadstop', 'loaderror', 'exit'] as const) {
    opened.addEventListener(name, (event) => {
      address = event.url ?? address;
      isLoaded = name === 'loadstop';
      on(name, address);
    });
  }
  return {
    run: (code) =>
      isLoaded
        ? new Promise((resolve) =>
            opened.executeScript({ code }, (results) => resolve(results?.[0])),
          )
        : Promise.resolve(undefined),
    close: () => opened.close(),
  };
}
