import '@angular/compiler'; // Node loads the libraries that route tables name uncompiled
import type { Route, Routes } from '@angular/router';
import { routes } from '#app/app.routes';
import { AdminGuard, AuthGuard } from '#core/guards';
import type { TenantKind } from '#demo-server/world';

export interface PageAddress {
  readonly address: string;
  readonly tenant: TenantKind;
  /** Who may see the page; nobody before the sign-in. */
  readonly user: string | undefined;
}

/** Values that pages need in their address; every other parameter is "1". */
const parameters: Readonly<Record<string, string>> = {};

/** Every page of the client's route tables, with who is to open it where. */
export const pageAddresses: readonly PageAddress[] = pagesOf(routes, '', undefined);

function pagesOf(table: Routes, above: string, user: string | undefined): PageAddress[] {
  return table.flatMap((route) => {
    const { path = '', children = [] } = route;
    if (path === '**') return [];
    const address = path
      ? `${above}/${path.replace(/:(\w+)/g, (_, name: string) => parameters[name] ?? '1')}`
      : above;
    const visitor = userOf(route) ?? user;
    // A route without a path around others is their frame.
    const isPage =
      Boolean(route.component ?? route.loadComponent) && !(path === '' && children.length);
    const own = { address: address || '/', tenant: tenantOf(address), user: visitor };
    return [...(isPage ? [own] : []), ...pagesOf(children, address, visitor)];
  });
}

function userOf({ canActivate = [], canActivateChild = [] }: Route): string | undefined {
  const guards: unknown[] = [...canActivate, ...canActivateChild];
  if (guards.includes(AdminGuard)) return 'admin';
  return guards.includes(AuthGuard) ? 'learner' : undefined;
}

function tenantOf(address: string): TenantKind {
  if (address.startsWith('/quenby')) return 'coaching';
  return address.startsWith('/b2c') ? 'b2c' : 'b2b';
}
