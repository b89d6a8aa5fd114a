import { Component, DestroyRef, DOCUMENT, inject } from '@angular/core';

/** Names buttons that show only an icon while the mouse rests on them. */
@Component({ selector: 'app-tooltips', template: '', host: { hidden: '' } })
export class TooltipsComponent {
  constructor() {
    const document = inject(DOCUMENT);
    document.addEventListener('mouseover', nameButton); // far too often to look at the page anew
    inject(DestroyRef).onDestroy(() => document.removeEventListener('mouseover', nameButton));
  }
}

function nameButton({ target }: Event): void {
  const button = target instanceof Element && target.closest<HTMLElement>('.icon-button');
  if (button && button.ariaLabel) button.title = button.ariaLabel;
}
