import { isRealPhone, phoneKey, simulatedPhone } from '#protocol/phone';
import { BrowserDevice } from './browser-device';
import type { Device } from './device';

/** The device that this page runs on, known before the first component exists. */
export async function loadDevice(): Promise<Device> {
  if (!isRealPhone(window)) return new BrowserDevice(simulatedPlatform());
  const { startPhone } = await import('./phone-device');
  return startPhone();
}

function simulatedPlatform(): Device['platform'] {
  const phone = simulatedPhone(location.search, localStorage.getItem(phoneKey));
  if (phone) localStorage.setItem(phoneKey, phone);
  else localStorage.removeItem(phoneKey);
  return phone ?? 'web';
}
