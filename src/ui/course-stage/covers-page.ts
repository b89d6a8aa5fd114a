/*
 * Makes everything beside the host and its ancestors inert once it is rendered, and undoes that on
 * destruction. Elements that were inert before are not listed, so they stay so afterwards.
 */
import { afterNextRender, DestroyRef, Directive, ElementRef, inject } from '@angular/core';

/** Whatever lies under this element takes no focus, and no screen reader reads it. */
@Directive({ selector: '[appCoversPage]' })
export class CoversPage {
  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const covered: Element[] = [];
    afterNextRender(() => {
      for (let one: Element = host; one.parentElement; one = one.parentElement) {
        // Checked before the siblings are gathered, so whatever stands beside the page itself
        // stays usable.
        if (one.matches('.m-page, body')) break;
        for (const other of one.parentElement.children) {
          if (other !== one && !other.hasAttribute('inert')) covered.push(other);
        }
      }
      for (const one of covered) one.toggleAttribute('inert', true);
    });
    inject(DestroyRef).onDestroy(() => {
      for (const one of covered) one.removeAttribute('inert');
    });
  }
}
