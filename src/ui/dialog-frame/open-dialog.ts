import { afterNextRender, DestroyRef, Directive, ElementRef, inject } from '@angular/core';
import { Device } from '#core/device/device';

/** Before the pages, whose handlers have at most 999. */
const backPriority = 2000;

/**
 * A dialog that is open as long as it exists, over all else. The phone's back button closes it like
 * Escape, and the focus returns to where it came from.
 */
@Directive({ selector: 'dialog[appOpenDialog]' })
export class OpenDialog {
  constructor() {
    const dialog = inject<ElementRef<HTMLDialogElement>>(ElementRef).nativeElement;
    let opener: Element | null = null;
    afterNextRender(() => {
      opener = document.activeElement;
      dialog.showModal();
    });
    const release = inject(Device).onBack(backPriority, () => {
      if (dialog.dispatchEvent(new Event('cancel', { cancelable: true }))) dialog.close();
    });
    inject(DestroyRef).onDestroy(() => {
      release();
      const hasLostFocus = !document.activeElement || document.activeElement === document.body;
      if (hasLostFocus && opener instanceof HTMLElement) opener.focus();
    });
  }
}
