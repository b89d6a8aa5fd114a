import { inject, Service, signal, type WritableSignal } from '@angular/core';
import { ActivatedRoute, NavigationEnd, NavigationStart, Router } from '@angular/router';
import { endsTurn } from './leaving';
import { wayBack } from './navigation.service';

/**
 * Finds the part of an address that names a menu entry of the administration, or a module for
 * learners.
 */
const entry = /^\/admin\/subpagelist\/[^/?]+|^\/[^/?]+\/[^/?]+/;

type Values = Map<string, WritableSignal<unknown>>;

/** Holds the `kept` values of pages, until the user leaves their menu entry or opens it anew. */
@Service()
class Visit {
  private readonly router = inject(Router);
  /** Each page's values, in the order in which the pages opened one another. */
  private pages: readonly { readonly route: string; readonly values: Values }[] = [];

  constructor() {
    let left: typeof this.pages | undefined;
    this.router.events.subscribe((step) => {
      if (step instanceof NavigationStart && this.isNew(step.url)) {
        left = this.pages;
        this.pages = [];
      }
      if (!endsTurn(step)) return;
      // The user may stay, as when he was asked about unsaved input.
      if (left && !(step instanceof NavigationEnd)) this.pages = left;
      left = undefined;
    });
  }

  private isNew(url: string): boolean {
    const [here] = entry.exec(url) ?? [url];
    const [before] = entry.exec(this.router.url) ?? [];
    const isEntryItself = url.replace(/\?.*/, '') === here;
    const isBack = this.router.currentNavigation()?.extras.info === wayBack;
    return !isBack && (isEntryItself || here !== before);
  }

  /** A page's values. Those of pages that it has opened go, since the user has left them. */
  valuesOf(route: string): Values {
    const place = this.pages.findIndex((page) => page.route === route);
    const page = this.pages[place] ?? { route, values: new Map() };
    this.pages = [...(place < 0 ? this.pages : this.pages.slice(0, place)), page];
    return page.values;
  }
}

/**
 * A value of a page, such as its filter, that is still there when the user comes back from a page
 * that it has opened. If he comes by the menu, it begins anew.
 */
export function kept<Value>(name: string, initial: Value): WritableSignal<Value> {
  const { snapshot } = inject(ActivatedRoute);
  const route = snapshot.pathFromRoot.map(({ routeConfig }) => routeConfig?.path).join('/');
  // Pages with and without parameters share their values.
  const page = route.replace(/(\/:\w+)+$/, '');
  const values = inject(Visit).valuesOf(page);
  const known = values.get(name) ?? signal<unknown>(initial);
  values.set(name, known);
  return known as WritableSignal<Value>;
}
