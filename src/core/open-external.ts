import type { Device } from './device/device';

/** Opens an address outside the client; only web addresses, telephone numbers and mails. */
export function openExternal(device: Device, address: string): void {
  const { href, protocol } = new URL(address, location.origin);
  if (!['http:', 'https:', 'tel:', 'mailto:'].includes(protocol)) return;
  if (device.isPhone) void device.openOutside(href).catch(() => undefined);
  else window.open(href, '_blank', 'noopener');
}

/**
 * A window whose address is known only after a request. It opens within the click, since browsers
 * refuse it later, and closes again when the request fails. Resolves with the window.
 */
export async function openWhenReady(address: Promise<string>): Promise<Window> {
  const opened = window.open('', '_blank');
  try {
    const { href, protocol } = new URL(await address, location.origin);
    if (!opened || !['http:', 'https:'].includes(protocol)) throw new Error('No window opened');
    opened.opener = null;
    opened.location.replace(href);
    return opened;
  } catch (error) {
    opened?.close();
    throw error;
  }
}
