import { afterNextRender, DestroyRef, Directive, ElementRef, inject } from '@angular/core';
import { Device } from '#core/device/device';

/** Before the pages, whose handlers have at most 999. */
const backPriority = 2000;

/** What had the focus last: a button that is locked while it acts has lost it by then. */
let lastFocused: HTMLElement | undefined;
document.addEventListener('focusin', ({ target }) => {
  if (target instanceof HTMLElement) lastFocused = target;
});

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
    let opener: HTMLElement | undefined;
    afterNextRender(() => {
      opener = lastFocused;
      dialog.showModal();
    });
    const release = inject(Device).onBack(backPriority, () => {
      if (dialog.dispatchEvent(new Event('cancel', { cancelable: true }))) dialog.close();
    });
    inject(DestroyRef).onDestroy(() => {
      release();
      if (opener?.isConnected && hasLostFocus()) focusAgain(opener);
    });
  }
}
