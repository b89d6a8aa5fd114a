import type { Device } from './device';

/** The device that this page runs on; its code loads before the first component exists. */
export async function loadDevice(): Promise<Device> {
  const { BrowserDevice } = await import('./browser-device');
  return new BrowserDevice();
}
