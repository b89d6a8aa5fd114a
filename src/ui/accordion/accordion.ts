import { DestroyRef, inject, Service } from '@angular/core';

declare global {
  interface Window {
    /** Called by scripts in tenants' own pages. Blocks that work already stay as they are. */
    accordionService?: { init(selector: string): void };
  }
}

/**
 * Blocks that open and close, by their markup alone: `data-accordion` with a direct child
 * `data-control` and one `data-content`. In a `data-accordion-group` one is open at a time.
 * Watches the whole document, so that blocks that appear later work too.
 */
@Service()
export class Accordion {
  constructor() {
    const end = new AbortController();
    const watch = new MutationObserver((changes) => {
      for (const { addedNodes } of changes) {
        for (const node of addedNodes) if (node instanceof Element) prepare(node);
      }
    });
    watch.observe(document.body, { childList: true, subtree: true });
    const { signal } = end;
    document.addEventListener('click', (event) => this.toggle(event), { signal });
    document.addEventListener('keydown', (event) => this.press(event), { signal });
    inject(DestroyRef).onDestroy(() => {
      watch.disconnect();
      end.abort();
    });
    window.accordionService = {
      init: (selector) => document.querySelectorAll(selector).forEach(prepare),
    };
  }

  private toggle({ target }: Event): void {
    const control = target instanceof Element ? target.closest('[data-control]') : null;
    const item = control?.parentElement;
    if (!item?.hasAttribute('data-accordion')) return;
    const opens = !item.classList.contains('open');
    if (opens) {
      const group = item.closest('[data-accordion-group]');
      for (const other of group?.querySelectorAll('[data-accordion].open') ?? []) {
        if (!other.contains(item)) setOpen(other, false);
      }
    }
    setOpen(item, opens);
  }

  private press(event: KeyboardEvent): void {
    const { key, target } = event;
    if (!(target instanceof HTMLElement) || !target.matches('[data-control]:not(button, a)'))
      return;
    if (key !== 'Enter' && key !== ' ') return;
    event.preventDefault();
    target.click();
  }
}

function setOpen(item: Element, isOpen: boolean): void {
  item.classList.toggle('open', isOpen);
  item.querySelector(':scope > [data-control]')?.setAttribute('aria-expanded', String(isOpen));
}

/** Lets keyboards and screen readers reach the controls. */
function prepare(root: Element): void {
  const inside = root.querySelectorAll('[data-accordion] > [data-control]');
  for (const control of root.matches('[data-control]') ? [root, ...inside] : inside) {
    const isOpen = control.parentElement?.classList.contains('open') ?? false;
    control.setAttribute('aria-expanded', String(isOpen));
    if (control.matches('button, a')) continue;
    control.setAttribute('role', 'button');
    control.setAttribute('tabindex', '0');
  }
}
