import { afterRenderEffect, ElementRef, inject } from '@angular/core';

/**
 * Focuses the first field of a form that replaces another one, since the focus was lost with that.
 * `isOpen` says when the fields are there.
 */
export function focusFirstField(isOpen: () => boolean = () => true): void {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  afterRenderEffect({
    write: () => {
      if (!isOpen() || document.activeElement !== document.body) return;
      host.querySelector<HTMLElement>('input:not([readonly]), select')?.focus();
    },
  });
}
