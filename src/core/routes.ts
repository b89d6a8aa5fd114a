import { inject } from '@angular/core';
import {
  type Params,
  type RedirectFunction,
  type Route,
  Router,
  type Routes,
  type UrlTree,
} from '@angular/router';

/** A row of a feature's table: a route, and what sets its page apart from its neighbours. */
export interface PageRoute extends Route {
  /** The only business model that has the page. What "b2b" has, the coaching edition has too. */
  readonly model?: 'b2b' | 'b2c';
  /** The frame, where it isn't the usual one of the table. */
  readonly frame?: Frame;
  /** Whether the styles of the sign-in page are all that it needs, so that no others load first. */
  readonly isPlain?: boolean;
}

/** The data of a page that shows to visitors too, though its neighbours are for signed-in users. */
export const forVisitors = { isForVisitors: true };

/** The data of a page for people who aren't signed in, though somebody may be in another tab. */
export const beforeSignIn = { isBeforeSignIn: true };

export type Frame = 'learner' | 'b2c' | 'none';

/** The addresses of a feature's pages, as far as it has them. */
export interface FeatureRoutes {
  /** Opened from outside or before the sign-in. They stand for themselves, without a frame. */
  readonly entryRoutes?: readonly PageRoute[];
  /** Below the business model, for signed-in users. */
  readonly learnerRoutes?: readonly PageRoute[];
  /** Below the catalogue, which shows what nobody assigned. */
  readonly catalogueRoutes?: Routes;
  /** Below a menu entry of the administration. */
  readonly adminRoutes?: Routes;
}

/** A page that stays alive while the pages below it show in its own outlet. */
export function nestedPage(
  path: string,
  loadComponent: NonNullable<Route['loadComponent']>,
  children: Routes,
): Route {
  return { path, loadComponent, children };
}

/**
 * Leads to another address, which may name parameters of this one, and takes the query along. A
 * plain text that begins with "/" would drop it.
 */
export function redirectKeeping(address: string): RedirectFunction {
  return ({ params, queryParams }) => {
    const words = address.split('/').map((word) => {
      const name = /^:(.+)/.exec(word)?.[1];
      return name ? encodeURIComponent(String(params[name])) : word;
    });
    return addressTree(inject(Router), words.join('/'), queryParams);
  };
}

/** The address, with the query that another came with. */
export function addressTree(router: Router, address: string, queryParams: Params): UrlTree {
  return Object.assign(router.parseUrl(address), { queryParams });
}

/** The words of an address that follow the route's own; null if it doesn't begin with these. */
function restAfter({ path = '' }: Route, words: readonly string[]): readonly string[] | null {
  const pattern = path.split('/').filter(Boolean);
  const fits = pattern.every((word, i) => (word.startsWith(':') ? words[i] : word === words[i]));
  return fits ? words.slice(pattern.length) : null;
}

function isPage({ path, children = [], ...route }: Route): boolean {
  const isFrame = !path && children.length > 0;
  return Boolean(route.component ?? route.loadComponent) && !isFrame;
}

/** Whether one of the pages or redirects has this address. */
export function hasAddress(table: Routes, words: readonly string[]): boolean {
  return table.some((route) => {
    const rest = restAfter(route, words);
    if (!rest) return false;
    const { children = [], pathMatch, redirectTo } = route;
    if (redirectTo !== undefined) return rest.length === 0 || pathMatch !== 'full';
    return (isPage(route) && rest.length === 0) || hasAddress(children, rest);
  });
}

/** The page at this address, behind the routes around it; nothing if there is none. */
export function routesTo(table: Routes, words: readonly string[]): readonly Route[] {
  for (const route of table) {
    const rest = restAfter(route, words);
    if (!rest) continue;
    const { children = [], pathMatch, redirectTo } = route;
    if (redirectTo !== undefined) {
      if (typeof redirectTo !== 'string' || (rest.length > 0 && pathMatch === 'full')) continue;
      const others = table.filter((other) => other.redirectTo === undefined);
      return routesTo(others, [...redirectTo.split('/'), ...rest].filter(Boolean));
    }
    const below = routesTo(children, rest);
    if (below.length) return [route, ...below];
    if (isPage(route) && rest.length === 0) return [route];
  }
  return [];
}
