import { afterNextRender, DestroyRef, Directive, ElementRef, inject } from '@angular/core';
import { Device } from '#core/device/device';

/** The priority for the phone's back button: above that of pages, which is at most 999. */
const backPriority = 2000;

/** The element that had the focus last, also if it was locked before its dialog opened. */
let lastFocused: HTMLElement | undefined;
/** The element that had the focus before each dialog opened. */
const openers = new WeakMap<Element, HTMLElement>();
// Tools read the route tables in Node, and with them this file.
if ('document' in globalThis) {
  document.addEventListener('focusin', ({ target }) => {
    if (target instanceof HTMLElement) lastFocused = target;
  });
}

function hasLostFocus(): boolean {
  return !document.activeElement || document.activeElement === document.body;
}

/** Focuses an element now, or once it is no longer locked. */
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
      // A button of the dialog that was locked while it acted gets the focus back when it is free.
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
      // If the question whether a dialog may close was opened from that dialog, both are closed
      // now: the focus goes to what had opened the first.
      for (let closed; (closed = opener?.closest('dialog:not([open])'));) {
        opener = openers.get(closed);
      }
      if (opener?.isConnected && hasLostFocus()) focusAgain(opener);
    });
  }
}
