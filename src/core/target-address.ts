import type { Params } from '@angular/router';
import { pathSide } from '#protocol/page-address';

/** A word, a number or an id of an address; an object holds matrix parameters. */
export type Segment = string | number | Params;

/** Where the user is now: it completes the short address that a page navigates to. */
export interface Standpoint {
  /** The tenant's business model. */
  readonly model: string;
  /** The path of the page that shows. */
  readonly path: string;
  /** Inside the older administration page, whose addresses have no prefix. */
  readonly isFramed: boolean;
}

/** Words of addresses that stand alone, not below the business model or a menu entry. */
const ownWay =
  /^b2[bc]|quenby|login|logout|sso|rootederror|redirect|www|jwtauthenticate|deeplinkurl|setnewpassword|learningpathsummaryreport/;
const ownPaths = ['changepassword', 'managepassword', 'passwordmanagement', 'forgotpassword'];

/** Completes a page's short address with the business model or the menu entry. */
export function targetAddress(segments: readonly Segment[], from: Standpoint): Segment[] {
  const [first = '', ...others] = segments;
  // Only the first segment may hold several words.
  const words = typeof first === 'string' ? first.split('/').filter(Boolean) : [first];
  const wanted = [...words, ...others];
  const path = wanted.every(isWord) ? wanted.join('/') : '';
  const hasOwnWay =
    ownPaths.includes(path) || wanted.some((one) => isWord(one) && ownWay.test(one));
  const isForSignedIn = path === 'passwordmanagement/changepassword';
  if ((hasOwnWay || from.isFramed) && !isForSignedIn) return withoutRepeats(wanted);
  const isAdmin = pathSide(from.path) === 'admin' && path !== 'index';
  return withoutRepeats(isAdmin ? inAdministration(wanted, from.path) : [from.model, ...wanted]);
}

/** Drops words that came before. Numbers and ids may be equal. */
export function withoutRepeats(segments: readonly Segment[]): Segment[] {
  return segments.filter((one, i) => !isWord(one) || segments.indexOf(one) === i);
}

/** Pages that an administration page opens stay below its menu entry. */
function inAdministration(wanted: readonly Segment[], path: string): Segment[] {
  const words = wanted[0] === 'admin' ? wanted.slice(1) : wanted;
  const menuID = /\/subpagelist\/([^/]+)/.exec(path)?.[1];
  const hasEntry = !menuID || words[0] === 'subpagelist' || words[0] === 'search';
  return ['admin', ...(hasEntry ? [] : ['subpagelist', menuID]), ...words];
}

/** Encrypted ids may hold any word by chance, but always capitals or digits too. */
function isWord(segment: Segment): segment is string {
  return typeof segment === 'string' && /^(b2[bc])?[a-z]*$/.test(segment);
}
