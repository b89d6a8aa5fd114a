import { inject, Service } from '@angular/core';
import { type EntryWord, holdsAdminPage, isEntryPath, pathSide } from '#protocol/page-address';
import { Device } from './device/device';
import { WindowLeave } from './window-leave';

/**
 * The page's path, which tells the administration from the learner's side. Host and query don't
 * count.
 */
export function pageAddress(): string {
  return location.pathname;
}

export function pageSide(): 'admin' | 'user' {
  return pathSide(pageAddress());
}

/** Whether the page was opened from outside, by one of these entries. */
export function isOnEntry(...words: readonly EntryWord[]): boolean {
  return isEntryPath(pageAddress(), words);
}

/** Whether the page is shown inside the service's older administration page. */
export function inAdminFrame(): boolean {
  return holdsAdminPage([window.parent, window.top]);
}

/** Leaves the client, or opens it anew. */
@Service()
export class PageExit {
  private readonly device = inject(Device);
  private readonly windowLeave = inject(WindowLeave);

  /** The developer's own machine. Phones have their pages at that host too. */
  isLocalhost(): boolean {
    return !this.device.isPhone && location.hostname === 'localhost';
  }

  /** Whether the page's host is one of these, or contains one of them. */
  isHost(hosts: readonly string[]): boolean {
    return hosts.some((host) => location.hostname.includes(host));
  }

  /** Sends this page to the address. If it `passes`, the browser's back button leads past it. */
  leave(address: string, passes = false): void {
    this.windowLeave.leave();
    if (passes) location.replace(address);
    else location.assign(address);
  }

  /** Sends the whole window, so that a surrounding frame leaves too. */
  leaveWhole(address: string): void {
    (window.top ?? window).location.assign(address);
  }

  reload(): void {
    location.reload();
  }
}
