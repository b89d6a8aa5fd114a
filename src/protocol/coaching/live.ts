/** Why the live service didn't do something. */
export interface LiveFault {
  readonly name: string;
  readonly message: string;
}

type Done = (fault?: LiveFault) => void;

/** One of those who take part in a session. */
export interface LiveParty {
  readonly connectionId: string;
  /** Milliseconds, as a number. */
  readonly creationTime: number;
}

/** Everything that a session tells. */
export interface LiveEvents {
  readonly 'signal:msg': { readonly data?: string; readonly from: LiveParty };
  readonly sessionDisconnected: { readonly reason: string };
}

/** A session of the live service, not connected yet. */
export interface LiveConnection {
  /** The page's own connection, once there is one. */
  readonly connection?: LiveParty;
  on<Name extends keyof LiveEvents>(name: Name, handler: (event: LiveEvents[Name]) => void): void;
  connect(token: string, done: Done): void;
  /** Reaches everybody in the session, the sender too. */
  signal(signal: { readonly type: 'msg'; readonly data: string }, done: Done): void;
  disconnect(): void;
}

/**
 * What the script of the live service leaves as `videoSession`. For another service somebody writes
 * such a script over its own client, and sets the script's address.
 */
export interface LiveService {
  createSession(apiKey: string, sessionId: string): LiveConnection;
}
