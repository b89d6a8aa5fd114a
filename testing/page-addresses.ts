import '@angular/compiler'; // Node loads the libraries that route tables name uncompiled
import type { Route, Routes } from '@angular/router';
import { routes } from '#app/app.routes';
import { pages } from '#app/pages';
import { AdminGuard, AuthGuard } from '#core/guards';
import { mustSignIn } from '#core/must-sign-in';
import type { TenantKind } from '#demo-server/world';
import { encryptText } from '#protocol/signing/encryption';

export interface PageAddress {
  /** The path in the route table, with its parameters' names. */
  readonly path: string;
  /** The path without the business model before it: pages of one kind are the same code. */
  readonly kind: string;
  readonly address: string;
  readonly tenant: TenantKind;
  /** The account that may see the page; undefined for pages before the sign-in. */
  readonly user: string | undefined;
}

/** Values for the parameters in paths; all others are encrypted ids. */
const parameters: Readonly<Record<string, string>> = {
  menuID: '1',
  topicID: encryptText('11'),
  courseID: encryptText('101'),
  trainingBatchID: encryptText('7'),
  userType: encryptText('USER'),
  assessID: encryptText('61'),
  assessid: '61',
  lpId: encryptText('502'),
  questionId: encryptText('30001'),
  refCourseID: encryptText('101'),
  Ref_Document_ID: encryptText('507'),
  courseListData: encryptText('{"DomainID":20184}'),
  param: encryptText('{"SearchBy":""}'),
  ticketID: '1045',
  closedTicketID: '1046',
  closedticketdetailsID: '1046',
  sssignment_Code: encryptText('UFA1'),
  ojtname: encryptText('Quay crane'),
  tpid: 'northline',
  arn: btoa('ARN-0123'),
  euin: btoa('E-123456'),
  uniqueurl: 'demo',
  userid: 'demo',
  areaID: '2',
  strategyID: '111',
  TacticID: '1005',
  planId: '5005',
};
const anyId = encryptText('1');
/** Pages of the calculators, which only one tenant has. */
const calculators = /^\/(b2b|quenby)\/(bomcal|kitchenfittings|velmora|doorweight)/;
/** Pages for compliance, which only one of that tenant's users sees. */
const compliance =
  /^\/b2b\/(brenholtcmsdashboard|implementationcontrol|effectcontrol|actionplan|worldmap)/;

/** Every page of the client's route tables, with an address, a tenant and a user that open it. */
export const pageAddresses: readonly PageAddress[] = pagesOf([...routes, ...pages], '', undefined);

function pagesOf(table: Routes, above: string, user: string | undefined): PageAddress[] {
  return table.flatMap((route) => {
    const { path: words = '', children = [] } = route;
    if (words === '**') return [];
    const path = words ? `${above}/${words}` : above;
    const visitor = userOf(route) ?? user;
    // A route that has no path but children is their frame.
    const isFrame = !words && children.length > 0;
    const isPage = Boolean(route.component ?? route.loadComponent) && !isFrame;
    return [...(isPage ? [pageAt(path || '/', visitor)] : []), ...pagesOf(children, path, visitor)];
  });
}

function pageAt(path: string, user: string | undefined): PageAddress {
  const address = calculators.test(path)
    ? path.replace(':topicID', '12')
    : path.replace(/:(\w+)/g, (_, name: string) => parameters[name] ?? anyId);
  const kind = path.replace(/^\/(b2b|b2c|quenby)(?=\/)/, '');
  const leader = kind === '/dashboard' ? 'manager' : user;
  const visitor = compliance.test(path) ? 'officer' : leader;
  return { path, kind, address, tenant: tenantOf(path), user: visitor };
}

function userOf({ canActivate = [], canActivateChild = [] }: Route): string | undefined {
  const guards: unknown[] = [...canActivate, ...canActivateChild];
  if (guards.includes(AdminGuard)) return 'admin';
  return guards.includes(AuthGuard) || guards.includes(mustSignIn) ? 'learner' : undefined;
}

function tenantOf(path: string): TenantKind {
  if (path.startsWith('/quenby')) return 'coaching';
  if (calculators.test(path) || compliance.test(path)) return 'calculator';
  return path.startsWith('/b2c') ? 'b2c' : 'b2b';
}
