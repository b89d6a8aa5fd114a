/*
 * Tests with real timers that the slider moves on once it has a delay, and that it stays on a
 * slide whose dot was clicked.
 */
import { Component, signal } from '@angular/core';
import { TestClient } from '#testing/test-client';
import { Slider } from './slider';

@Component({
  template: `
    <app-slider [delay]="delay()" [items]="[1, 2, 3]">
      <ng-template let-number>Slide {{ number }}</ng-template>
    </app-slider>
  `,
  imports: [Slider],
})
class Slides {
  /**
   * No delay until the page has loaded. On a slow machine, the slides would never stop changing.
   */
  readonly delay = signal(0);
}

it('turns by itself until somebody has chosen a slide', async () => {
  const client = new TestClient();
  const { delay } = await client.show(Slides);
  const shown = () => client.element().querySelector('.slide')?.textContent.trim();
  delay.set(10);
  await expect.poll(shown).not.toBe('Slide 1');

  client.element().querySelectorAll('button')[2]?.click();
  // Five times the delay of 10, so a timer that went on turning would have left the third slide.
  await new Promise((passed) => setTimeout(passed, 50));
  expect(shown()).toBe('Slide 3');
});
