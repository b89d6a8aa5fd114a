import { Component, DestroyRef, DOCUMENT, inject } from '@angular/core';

/** Names buttons that show only an icon while the mouse rests on them. */
@Component({ selector: 'app-tooltips', template: '', host: { hidden: '' } })
export class TooltipsComponent {
  constructor() {
    const document = inject(DOCUMENT);
    // Not in `host`: the page would be checked for changes at each move of the mouse.
    document.addEventListener('mouseover', nameButton);
    inject(DestroyRef).onDestroy(() => document.removeEventListener('mouseover', nameButton));
  }
}

function nameButton({ target }: Event): void {
  const button = target instanceof Element && target.closest<HTMLElement>('.icon-button');
  if (button && button.ariaLabel) button.title = button.ariaLabel;
}
