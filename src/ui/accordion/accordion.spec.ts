/*
 * Clicks and presses keys on nested blocks in a real document, and reads the result from their
 * `open` classes and attributes.
 */
import { Component, inject, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Accordion } from './accordion';

@Component({
  template: `
    <div data-accordion-group>
      @for (name of names(); track name) {
        <section data-accordion [id]="name">
          <h3 data-control>{{ name }}</h3>
          <div data-content>
            <section data-accordion [id]="name + 'in'">
              <button data-control>inner</button>
              <div data-content></div>
            </section>
          </div>
        </section>
      }
    </div>
  `,
})
class Blocks {
  readonly names = signal(['a', 'b']);

  /**
   * Injecting the service is what creates it, and with it the listeners and the observer.
   */
  constructor() {
    inject(Accordion);
  }
}

it('opens one block of a group at a time, also blocks that came later', async () => {
  const blocks = TestBed.createComponent(Blocks);
  await blocks.whenStable();
  blocks.componentInstance.names.set(['a', 'b', 'c']);
  await blocks.whenStable();
  await Promise.resolve(); // the observer hears of new blocks afterwards
  const element = blocks.nativeElement as HTMLElement;
  const control = (id: string) => element.querySelector(`#${id} > [data-control]`) as HTMLElement;
  const open = () => [...element.querySelectorAll('.open')].map(({ id }) => id);

  control('a').click();
  // The inner block has no group of its own, so the outer group applies. "a" stays open only
  // because it contains "ain".
  control('ain').click();
  expect(open()).toEqual(['a', 'ain']);
  control('c').dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));

  expect(open()).toEqual(['c']);
  expect(control('c').getAttribute('aria-expanded')).toBe('true');
  // A heading can't take the focus by itself, so 0 shows that the observer prepared the late
  // block.
  expect(control('c').tabIndex).toBe(0);
});
