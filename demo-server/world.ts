/** A tenant, found by its loopback address. */
export interface Tenant {
  readonly host: string;
  readonly domainID: number;
  readonly settings: Record<string, string>;
}

/** All that the stand-in server remembers. */
export interface World {
  readonly tenants: Tenant[];
}

export interface DemoRequest {
  readonly method: string;
  /** The full address, as the client sent it. */
  readonly url: string;
  /** Names in lower case. */
  readonly headers: Readonly<Record<string, string>>;
  /** What the JSON body held. */
  readonly body: unknown;
}

export interface DemoReply {
  readonly status: number;
  readonly body: unknown;
}

export interface Call {
  readonly world: World;
  readonly tenant: Tenant;
  readonly query: URLSearchParams;
  readonly segment: string;
  readonly body: unknown;
}

/** Replies by method and path. A path that ends in "/" takes one more segment. */
export type Replies = Record<string, (call: Call) => unknown>;
