import { afterRenderEffect, computed, Directive, ElementRef, inject, input } from '@angular/core';
import { FileStore } from '#core/file-store';

/** Marks the button that stops an upload. */
const stop = '[data-stops-upload]';

/** A part, or all in it beside a running upload's button. */
function besideStop(part: Element): Element[] {
  if (part.matches(stop)) return [];
  return part.querySelector(stop) ? [...part.children].flatMap(besideStop) : [part];
}

/**
 * Locks parts of a page while they are being sent, so that nobody enters what would get lost. An
 * upload in them can still be stopped.
 */
export function lockWhile(isSent: () => boolean, parts: () => Iterable<Element>): void {
  const { uploads } = inject(FileStore);
  const count = computed(() => uploads().length);
  let locked: readonly Element[] = [];
  afterRenderEffect({
    write: () => {
      count();
      const before = locked;
      locked = [];
      for (const part of before) part.removeAttribute('inert');
      if (isSent()) locked = [...parts()].flatMap(besideStop);
      for (const part of locked) part.setAttribute('inert', '');
    },
  });
}

/** Locks a form of a page's own while `appLock` is true. */
@Directive({ selector: '[appLock]' })
export class Lock {
  readonly appLock = input.required<boolean>();

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    lockWhile(
      () => this.appLock(),
      () => [nativeElement],
    );
  }
}
