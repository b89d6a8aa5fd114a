import { Directive } from '@angular/core';

/** Links without a target, as tenants' texts have them, lead nowhere. Stands once, at the root. */
@Directive({ host: { '(document:click)': 'preventDefault($event)' } })
export class HrefDirective {
  preventDefault(event: Event): void {
    const link = event.target instanceof Element ? event.target.closest('[href]') : null;
    if (link && ['', '#'].includes(link.getAttribute('href') ?? '')) event.preventDefault();
  }
}
