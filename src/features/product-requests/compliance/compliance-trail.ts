import { inject } from '@angular/core';
import { BaseHelper } from '#core/base.component';
import { injectSay } from '#core/say';

const module = 'brenholtcmsdashboard';

/** Leads from the dashboard over these pages here; each is a text key and its address. */
export function enterComplianceTrail(
  ...pages: readonly (readonly [text: string, address: string])[]
): void {
  const { _breadCrumbService: trail } = inject(BaseHelper);
  const say = injectSay();
  trail.add(module, `/${module}`, 'COMPLIANCE', module, 'breadCrumb_compliance', true, true);
  for (const [text, address] of pages) trail.add(say(text), address, 'COMPLIANCE', module, '');
}
