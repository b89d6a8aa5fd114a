import { afterNextRender, DestroyRef, Directive, ElementRef, inject } from '@angular/core';
import { Helpers } from '#core/helpers';

/** Puts its element in the place of the element around it. */
@Directive({ selector: '[appunwraptag]' })
export class UnwrapTagDirective {
  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => Helpers.unwrapTag(element));
    // The element has left its component, so it isn't removed with that by itself.
    inject(DestroyRef).onDestroy(() => element.remove());
  }
}
