import { workerScript } from '../worker-script';
import { DeviceError } from './device';
import { filePath } from './file-path';

/** The page's own address for a device file, which the service worker answers. */
export function fileAddress(path: string): string {
  return `${location.origin}/device-files/${filePath(path).map(encodeURIComponent).join('/')}`;
}

/** Resolves as soon as the service worker answers this page and its frames. */
export async function fileWorker(): Promise<void> {
  if (!('serviceWorker' in navigator)) {
    throw new DeviceError('unavailable', 'This page can have no service worker: it needs https');
  }
  const { serviceWorker } = navigator;
  if (!(await serviceWorker.getRegistration())) {
    await serviceWorker.register(workerScript, { updateViaCache: 'none' });
  }
  const { active } = await serviceWorker.ready;
  if (serviceWorker.controller) return;
  const isAnswered = new Promise((resolve) =>
    serviceWorker.addEventListener('controllerchange', resolve, { once: true }),
  );
  active?.postMessage('claim'); // after a hard reload the page has none
  await isAnswered;
}

let keeping: Promise<void> | undefined;

/**
 * Loads all of the app's code once, so that the service worker keeps it and pages open without a
 * network. Real phones have it installed.
 */
export function keepAppCode(): Promise<void> {
  keeping ??= askForCode().catch(() => {
    keeping = undefined; // the next download tries again
  });
  return keeping;
}

async function askForCode(): Promise<void> {
  await fileWorker();
  const list = await fetch('/ngsw.json');
  if (!list.ok) return; // a client under development has no such list
  const { assetGroups } = (await list.json()) as { assetGroups: { urls: string[] }[] };
  const signal = AbortSignal.timeout(60_000); // a download doesn't wait for it forever
  const files = assetGroups.flatMap(({ urls }) => urls);
  await Promise.all(files.map((file) => fetch(file, { signal })));
}
