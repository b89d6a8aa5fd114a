import { DestroyRef, Directive, inject } from '@angular/core';

/**
 * Rescues a click when the page moves the button away between press and release, as when a reply
 * arrives or a fault appears. Browsers would click the element around both places. Stands once, at
 * the root.
 */
@Directive()
export class MovedPress {
  private began?: { event: MouseEvent; pressed: Element; box: DOMRect } | undefined;

  constructor() {
    // They run before all listeners of the page, and don't have it checked for changes.
    const begin = (event: MouseEvent) => this.begin(event);
    const end = (event: MouseEvent) => this.end(event);
    document.addEventListener('mousedown', begin, true);
    document.addEventListener('click', end, true);
    inject(DestroyRef).onDestroy(() => {
      document.removeEventListener('mousedown', begin, true);
      document.removeEventListener('click', end, true);
    });
  }

  private begin(event: MouseEvent): void {
    const { target } = event;
    this.began =
      target instanceof Element
        ? { event, pressed: target, box: target.getBoundingClientRect() }
        : undefined;
  }

  private end(click: MouseEvent): void {
    if (!this.began) return;
    const { event, pressed, box } = this.began;
    this.began = undefined;
    const { target } = click;
    if (target === pressed || !(target instanceof Element && target.contains(pressed))) return;
    // Who has moved the mouse away doesn't want to click.
    if (Math.hypot(click.clientX - event.clientX, click.clientY - event.clientY) > 5) return;
    const { x, y } = pressed.getBoundingClientRect();
    const now = document.elementFromPoint(event.clientX + x - box.x, event.clientY + y - box.y);
    // It was covered, as by a dialog, or is gone, or can't be pressed any more.
    if (!pressed.contains(now) || pressed.closest(':disabled')) return;
    click.preventDefault();
    click.stopImmediatePropagation();
    pressed.dispatchEvent(new MouseEvent('click', click));
  }
}
