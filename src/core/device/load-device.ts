import { environment } from '#protocol/environment';
import { BrowserDevice } from './browser-device';
import type { Device } from './device';

declare global {
  interface Window {
    /** The shell around the page on a real phone; its script may also stand in a browser. */
    Capacitor?: { readonly isNativePlatform?: () => boolean };
  }
}

const key = 'simulatedPhone';

/** The device that this page runs on, known before the first component exists. */
export function loadDevice(): Promise<Device> {
  const isRealPhone = window.Capacitor?.isNativePlatform?.() ?? false;
  return Promise.resolve(new BrowserDevice(isRealPhone ? 'web' : simulatedPlatform()));
}

/** `?phone=android`, `?phone=ios` and `?phone=off` on any address switch the simulated phone. */
function simulatedPlatform(): Device['platform'] {
  if (!environment.simulatedPhone) return 'web';
  const asked = new URLSearchParams(location.search).get('phone');
  if (asked === 'off') localStorage.removeItem(key);
  else if (asked === 'android' || asked === 'ios') localStorage.setItem(key, asked);
  const chosen = localStorage.getItem(key);
  return chosen === 'android' || chosen === 'ios' ? chosen : 'web';
}
