import { Directive, effect, ElementRef, inject, input } from '@angular/core';

/** Styles what lies in an element's shadow root, where the page's own styles don't reach. */
@Directive({ selector: '[appShadowCss]' })
export class ShadowCssDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly shadowCustomCss = input('');

  constructor() {
    effect(() => this.add(this.shadowCustomCss()));
  }

  /** Earlier styles stay. */
  private add(css: string): void {
    if (!css) return;
    const style = document.createElement('style');
    style.textContent = css;
    try {
      (this.element.shadowRoot ?? this.element.attachShadow({ mode: 'open' })).append(style);
    } catch (error) {
      console.warn('This element has no shadow root:', error);
    }
  }
}
