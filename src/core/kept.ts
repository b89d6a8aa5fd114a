import { inject, Service, signal, type WritableSignal } from '@angular/core';
import { ActivatedRoute, NavigationStart, Router } from '@angular/router';

/** Said of a step that leads back along the trail. */
export const wayBack = 'way back';

/** A menu entry of the administration, or a module for learners. */
const entry = /^\/admin\/subpagelist\/[^/?]+|^\/[^/?]+\/[^/?]+/;

type Values = Map<string, WritableSignal<unknown>>;

/** How pages were looked at, until their menu entry is left or opened anew. */
@Service()
class Visit {
  private readonly router = inject(Router);
  /** Each page's values, in the order in which the pages opened one another. */
  private pages: readonly { readonly route: string; readonly values: Values }[] = [];

  constructor() {
    this.router.events.subscribe((step) => {
      if (step instanceof NavigationStart && this.isNew(step.url)) this.pages = [];
    });
  }

  private isNew(url: string): boolean {
    const [here] = entry.exec(url) ?? [url];
    const [before] = entry.exec(this.router.url) ?? [];
    const isEntryItself = url.replace(/\?.*/, '') === here;
    const isBack = this.router.currentNavigation()?.extras.info === wayBack;
    return !isBack && (isEntryItself || here !== before);
  }

  /** Whoever comes back to a page has left those that it had opened. */
  valuesOf(route: string): Values {
    const place = this.pages.findIndex((page) => page.route === route);
    const page = this.pages[place] ?? { route, values: new Map() };
    this.pages = [...(place < 0 ? this.pages : this.pages.slice(0, place)), page];
    return page.values;
  }
}

/**
 * A value of the page that is still there when one comes back from a page that it has opened. By
 * the menu one starts anew.
 */
export function kept<Value>(name: string, initial: Value): WritableSignal<Value> {
  const { snapshot } = inject(ActivatedRoute);
  const route = snapshot.pathFromRoot.map(({ routeConfig }) => routeConfig?.path).join('/');
  const page = route.replace(/(\/:\w+)+$/, ''); // a page may have an address with an answer, too
  const values = inject(Visit).valuesOf(page);
  const known = values.get(name) ?? signal<unknown>(initial);
  values.set(name, known);
  return known as WritableSignal<Value>;
}
