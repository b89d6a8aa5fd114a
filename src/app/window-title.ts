import { DestroyRef, inject, Service } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';

/** Tabs, history and screen readers tell pages apart by the window's title. */
@Service()
export class WindowTitle {
  private readonly session = inject(AppSessionObject);

  /** Gets the heading whenever anything on the page has changed. */
  follow: (heading: HTMLElement | undefined) => void = () => undefined;

  constructor() {
    const watch = new MutationObserver(() => this.write());
    watch.observe(document.documentElement, {
      characterData: true,
      childList: true,
      subtree: true,
    });
    inject(DestroyRef).onDestroy(() => watch.disconnect());
  }

  write(): void {
    // Pages above this one may stay in the document, hidden.
    const heading = [...document.querySelectorAll<HTMLElement>('main h1')].at(-1);
    const { txtProjectTitle } = this.session.readSettings('txtProjectTitle');
    const parts = [heading?.textContent.trim(), txtProjectTitle.trim()].filter(Boolean);
    // Browsers join the blanks of a title: with others in it, it would be written again for ever.
    const title = parts.join(' – ').replace(/\s+/g, ' ');
    if (title && document.title !== title) document.title = title;
    this.follow(heading);
  }
}
