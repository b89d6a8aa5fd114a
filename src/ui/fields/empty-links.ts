import { Directive } from '@angular/core';

/** Links without a target stay where they are, also in what lies beside the root. Stands once. */
@Directive({ host: { '(document:click)': 'preventDefault($event)' } })
export class HrefDirective {
  preventDefault(event: Event): void {
    const link = event.target instanceof Element ? event.target.closest('[href]') : null;
    if (link && ['', '#'].includes(link.getAttribute('href') ?? '')) event.preventDefault();
  }
}
