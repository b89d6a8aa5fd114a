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
  /** The languages that it offers, by their files; all by default. */
  readonly languages?: readonly string[];
  readonly accounts: Account[];
  /** The people beside the accounts to try. They are made when they are first needed. */
  readonly staff: Account[];
  /** The pages that its administration's menu begins with. */
  readonly pages: readonly MenuPage[];
  /** Partners through whom visitors come, by name in lower case. */
  readonly partners: Readonly<Record<string, { readonly logoUrl: string }>>;
}

export interface Account {
  /** The secret that signs his requests after a sign-in by password. */
  password: string;
  /** The secret that signs his requests after a single sign-on. */
  ssoKey: string;
  state: 'active' | 'locked' | 'deactivated';
  /** Whether he still has to choose a password. */
  isNew?: boolean;
  /** Whether he has registered at the portal without entering the code from his mail. */
  isUnconfirmed?: boolean;
  /** Whether he can sign in at the portal only through a partner's page. */
  isOfPartner?: boolean;
  /** A distributor's numbers at the portal. */
  distributor?: {
    readonly ArnNumber: string;
    readonly ArnName: string;
    readonly EuinNumber: string;
  };
  /** First words of the addresses of his modules; all modules by default. */
  modules?: readonly string[];
  /** The file of his language; English by default. */
  language?: string;
  /** The day on which he joined, as the service writes it. */
  joined: string;
  /** Whether he joined after the demo began, so that he has no past records. */
  isNewcomer?: boolean;
  /** The manager that an administrator has entered for him: a code, a name or an e-mail address. */
  reportsTo?: string;
  /** His rights profiles, which say what he may do in the administration. */
  authorityIDs: readonly number[];
  /** His data as a sign-in tells them. */
  person: Person;
}

export type Person = Omit<UserRecord, 'Message' | 'userSSOKey'>;

/** All data of a running demo that subjects share. Each also keeps its own (`perTenant`). */
export interface World {
  readonly tenants: Tenant[];
  /** Sent mails, codes and text messages, newest last. */
  readonly outbox: Message[];
  /** Requests with their replies, newest last. */
  readonly journal: JournalEntry[];
  /** Faults for requests to come. */
  readonly faults: Fault[];
  /** Whether replies are written as untidily as the real service may write them. */
  isRough: boolean;
  /** The client's texts in a language; missing where their files can't be read. */
  readonly textsIn?: (language: string) => Readonly<Record<string, string>>;
  /** Changes each reply, as `offeringLess` does. */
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
  /** The text; in mails it is HTML. */
  readonly body: string;
}

export interface JournalEntry {
  readonly method: string;
  /** The path with its query. */
  readonly path: string;
  readonly headers: Readonly<Record<string, string>>;
  readonly body: unknown;
  readonly status: number;
  readonly reply: unknown;
}

/**
 * How the next requests to paths with this beginning go wrong. With status 200 they only take
 * longer.
 */
export interface Fault {
  readonly path: string;
  times: number;
  readonly status: number;
  /** Whether the request takes effect although its reply says that it failed. */
  readonly acts?: boolean;
  /** Words in place of the service's usual ones. The request still takes effect. */
  readonly says?: string;
  /** Milliseconds before the request takes effect. */
  readonly wait?: number;
  /** Milliseconds from then to the reply. */
  readonly delay: number;
}

export interface DemoRequest {
  readonly method: string;
  /** The full address, as the client sent it. */
  readonly url: string;
  /** Headers by their names in lower case. */
  readonly headers: Readonly<Record<string, string>>;
  /** What the body held: a JSON value, or form data. */
  readonly body: unknown;
  /** The file in the form data. */
  readonly file?: UploadedFile | undefined;
}

export interface DemoReply {
  readonly status: number;
  readonly body: unknown;
  /** Milliseconds until it is sent. */
  readonly delay?: number;
}

/** An error that refuses the request with a status. */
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
  /** The tenant's address as the client used it. */
  readonly origin: string;
  readonly query: URLSearchParams;
  readonly segment: string;
  readonly body: unknown;
  readonly file?: UploadedFile | undefined;
  /** The user who has signed the request; missing before a sign-in. */
  readonly account?: Account;
}

/** Replies by method and path. A path that ends in "/" also takes one more word. */
export type Replies = Record<string, (call: Call) => unknown>;

/** The replies on one subject, by who may ask for them. */
export interface Subject extends Partial<Record<Audience, Replies>> {
  /** The subject's pages in the administration. Each gets an entry in the menu. */
  readonly pages?: readonly MenuPage[];
  /** Pages and files that aren't part of the API. */
  readonly beside?: Pages;
}

/** A page of the administration with its entry in the menu. */
export interface MenuPage {
  readonly id: number;
  /** The address below the menu entry. */
  readonly address: string;
  readonly folder: string;
  readonly name: string;
  /** The module's name in requests that send its files. */
  readonly files?: string;
}

export type Audience =
  /** Requests without a signature. */
  | 'anybody'
  /** Requests without a signature that name an API id and its key. */
  | 'applications'
  /** All signed requests. */
  | 'signers'
  /** Requests that the client has signed, also before a sign-in. */
  | 'visitors'
  /** Signed-in users, and course windows, which don't have the user's secret. */
  | 'courseWindows'
  | 'users'
  | 'administrators';

/** A request that isn't for the API, but for another system, a script or an older page. */
export interface PageRequest {
  readonly method: string;
  readonly url: URL;
  /** Headers by their names in lower case. */
  readonly headers: Readonly<Record<string, string>>;
  /** The body as text. */
  readonly body: string;
  readonly tenant: Tenant;
  readonly world: World;
}

export interface PageReply {
  /** The status; 200 by default. */
  readonly status?: number;
  /** The content type; HTML by default. */
  readonly type?: string;
  readonly text?: string;
  readonly bytes?: Uint8Array;
  readonly headers?: Readonly<Record<string, string>>;
}

/**
 * Pages by method and path. A path that ends in "/" takes everything below it. If one returns
 * undefined, the next nearest is asked.
 */
export type Pages = Record<string, (visit: PageRequest) => PageReply | undefined>;
