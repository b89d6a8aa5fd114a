import { isRealPhone, phoneKey, simulatedPhone } from '#protocol/phone';
import { BrowserDevice } from './browser-device';
import type { Device } from './device';

/** The device that this page runs on, known before the first component exists. */
export function loadDevice(): Promise<Device> {
  return Promise.resolve(new BrowserDevice(isRealPhone(window) ? 'web' : simulatedPlatform()));
}

function simulatedPlatform(): Device['platform'] {
  const phone = simulatedPhone(location.search, localStorage.getItem(phoneKey));
  if (phone) localStorage.setItem(phoneKey, phone);
  else localStorage.removeItem(phoneKey);
  return phone ?? 'web';
}
