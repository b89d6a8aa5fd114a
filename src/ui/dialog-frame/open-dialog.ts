import { afterNextRender, DestroyRef, Directive, ElementRef, inject } from '@angular/core';
import { Device } from '#core/device/device';

/** The priority for the phone's back button: above that of pages, which is at most 999. */
const backPriority = 2000;

/** Closes a dialog as Escape does: it may ask first, or stay. */
export function closeDialog(dialog: HTMLDialogElement): void {
  if (dialog.dispatchEvent(new Event('cancel', { cancelable: true }))) dialog.close();
}

/**
 * A dialog that is open as long as it exists, over all else. The phone's back button closes it like
 * Escape. `KeptFocus` brings the focus back to where it came from.
 */
@Directive({ selector: 'dialog[appOpenDialog]' })
export class OpenDialog {
  constructor() {
    const dialog = inject<ElementRef<HTMLDialogElement>>(ElementRef).nativeElement;
    afterNextRender(() => {
      dialog.showModal();
      dialog.scrollTop = 0; // people read from the title on, though the focus may lie at the end
    });
    const release = inject(Device).onBack(backPriority, () => closeDialog(dialog));
    inject(DestroyRef).onDestroy(release);
  }
}
