import { DestroyRef, Directive, inject } from '@angular/core';

/**
 * Lets a double click send a form once. The second press would meet the empty form that follows a
 * quick answer, and its faults would hide that the first one has saved. Where the next step follows,
 * it would take the focus from its field. Where a fault has moved the page, it would tick whatever
 * has come under the mouse. Of a form's rows a double click removes one: the next has come under the
 * mouse by then. Stands once, at the root.
 */
@Directive()
export class SecondPress {
  constructor() {
    let hasActed = false;
    const stop = (press: MouseEvent) => {
      const button = press.target instanceof Element && press.target.closest('button');
      const sends = !!button && button.type === 'submit';
      const removes = !!button && button.matches('form :has(> [nzType=delete])');
      if (press.detail < 2) hasActed = sends || removes;
      else if (sends) press.preventDefault();
      else if (hasActed) {
        press.preventDefault();
        press.stopPropagation();
      }
    };
    const end = new AbortController();
    const options = { capture: true, signal: end.signal };
    // Not in `host`: each click would have the whole page checked for changes.
    document.addEventListener('mousedown', stop, options);
    document.addEventListener('click', stop, options);
    inject(DestroyRef).onDestroy(() => end.abort());
  }
}
