import { environment } from '#protocol/environment';
import type { WebPush } from '#protocol/page-scripts';

declare global {
  interface Window {
    /** Set by the push service's script. */
    webPush?: WebPush;
  }
}

const scripts = new Map<string, Promise<void>>();

/** Adds an outside script to the page, once; a failed one may be tried again. */
function load(address: string): Promise<void> {
  const known = scripts.get(address);
  if (known) return known;
  const loaded = new Promise<void>((resolve, reject) => {
    const script = document.createElement('script');
    script.src = address;
    script.onload = () => resolve();
    script.onerror = () => {
      script.remove();
      scripts.delete(address);
      reject(new Error(`${address} didn't load`));
    };
    document.head.append(script);
  });
  scripts.set(address, loaded);
  return loaded;
}

export async function loadPushSdk(): Promise<WebPush> {
  await load(environment.pushScriptUrl);
  if (!window.webPush) throw new Error('The push script offers nothing');
  return window.webPush;
}

/** Loads the analytics library, which takes the name of its global function from the window. */
export function loadGAScript(): Promise<void> {
  window.GoogleAnalyticsObject = 'ganalytics';
  return load(environment.analyticsScriptUrl);
}

/**
 * Loads the tag manager. Its data layer is there at once, so that events can be noted before the
 * script has arrived.
 */
export function loadGTMScript(container: string): Promise<void> {
  // The event that starts the tags.
  window.dataLayer ??= [{ event: 'gtm.js', 'gtm.start': Date.now() }];
  return load(`${environment.tagManagerScriptUrl}?id=${encodeURIComponent(container)}`);
}
