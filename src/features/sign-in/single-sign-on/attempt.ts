import type { WritableSignal } from '@angular/core';
import type { PageVisit } from '#core/open-page';
import { SignOnRefused } from './sign-on';
import type { SsoState } from './sso-frame';

/**
 * Runs a step of a single sign-on. The page shows that it is running, and the message if it fails.
 * `explain` logs errors other than refusals and returns their message.
 */
export function attempt(
  { page, state }: { readonly page: PageVisit; readonly state: WritableSignal<SsoState> },
  operation: string,
  step: () => Promise<void>,
  explain: (error: unknown) => string,
): Promise<void> {
  state.set({ is: 'working' });
  const run = () =>
    step().catch((error: unknown) => {
      const isRefusal = error instanceof SignOnRefused;
      if (isRefusal && error.operation) page.report(error.text, error.operation);
      const text = isRefusal ? error.text : explain(error);
      state.set({ is: 'failed', text });
    });
  return page.run(operation, run, { quiet: true });
}
