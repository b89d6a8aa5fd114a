import { perWorld } from '#demo-server/memory';
import { demoRegister } from '#demo-server/outside/demo-register';
import { demoLinks, type Member } from '#demo-server/outside/members';
import type { PageRequest, Tenant } from '#demo-server/world';
import type { ReferenceRow } from '#protocol/sign-in/jwt-sign-on';
import type { LinkedInPost } from '#protocol/sign-in/social-sign-in';

/** A code for a sign-in, with the client that may use it for a while. */
interface Grant {
  readonly client: string;
  readonly redirect: string;
  /** When the code ends, in milliseconds since 1970. */
  readonly ends: number;
}

/** A code of the ADFS, with what the token for it will say. */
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
  /** Whether the link still signs its user in, which it does once. */
  signsIn: boolean;
  isOpened: boolean;
}

/** All data that the outside services keep. */
interface OutsideMemory {
  /** Codes of the ADFS. Each is removed when it is used. */
  readonly adfsGrants: Map<string, AdfsGrant>;
  /** What a token exchange brought, for the phone that waits for it, by device id. */
  readonly phoneTokens: Map<string, string>;
  /** Codes for members of other services. Each is removed when it is used. */
  readonly memberGrants: Map<string, MemberGrant>;
  /** Members' ids by access token. */
  readonly memberTokens: Map<string, string>;
  /** Pictures for posts by the address that they are sent to; the certificate is "" until then. */
  readonly pictures: Map<string, { readonly asset: string; certificate: string }>;
  readonly posts: LinkedInPost[];
  /**
   * Until when the proof of somebody's identity counts, by tenant and e-mail address or the like.
   */
  readonly vouched: Map<string, number>;
  /** The industry's register of people. */
  readonly register: readonly ReferenceRow[];
  /** User ids by the ids in links that sign somebody in once. */
  readonly signOnIds: Map<string, number>;
  /** Where the links in mails lead, by their ids. */
  readonly deepLinks: Map<string, DeepLink>;
  /** User ids by the ids in links of confirmation mails. */
  readonly confirmations: Map<string, number>;
  /** Tokens that are each good for one sign-on. */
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

/** Notes that somebody has proved his identity at this tenant, which counts for some minutes. */
export function vouchFor(site: Site, what: string): void {
  outsideOf(site.world).vouched.set(entry(site, what), Date.now() + 5 * 60_000);
}

export function isVouched(site: Site, what: string): boolean {
  return (outsideOf(site.world).vouched.get(entry(site, what)) ?? 0) > Date.now();
}

/** Removes a proof after its use, since it counts only once. */
export function forgetProof(site: Site, what: string): void {
  outsideOf(site.world).vouched.delete(entry(site, what));
}
