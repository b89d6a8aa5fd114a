import { afterEveryRender, ElementRef, inject } from '@angular/core';

/**
 * Leads to the first field of a form in the list's place, since the button that opened it has gone
 * with the list. Fields may come late: on phones they are left alone then, since the keys would come
 * up under somebody's eyes.
 */
export function leadsIn(isInside: () => unknown): void {
  const list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const fields = ':scope > :not([hidden]) form :is(input, select, textarea, [role=combobox])';
  let hasLed = false;
  const lead = () => {
    // Safari gives the whole page the focus when somebody presses a button.
    if (document.activeElement?.matches('body, main, h1, [hidden] *')) {
      list.querySelector<HTMLElement>(fields)?.focus();
    }
    const isAtField = list.querySelector(`${fields}:focus`) !== null;
    return isAtField || matchMedia('(pointer: coarse)').matches;
  };
  afterEveryRender({
    write: () => {
      hasLed = Boolean(isInside()) && (hasLed || lead());
    },
  });
}
