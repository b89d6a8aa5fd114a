import { afterRenderEffect, ElementRef, inject } from '@angular/core';

/**
 * Leads on to the first field of a form that takes the place of another one: what had the focus
 * went with that. `isOpen` says when the fields are there.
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
