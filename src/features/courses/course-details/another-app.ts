import type { Device } from '#core/device/device';
import { openExternal } from '#core/open-external';

/** The package name of the service's own app, which may be installed beside a company's. */
const packageName = 'com.corvane.CorvaneLMSV2';

/**
 * Starts that app, or opens its page in the store. Only the tenant's settings have the address in
 * Apple's.
 */
export async function launchAnotherApp(device: Device, appleStorePage: string): Promise<void> {
  if (!device.isPhone) return;
  const isApple = device.platform === 'ios';
  try {
    await device.openOutside(isApple ? 'corvanelms://' : `package:${packageName}`);
  } catch {
    const googlePage = `https://play.google.com/store/apps/details?id=${packageName}`;
    openExternal(device, isApple ? appleStorePage : googlePage);
  }
}
