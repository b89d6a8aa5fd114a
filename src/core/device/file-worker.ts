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
  // The client's own worker holds the same script; without one this registers it alone.
  if (!(await serviceWorker.getRegistration())) {
    await serviceWorker.register('/device-files.js', { updateViaCache: 'none' });
  }
  const { active } = await serviceWorker.ready;
  if (serviceWorker.controller) return;
  const isAnswered = new Promise((resolve) =>
    serviceWorker.addEventListener('controllerchange', resolve, { once: true }),
  );
  active?.postMessage('claim'); // after a hard reload the page has none
  await isAnswered;
}
