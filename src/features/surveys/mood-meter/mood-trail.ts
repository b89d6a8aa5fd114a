import { inject } from '@angular/core';
import { BaseHelper } from '#core/base.component';
import { injectSay } from '#core/say';

/** Begins the breadcrumb trail of both pages of the mood meter. */
export function enterMoodMeter(): void {
  const say = injectSay();
  const { _breadCrumbService: trail } = inject(BaseHelper);
  const [label, title] = [say('moodometer'), say('Moodo Meter')];
  trail.add(label, '/moodometer', title, 'moodometer', 'breadCrumb_moodometer', true, true);
}
