import { Directive } from '@angular/core';

/** Links without a target stay where they are. Stands once at the root. */
@Directive({ host: { '(click)': 'preventDefault($event)' } })
export class HrefDirective {
  preventDefault(event: Event): void {
    const link = event.target instanceof Element ? event.target.closest('[href]') : null;
    if (link && ['', '#'].includes(link.getAttribute('href') ?? '')) event.preventDefault();
  }
}
