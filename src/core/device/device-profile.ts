import { deviceProfile as profileOf, type DeviceProfile } from '#protocol/device-profile';

declare global {
  interface Window {
    /** Set by the start page before the app begins. */
    deviceSpec?: DeviceProfile;
  }
}

export function deviceProfile(): DeviceProfile {
  const { appName, appVersion, cookieEnabled, userAgent } = window.navigator as Navigator & {
    readonly appName: string;
    readonly appVersion: string;
  };
  return (window.deviceSpec ??= profileOf({
    appName,
    appVersion,
    cookieEnabled,
    userAgent,
    screen: window.screen,
  }));
}
