import type { Device } from './device/device';
import { WindowBlocked } from './refusal';

/** The whole address of something outside; "" unless it's a web page, a telephone number or a mail. */
export function outsideAddress(address: string): string {
  const url = address ? URL.parse(address, location.origin) : null;
  return url && ['http:', 'https:', 'tel:', 'mailto:'].includes(url.protocol) ? url.href : '';
}

/**
 * Adds "https://" to a host without a scheme, which browsers would take for a page of this client.
 */
export function withScheme(address: string): string {
  return !address || /^([a-z]+:|\/)/i.test(address) ? address : `https://${address}`;
}

/** Opens an address outside the client. */
export function openExternal(device: Device, address: string): void {
  const href = outsideAddress(address);
  if (!href) return;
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
    if (!opened) throw new WindowBlocked();
    if (!['http:', 'https:'].includes(protocol)) throw new Error('No address of a page');
    opened.opener = null;
    opened.location.replace(href);
    return opened;
  } catch (error) {
    opened?.close();
    throw error;
  }
}

/**
 * Downloads a file that the server makes for this one time. Resolves when it should have arrived,
 * since browsers don't say when.
 */
export async function openDownload(address: Promise<string>): Promise<void> {
  await closeEmptied(await openWhenReady(address));
}

/** Browsers leave an empty window behind when its file was downloaded. */
export async function closeEmptied(opened: Window, patience = 4000): Promise<void> {
  await new Promise((resolve) => setTimeout(resolve, patience));
  try {
    if (opened.location.href === 'about:blank') opened.close();
  } catch {
    // It shows the file, from another host.
  }
}

/** The features of a window without bars. */
export function bareWindow(width = screen.width, height = screen.height - 100): string {
  return (
    'toolbar=no, location=no, directories=no, status=no, menubar=no,navigationbar=no, ' +
    'scrollbars=Yes, resizable=Yes, copyhistory=no, ' +
    `width=${width}px, height=${height}px, top=0, left=0`
  );
}
