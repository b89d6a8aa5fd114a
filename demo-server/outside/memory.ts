import { perWorld } from '#demo-server/memory';
import { demoRegister } from '#demo-server/outside/demo-register';
import { demoLinks, type Member } from '#demo-server/outside/members';
import type { PageRequest, Tenant } from '#demo-server/world';
import type { ReferenceRow } from '#protocol/sign-in/jwt-sign-on';
import type { LinkedInPost } from '#protocol/sign-in/social-sign-in';

/** To whom a code was given, for a while. */
interface Grant {
  readonly client: string;
  readonly redirect: string;
  /** In milliseconds since 1970. */
  readonly ends: number;
}

/** What the ADFS tells whoever brings the code for it. */
interface AdfsGrant extends Grant {
  readonly audience: string;
  readonly email: string;
}

interface MemberGrant extends Grant {
  readonly member: Member;
}

export interface DeepLink {
  readonly userID: number;
  readonly page: readonly string[];
  /** Signs its user in, once. */
  signsIn: boolean;
  isOpened: boolean;
}

/** What the outside services remember. */
interface OutsideMemory {
  /** By code, which leaves with its first use. */
  readonly adfsGrants: Map<string, AdfsGrant>;
  /** What a token exchange brought, for the phone that waits for it, by device id. */
  readonly phoneTokens: Map<string, string>;
  /** By code, which leaves with its first use. */
  readonly memberGrants: Map<string, MemberGrant>;
  /** Members' ids by access token. */
  readonly memberTokens: Map<string, string>;
  /** Pictures for posts by the address that they are sent to; the certificate is "" until then. */
  readonly pictures: Map<string, { readonly asset: string; certificate: string }>;
  readonly posts: LinkedInPost[];
  /** Until when somebody's proof of who he is counts, by tenant and e-mail address or what else. */
  readonly vouched: Map<string, number>;
  /** What the industry's register knows of people. */
  readonly register: readonly ReferenceRow[];
  /** Ids in links that sign somebody in once, with his user id. */
  readonly signOnIds: Map<string, number>;
  /** What the links in mails stand for, by their id. */
  readonly deepLinks: Map<string, DeepLink>;
  /** Ids in links of confirmation mails, with the user id. */
  readonly confirmations: Map<string, number>;
  /** Each is good for one sign-on. */
  readonly signOnTokens: Set<string>;
  /** User codes, by identity provider and the name there. */
  readonly links: Map<string, string>;
  /** The authentication service's own passwords, by user id. */
  readonly passwords: Map<number, string>;
}

function outsideMemory(tenants: readonly Tenant[]): OutsideMemory {
  const accounts = tenants.flatMap((tenant) => tenant.accounts);
  return {
    adfsGrants: new Map(),
    memberGrants: new Map(),
    memberTokens: new Map(),
    pictures: new Map(),
    posts: [],
    phoneTokens: new Map(),
    vouched: new Map(),
    register: demoRegister(),
    signOnIds: new Map(),
    deepLinks: new Map([['demo', { userID: 0, page: ['index'], signsIn: false, isOpened: false }]]),
    confirmations: new Map([['demo', 0]]),
    signOnTokens: new Set(),
    links: demoLinks(tenants),
    passwords: new Map(accounts.map(({ person, password }) => [person.id, password])),
  };
}

export const outsideOf = perWorld(outsideMemory);

type Site = Pick<PageRequest, 'tenant' | 'world'>;

const entry = ({ tenant }: Site, what: string) => `${tenant.domainID} ${what.toLowerCase()}`;

/** Believes for some minutes, at this tenant, what was just proven. */
export function vouchFor(site: Site, what: string): void {
  outsideOf(site.world).vouched.set(entry(site, what), Date.now() + 5 * 60_000);
}

export function isVouched(site: Site, what: string): boolean {
  return (outsideOf(site.world).vouched.get(entry(site, what)) ?? 0) > Date.now();
}

/** What counts once is forgotten with its use. */
export function forgetProof(site: Site, what: string): void {
  outsideOf(site.world).vouched.delete(entry(site, what));
}
