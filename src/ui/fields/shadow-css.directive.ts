import { Directive, effect, ElementRef, inject, input } from '@angular/core';

/** Styles what an element keeps in its shadow tree; page styles don't reach there. */
@Directive({ selector: '[appShadowCss]' })
export class ShadowCssDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly shadowCustomCss = input('');

  constructor() {
    effect(() => {
      const style = document.createElement('style');
      style.textContent = this.shadowCustomCss();
      try {
        (this.element.shadowRoot ?? this.element.attachShadow({ mode: 'open' })).append(style);
      } catch {
        // Not every element can have such a tree.
      }
    });
  }
}
