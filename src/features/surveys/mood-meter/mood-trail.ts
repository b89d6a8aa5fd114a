import { inject } from '@angular/core';
import { BaseHelper } from '#core/base.component';
import { injectSay } from '#core/say';

/** Both pages of the mood meter are its first one. */
export function enterMoodMeter(): void {
  const say = injectSay();
  const { _breadCrumbService: trail } = inject(BaseHelper);
  const [label, title] = [say('moodometer'), say('Moodo Meter')];
  trail.add(label, '/moodometer', title, 'moodometer', 'breadCrumb_moodometer', true, true);
}
