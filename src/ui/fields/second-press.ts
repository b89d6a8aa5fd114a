import { DestroyRef, Directive, inject } from '@angular/core';

/**
 * Lets a double click send a form once. The second press would meet the empty form that follows a
 * quick answer, and its faults would hide that the first one has saved. Stands once, at the root.
 */
@Directive()
export class SecondPress {
  constructor() {
    const stop = (click: MouseEvent) => {
      const button = click.target instanceof Element && click.target.closest('button');
      if (click.detail > 1 && button && button.type === 'submit') click.preventDefault();
    };
    // Not in `host`: each click would have the whole page checked for changes.
    document.addEventListener('click', stop, true);
    inject(DestroyRef).onDestroy(() => document.removeEventListener('click', stop, true));
  }
}
