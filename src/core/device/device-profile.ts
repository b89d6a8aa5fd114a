/*
 * Works out the device's profile at the first call and keeps it on `window` for later ones.
 */
import { deviceProfile as profileOf, type DeviceProfile } from '#protocol/device-profile';

export function deviceProfile(): DeviceProfile {
  return (window.deviceSpec ??= profileOf(window.navigator, window.screen));
}
