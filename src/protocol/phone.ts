import { environment } from '#protocol/environment';

/** Whether the page lies in the phone app. The shell's script may also stand in a browser. */
export function isRealPhone(window: object): boolean {
  const { Capacitor } = window as { Capacitor?: { isNativePlatform?: () => boolean } };
  return Capacitor?.isNativePlatform?.() ?? false;
}

/** Where local storage keeps which phone a browser simulates. */
export const phoneKey = 'simulatedPhone';

/** `?phone=android`, `?phone=ios` and `?phone=off` on any address switch the simulated phone. */
export function simulatedPhone(query: string, stored: string | null): 'android' | 'ios' | null {
  if (!environment.simulatedPhone) return null;
  const asked = new URLSearchParams(query).get('phone');
  const chosen = asked === 'off' || asked === 'android' || asked === 'ios' ? asked : stored;
  return chosen === 'android' || chosen === 'ios' ? chosen : null;
}
