import type { UserRecord } from '#protocol/sign-in/user-record';

/** The settings of a tenant; a check box has a value for each of its ticks. */
export type Settings = Record<string, string | readonly string[]>;

export type TenantKind =
  'b2b' | 'b2c' | 'investors' | 'single' | 'external' | 'coaching' | 'calculator' | 'signup';

/** A tenant, found by its loopback address. */
export interface Tenant {
  readonly kind: TenantKind;
  readonly host: string;
  readonly domainID: number;
  readonly name: string;
  readonly settings: Settings;
  /** The languages that it offers, by their files; all unless given. */
  readonly languages?: readonly string[];
  readonly accounts: Account[];
  /** Everybody else whom administrators find; built when first asked for. */
  readonly staff: Account[];
  /** The pages that its administration's menu begins with. */
  readonly pages: readonly MenuPage[];
  /** Partners through whom visitors come, by name in lower case. */
  readonly partners: Readonly<Record<string, { readonly logoUrl: string }>>;
}

export interface Account {
  /** What signs the requests of somebody who gave his password. */
  password: string;
  /** What signs the requests of somebody who came by single sign-on. */
  ssoKey: string;
  state: 'active' | 'locked' | 'deactivated';
  /** He has yet to choose a password. */
  isNew?: boolean;
  /** He has registered at the portal, but not typed the code that he was sent. */
  isUnconfirmed?: boolean;
  /** He signs in at the portal through a partner's page only. */
  isOfPartner?: boolean;
  /** The numbers by which the portal knows a distributor. */
  distributor?: {
    readonly ArnNumber: string;
    readonly ArnName: string;
    readonly EuinNumber: string;
  };
  /** The first words of his modules, unless he has them all. */
  modules?: readonly string[];
  /** The file of the language that he has chosen; English unless given. */
  language?: string;
  /** The day he joined, as the service writes it. */
  joined: string;
  /** He came after the demo began: nothing lies behind him. */
  isNewcomer?: boolean;
  /** Whom he reports to, as an administrator has typed it: a code, a name or an e-mail address. */
  reportsTo?: string;
  /** The rights profiles that say what he may do in the administration. */
  authorityIDs: readonly number[];
  /** Who it is, as a sign-in tells it. */
  person: Person;
}

export type Person = Omit<UserRecord, 'Message' | 'userSSOKey'>;

/** What all subjects share; each keeps its own things beside itself. */
export interface World {
  readonly tenants: Tenant[];
  /** Mails, codes and text messages, newest last. */
  readonly outbox: Message[];
  /** What clients asked and were told, newest last. */
  readonly journal: JournalEntry[];
  /** Failures to come. */
  readonly faults: Fault[];
  /** Whether replies are written as untidily as the real service may write them. */
  isRough: boolean;
  /** The client's own texts in a language, where their files can be read. */
  readonly textsIn?: (language: string) => Readonly<Record<string, string>>;
  /** Another way in which replies are told, such as `offeringLess`. */
  retold?: ((reply: unknown, method: string) => unknown) | undefined;
}

export interface UploadedFile {
  readonly name: string;
  readonly type: string;
  readonly bytes: Uint8Array<ArrayBuffer>;
}

export interface Message {
  readonly kind: 'mail' | 'text';
  readonly to: string;
  readonly subject: string;
  /** HTML in mails. */
  readonly body: string;
}

export interface JournalEntry {
  readonly method: string;
  /** With its query. */
  readonly path: string;
  readonly headers: Readonly<Record<string, string>>;
  readonly body: unknown;
  readonly status: number;
  readonly reply: unknown;
}

/** How the next requests whose path begins like this go wrong. With status 200 they only take longer. */
export interface Fault {
  readonly path: string;
  times: number;
  readonly status: number;
  /** Whether the request does its work all the same, and only the reply says otherwise. */
  readonly acts?: boolean;
  /** What the service says in place of its usual word. The request still does its work. */
  readonly says?: string;
  /** Milliseconds before the request does its work. */
  readonly wait?: number;
  /** Milliseconds between that and the reply. */
  readonly delay: number;
}

export interface DemoRequest {
  readonly method: string;
  /** The full address, as the client sent it. */
  readonly url: string;
  /** Names in lower case. */
  readonly headers: Readonly<Record<string, string>>;
  /** What the body held: a JSON value, or form data. */
  readonly body: unknown;
  /** The file in the form data. */
  readonly file?: UploadedFile | undefined;
}

export interface DemoReply {
  readonly status: number;
  readonly body: unknown;
  /** Milliseconds that it takes. */
  readonly delay?: number;
}

/** Thrown by a reply that isn't given. */
export class Refusal extends Error {
  readonly status: number;

  constructor(status = 403) {
    super(`Refused with ${status}`);
    this.status = status;
  }
}

export interface Call {
  readonly world: World;
  readonly tenant: Tenant;
  /** The tenant's address, as the client reached it. */
  readonly origin: string;
  readonly query: URLSearchParams;
  readonly segment: string;
  readonly body: unknown;
  readonly file?: UploadedFile | undefined;
  /** Who signed the request; nobody before a sign-in. */
  readonly account?: Account;
}

/** Replies by method and path. A path that ends in "/" takes one more segment. */
export type Replies = Record<string, (call: Call) => unknown>;

/** What the service answers on one subject, by who may ask. */
export interface Subject extends Partial<Record<Audience, Replies>> {
  /** The administration's pages for it; each gets an entry in the menu. */
  readonly pages?: readonly MenuPage[];
  /** What it serves beside the API. */
  readonly beside?: Pages;
}

/** A page of the administration with its entry in the menu. */
export interface MenuPage {
  readonly id: number;
  /** Below the menu entry. */
  readonly address: string;
  readonly folder: string;
  readonly name: string;
  /** The module name under which it sends files. */
  readonly files?: string;
}

export type Audience =
  /** Nobody has to say who he is. */
  | 'anybody'
  /** An unsigned request that names an API id and its key. */
  | 'applications'
  /** Any signed request. */
  | 'signers'
  /** A signed request of the client, before a sign-in too. */
  | 'visitors'
  /** A user, also by the window of a course, which has no secret of his to sign with. */
  | 'courseWindows'
  | 'users'
  | 'administrators';

/** A visit to a page that is not the API: another system, a script, an older page. */
export interface PageRequest {
  readonly method: string;
  readonly url: URL;
  /** Names in lower case. */
  readonly headers: Readonly<Record<string, string>>;
  /** The body as it came. */
  readonly body: string;
  readonly tenant: Tenant;
  readonly world: World;
}

export interface PageReply {
  /** 200 unless given. */
  readonly status?: number;
  /** The content type; HTML unless given. */
  readonly type?: string;
  readonly text?: string;
  readonly bytes?: Uint8Array;
  readonly headers?: Readonly<Record<string, string>>;
}

/**
 * Pages by method and path. A path that ends in "/" takes everything below it.
 * One that answers nothing leaves the visit to the next.
 */
export type Pages = Record<string, (visit: PageRequest) => PageReply | undefined>;
