import type { Device } from '#core/device/device';
import { openExternal } from '#core/open-external';

/** The service's own app, which may stand beside that of a company. */
const packageName = 'com.corvane.CorvaneLMSV2';

/** Starts it, or shows where to get it. Only the tenant knows its page in Apple's store. */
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
