import {
  type ActivatedRouteSnapshot,
  type DetachedRouteHandle,
  RouteReuseStrategy,
} from '@angular/router';

/**
 * A new page for each new address, also when only its parameters change: else the last course
 * would stand under the next one's address. Pages whose route says `reuseRoute` are kept; one that
 * `followsAddress` stays and shows what the new address names.
 */
export class B2cRouteReuseStrategy implements RouteReuseStrategy {
  private readonly storedRoutes = new Map<string, DetachedRouteHandle>();

  shouldReuseRoute(future: ActivatedRouteSnapshot, current: ActivatedRouteSnapshot): boolean {
    const { routeConfig, url } = future;
    const isSame = String(url) === String(current.url);
    return (
      routeConfig === current.routeConfig && (isSame || !!routeConfig?.data?.['followsAddress'])
    );
  }

  shouldDetach(route: ActivatedRouteSnapshot): boolean {
    return route.data['reuseRoute'] === true;
  }

  store(route: ActivatedRouteSnapshot, handle: DetachedRouteHandle | null): void {
    if (handle) this.storedRoutes.set(identifier(route), handle);
  }

  shouldAttach(route: ActivatedRouteSnapshot): boolean {
    return this.storedRoutes.has(identifier(route));
  }

  retrieve(route: ActivatedRouteSnapshot): DetachedRouteHandle | null {
    return this.storedRoutes.get(identifier(route)) ?? null;
  }
}

/** The key of a kept page: the whole address down to its route, with the query. */
function identifier({ pathFromRoot, queryParams }: ActivatedRouteSnapshot): string {
  const path = pathFromRoot.flatMap(({ url }) => url).join('/');
  return `${pathFromRoot.length}-${path}?${JSON.stringify(queryParams)}`;
}
