import { inject } from '@angular/core';
import { BaseHelper } from '#core/base.component';
import { injectSay } from '#core/say';

const module = 'brenholtcmsdashboard';

/**
 * Shows the breadcrumb trail from the dashboard to this page. Each of `pages` has a text key and an
 * address.
 */
export function enterComplianceTrail(
  ...pages: readonly (readonly [text: string, address: string])[]
): void {
  const { _breadCrumbService: trail } = inject(BaseHelper);
  const say = injectSay();
  trail.add(module, `/${module}`, 'COMPLIANCE', module, 'breadCrumb_compliance', true, true);
  for (const [text, address] of pages) trail.add(say(text), address, 'COMPLIANCE', module, '');
}
