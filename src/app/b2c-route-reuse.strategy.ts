import {
  type ActivatedRouteSnapshot,
  type DetachedRouteHandle,
  RouteReuseStrategy,
} from '@angular/router';

/**
 * A new page for each new address, also when only its parameters change: else the last course
 * would stand under the next one's address. Pages whose route says `reuseRoute` are kept.
 */
export class B2cRouteReuseStrategy implements RouteReuseStrategy {
  private readonly storedRoutes = new Map<string, DetachedRouteHandle>();

  shouldReuseRoute(future: ActivatedRouteSnapshot, current: ActivatedRouteSnapshot): boolean {
    return future.routeConfig === current.routeConfig && String(future.url) === String(current.url);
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

/** The whole address down to the route, with its query. */
function identifier({ pathFromRoot, queryParams }: ActivatedRouteSnapshot): string {
  const path = pathFromRoot.flatMap(({ url }) => url).join('/');
  return `${pathFromRoot.length}-${path}?${JSON.stringify(queryParams)}`;
}
