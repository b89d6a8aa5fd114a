import { Directive, ElementRef, inject, input, output } from '@angular/core';

export interface Scrolled {
  readonly len: number;
  readonly pos: number;
  readonly endReached: boolean;
}

/** Tells when its element is scrolled to the exact end: the bottom, or the top for any other word. */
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
