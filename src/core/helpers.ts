import type { SessionTimeout } from '#protocol/page-scripts';
import { isRealPhone } from '#protocol/phone';
import { inAdminFrame } from './page-address';

/** Acts directly on elements that several frames and the start page share. */
export class Helpers {
  /**
   * The loader over a visible page. Inside the older administration page it ends by itself after
   * 5 seconds, unless it is to be kept.
   */
  static setLoading(on: boolean, keep = false): void {
    const app = document.querySelector('.app-root');
    const screen = document.querySelector('.mainScreen');
    const covered = Boolean(document.querySelector('#mainloader:not(.gone)'));
    const shows = on && !covered && !screen?.classList.contains('hidden');
    app?.classList.toggle('m-page--loading-non-block', shows);
    if (shows) document.body.classList.remove('scroll_off');
    if (on && !keep && isFramedByOlderPage()) setTimeout(() => Helpers.setLoading(false), 5000);
  }

  /** Covers the elements, so that nothing in them can be used. */
  static block(selector: string, on: boolean): void {
    for (const element of document.querySelectorAll<HTMLElement>(selector)) {
      element.inert = on;
      element.classList.toggle('blocked', on);
    }
  }

  /** Adds the tenant's stylesheets, marked so that they can be removed together. */
  static loadStyles(target: string, addresses: string | readonly string[]): void {
    for (const href of [addresses].flat()) {
      const link = document.createElement('link');
      Object.assign(link, { href, rel: 'stylesheet', type: 'text/css' });
      link.setAttribute('domaincss', 'yes');
      document.querySelector(target)?.append(link);
    }
  }

  static loadFavIcon(_target: string, address: string): void {
    for (const icon of document.querySelectorAll('.domainicon')) {
      icon.setAttribute('href', address);
      icon.setAttribute('src', address);
    }
  }

  static setDomainTitle(title: string): void {
    for (const element of document.querySelectorAll('.apptitle')) element.textContent = title;
  }

  static InitSession(...values: Parameters<SessionTimeout['init']>): void {
    window.SessionTimeoutService?.init(...values);
  }

  /** Puts an element in the place of its parent. */
  static unwrapTag(element: Element): void {
    element.removeAttribute('appunwraptag');
    const parent = element.parentElement;
    parent?.replaceWith(...parent.childNodes);
  }
}

function isFramedByOlderPage(): boolean {
  try {
    // Phones have their pages at that host too.
    return (
      inAdminFrame() || (!isRealPhone(window) && window.parent.location.hostname === 'localhost')
    );
  } catch {
    return false; // a frame of another origin
  }
}
