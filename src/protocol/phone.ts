import { environment } from '#protocol/environment';

/** Whether the page runs in the phone app. Browsers may have the shell's script, too. */
export function isRealPhone(window: object): boolean {
  const { Capacitor } = window as { Capacitor?: { isNativePlatform?: () => boolean } };
  return Capacitor?.isNativePlatform?.() ?? false;
}

/** Key of local storage: the kind of phone that this browser simulates. */
export const phoneKey = 'simulatedPhone';

/**
 * The kind of phone that the browser simulates: `?phone=android`, `?phone=ios` and `?phone=off` on
 * any address change it.
 */
export function simulatedPhone(query: string, stored: string | null): 'android' | 'ios' | null {
  if (!environment.simulatedPhone) return null;
  const asked = new URLSearchParams(query).get('phone');
  const chosen = asked === 'off' || asked === 'android' || asked === 'ios' ? asked : stored;
  return chosen === 'android' || chosen === 'ios' ? chosen : null;
}
