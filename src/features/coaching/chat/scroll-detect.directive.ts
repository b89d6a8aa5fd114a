import { Directive, ElementRef, inject, input, output } from '@angular/core';

export interface Scrolled {
  readonly len: number;
  readonly pos: number;
  readonly endReached: boolean;
}

/**
 * Reports when its element was scrolled to the end: to the bottom, or with any other word to the
 * top.
 */
@Directive({ selector: '[scrollDetect]', host: { '(scroll)': 'tell()' } })
export class ScrollDetectDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly direction = input('BOTTOM');
  readonly scrolled = output<Scrolled>();

  protected tell(): void {
    const { scrollHeight, clientHeight, scrollTop: pos } = this.element;
    const len = scrollHeight - clientHeight;
    const limit = this.direction().trim().toUpperCase() === 'BOTTOM' ? len : 0;
    this.scrolled.emit({ len, pos, endReached: pos === limit });
  }
}
