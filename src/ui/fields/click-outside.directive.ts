import { Directive, ElementRef, inject, output } from '@angular/core';

/** Tells of clicks anywhere else on the page. */
@Directive({ selector: '[clickOutside]', host: { '(document:click)': 'onClick($event)' } })
export class ClickOutsideDirective {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly clickOutside = output();

  onClick(event: Event): void {
    // What a click takes away was still inside when it began.
    if (!event.composedPath().includes(this.host)) this.clickOutside.emit();
  }
}
