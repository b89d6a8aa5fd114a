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

/** Brings `ganalytics`; the library reads which name to take. */
export function loadGAScript(): Promise<void> {
  window.GoogleAnalyticsObject = 'ganalytics';
  return load(environment.analyticsScriptUrl);
}

/** Brings the data layer at once; the container reads what it holds by then. */
export function loadGTMScript(container: string): Promise<void> {
  window.dataLayer ??= [{ event: 'gtm.js', 'gtm.start': Date.now() }]; // what waits for the start
  return load(`${environment.tagManagerScriptUrl}?id=${encodeURIComponent(container)}`);
}
