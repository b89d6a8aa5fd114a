import { Component } from '@angular/core';
import { TestClient } from '#testing/test-client';
import { Slider } from './slider';

@Component({
  template: `
    <app-slider [delay]="10" [items]="[1, 2, 3]">
      <ng-template let-number>Slide {{ number }}</ng-template>
    </app-slider>
  `,
  imports: [Slider],
})
class Slides {}

it('turns by itself until somebody has chosen a slide', async () => {
  const client = new TestClient();
  await client.show(Slides);
  const shown = () => client.element().querySelector('.slide')?.textContent.trim();
  await vi.waitFor(() => expect(shown()).not.toBe('Slide 1'));

  client.element().querySelectorAll('button')[2]?.click();
  await new Promise((passed) => setTimeout(passed, 50));
  expect(shown()).toBe('Slide 3');
});
