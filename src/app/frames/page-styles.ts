import { createComponent, EnvironmentInjector, inject, Service, type Type } from '@angular/core';
import type { Route } from '@angular/router';

/** Brings the styles of all pages but the sign-in, once. */
@Service()
export class PageStyles {
  private readonly environmentInjector = inject(EnvironmentInjector);
  private loading?: Promise<void>;

  load(): Promise<void> {
    return (this.loading ??= this.add().catch((error: unknown) => {
      this.loading = undefined; // the next page tries again
      throw error;
    }));
  }

  private async add(): Promise<void> {
    const { PageStyleSheet } = await import('./page-style-sheet');
    createComponent(PageStyleSheet, { environmentInjector: this.environmentInjector });
  }
}

/** The page waits for these styles, which load beside its code. */
export function withPageStyles({ loadComponent, ...route }: Route): Route {
  if (!loadComponent) return route;
  return {
    ...route,
    loadComponent: async () => {
      const code = loadComponent() as Promise<Type<unknown>>;
      const [page] = await Promise.all([code, inject(PageStyles).load()]);
      return page;
    },
  };
}
