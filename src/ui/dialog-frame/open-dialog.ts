import { afterNextRender, DestroyRef, Directive, ElementRef, inject } from '@angular/core';
import { Device } from '#core/device/device';

/** Before the pages, whose handlers have at most 999. */
const backPriority = 2000;

/** What had the focus last: a button that is locked while it acts has lost it by then. */
let lastFocused: HTMLElement | undefined;
/** Where the focus was before each dialog. */
const openers = new WeakMap<Element, HTMLElement>();
// Node reads the route tables too, and with them this file.
if ('document' in globalThis) {
  document.addEventListener('focusin', ({ target }) => {
    if (target instanceof HTMLElement) lastFocused = target;
  });
}

function hasLostFocus(): boolean {
  return !document.activeElement || document.activeElement === document.body;
}

/** At once, or when it can have the focus again. */
function focusAgain(element: HTMLElement): void {
  if (!element.matches(':disabled')) {
    element.focus();
    return;
  }
  const watch = new MutationObserver(() => {
    if (element.matches(':disabled')) return;
    watch.disconnect();
    if (hasLostFocus()) element.focus();
  });
  watch.observe(element, { attributeFilter: ['disabled'] });
}

/**
 * A dialog that is open as long as it exists, over all else. The phone's back button closes it like
 * Escape, and the focus returns to where it came from.
 */
@Directive({ selector: 'dialog[appOpenDialog]' })
export class OpenDialog {
  constructor() {
    const dialog = inject<ElementRef<HTMLDialogElement>>(ElementRef).nativeElement;
    afterNextRender(() => {
      if (lastFocused) openers.set(dialog, lastFocused);
      dialog.showModal();
      dialog.scrollTop = 0; // people read from the title on, though the focus may lie at the end
      // A button that was locked while it acted can then be pressed again.
      new MutationObserver((changes) => {
        const isFree = changes.some(({ target }) => target === lastFocused);
        if (isFree && hasLostFocus()) lastFocused?.focus(); // what is still locked takes no focus
      }).observe(dialog, { attributeFilter: ['disabled'], subtree: true });
    });
    const release = inject(Device).onBack(backPriority, () => {
      if (dialog.dispatchEvent(new Event('cancel', { cancelable: true }))) dialog.close();
    });
    inject(DestroyRef).onDestroy(() => {
      release();
      let opener = openers.get(dialog);
      // Whoever was asked whether a dialog may close comes back from both.
      for (let closed; (closed = opener?.closest('dialog:not([open])'));) {
        opener = openers.get(closed);
      }
      if (opener?.isConnected && hasLostFocus()) focusAgain(opener);
    });
  }
}
