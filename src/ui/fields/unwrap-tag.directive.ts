import { afterNextRender, DestroyRef, Directive, ElementRef, inject } from '@angular/core';
import { Helpers } from '#core/helpers';

/** Puts its element in the place of the element around it. */
@Directive({ selector: '[appunwraptag]' })
export class UnwrapTagDirective {
  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => Helpers.unwrapTag(element));
    // Whoever removes the element around it no longer reaches this one.
    inject(DestroyRef).onDestroy(() => element.remove());
  }
}
