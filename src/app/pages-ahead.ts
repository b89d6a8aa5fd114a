import { inject, Injector, runInInjectionContext, Service } from '@angular/core';
import { routesTo } from '#core/routes';
import { loadPages, routes } from './app.routes';

/** Whether the connection is slow or paid by volume, so that nothing is loaded ahead. */
function isDearLine(): boolean {
  const { connection } = navigator as Navigator & {
    readonly connection?: { readonly saveData?: boolean; readonly effectiveType?: string };
  };
  return connection?.saveData === true || /[23]g/.test(connection?.effectiveType ?? '');
}

/** Resolves when the browser is idle; some browsers can't tell, and wait a moment instead. */
function idle(): Promise<unknown> {
  return new Promise((next) => {
    if ('requestIdleCallback' in window) requestIdleCallback(next, { timeout: 3000 });
    else setTimeout(next, 200);
  });
}

/** Fetches the code of pages before somebody opens them, one page after the other. */
@Service()
export class PagesAhead {
  private readonly injector = inject(Injector);
  private readonly known = new Set<string>();
  private last: Promise<unknown> = Promise.resolve();

  fetch(addresses: readonly string[]): void {
    if (isDearLine()) return;
    for (const address of addresses) {
      if (this.known.has(address)) continue;
      this.known.add(address);
      // Whoever opens the page asks again for what has not arrived.
      this.last = this.last.then(() => this.fetchPage(address)).catch(() => undefined);
    }
  }

  private async fetchPage(address: string): Promise<void> {
    await idle();
    if (!navigator.onLine) return; // browsers may remember that the code did not arrive
    const words = address.split('/').filter(Boolean);
    for (const { loadComponent } of routesTo([...routes, ...(await loadPages())], words)) {
      await runInInjectionContext(this.injector, async () => loadComponent?.());
    }
  }
}
