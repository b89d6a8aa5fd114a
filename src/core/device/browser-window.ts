import type { Device, DeviceWindow } from './device';

type RunsScripts = Window & { eval(script: string): unknown };

/**
 * A window that tells of its pages as a phone's in-app browser does. Pages of other origins stay
 * closed to it: it tells when the first is there, and runs no script in them.
 */
export function openWindow(url: string, on: Parameters<Device['openWindow']>[1]): DeviceWindow {
  const opened = window.open(url, '_blank');
  const isOurs = new URL(url, location.href).origin === location.origin;
  let page: Document | null | undefined;
  let isLoaded = false;

  /** Tells of a page that can't be seen: it has led to another site, or couldn't be loaded. */
  const tellUnseen = async () => {
    const isThere = await fetch(url, { redirect: 'manual' }).then(
      () => true,
      () => false,
    );
    isLoaded = !isThere;
    on(isThere ? 'loadstart' : 'loaderror', url);
  };

  const look = () => {
    if (!opened || opened.closed) {
      clearInterval(watch);
      if (!opened) on('loaderror', url); // the browser has blocked it
      on('exit', url);
      return;
    }
    const present = pageOf(opened);
    const address = present?.URL ?? url;
    if (address === 'about:blank') return;
    if (present !== page) {
      const isUnseen = isOurs && !present && page === undefined;
      page = present;
      isLoaded = isUnseen;
      if (isUnseen) void tellUnseen();
      else on('loadstart', address);
    }
    if (!isLoaded && (!present || present.readyState === 'complete')) {
      isLoaded = true;
      on('loadstop', address);
    }
  };
  const watch = setInterval(look, 100);

  return {
    run: (script) =>
      Promise.resolve().then(() => {
        const isOpen = isLoaded && opened && pageOf(opened);
        return isOpen ? (opened as RunsScripts).eval(script) : undefined;
      }),
    close: () => opened?.close(),
  };
}

/** The window's page; null if it belongs to another site. */
function pageOf(opened: Window): Document | null {
  try {
    return opened.document;
  } catch {
    return null;
  }
}
