import { afterNextRender, DestroyRef, Directive, ElementRef, inject } from '@angular/core';
import { Device } from '#core/device/device';

/** The priority for the phone's back button: above that of pages, which is at most 999. */
const backPriority = 2000;

/**
 * A dialog that is open as long as it exists, over all else. The phone's back button closes it like
 * Escape. `KeptFocus` brings the focus back to where it came from.
 */
@Directive({
  selector: 'dialog[appOpenDialog]',
  host: { '(keydown.escape)': 'leaveSearch($event)' },
})
export class OpenDialog {
  private readonly dialog = inject<ElementRef<HTMLDialogElement>>(ElementRef).nativeElement;

  constructor() {
    afterNextRender(() => {
      this.dialog.showModal();
      this.dialog.scrollTop = 0; // people read from the title on, though the focus may lie at the end
    });
    const release = inject(Device).onBack(backPriority, () => this.close());
    inject(DestroyRef).onDestroy(release);
  }

  /** Safari's search fields keep Escape to themselves, also when there is nothing left to empty. */
  protected leaveSearch(event: Event): void {
    const { defaultPrevented, target } = event;
    const isEmpty = target instanceof HTMLInputElement && target.type === 'search' && !target.value;
    if (!isEmpty || defaultPrevented) return;
    event.preventDefault();
    this.close();
  }

  /** Closes the dialog as Escape does: it may ask first, or stay. */
  private close(): void {
    const { dialog } = this;
    if (dialog.dispatchEvent(new Event('cancel', { cancelable: true }))) dialog.close();
  }
}
