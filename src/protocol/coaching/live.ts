/** Why the live service didn't do something; `name` is the browser's own for a missing device or permission. */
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

/** Sound and picture of somebody in a session. */
export interface LiveStream {
  readonly streamId: string;
  hasAudio: boolean;
  hasVideo: boolean;
}

/** Everything that a session tells. Streams that are there already are told to whoever comes. */
export interface LiveEvents {
  readonly 'signal:msg': { readonly data?: string; readonly from: LiveParty };
  readonly sessionConnected: object;
  readonly sessionDisconnected: { readonly reason: string };
  readonly streamCreated: { readonly stream: LiveStream };
  readonly streamDestroyed: { readonly stream: LiveStream };
}

export interface LiveViewOptions {
  readonly insertMode: 'append';
  readonly width: number;
  readonly height: number;
  readonly showControls?: boolean;
  /** Whose it is, as people read or hear it. */
  readonly name: string;
}

interface PublisherOptions extends LiveViewOptions {
  readonly publishAudio?: boolean;
  readonly publishVideo?: boolean;
}

interface SubscriberOptions extends LiveViewOptions {
  readonly subscribeToAudio?: boolean;
  readonly subscribeToVideo?: boolean;
}

/** Where a stream is seen and heard. */
export interface LiveView {
  /** Once it flows. */
  readonly stream?: LiveStream;
  setBackgroundImage(address: string): void;
  /** Takes the view away; a publisher's camera and microphone end. */
  destroy(): void;
}

/** A session of the live service, not connected yet. */
export interface LiveConnection {
  /** The page's own connection, once there is one. */
  readonly connection?: LiveParty;
  isConnected(): boolean;
  /** Several may listen to the same. */
  on<Name extends keyof LiveEvents>(name: Name, handler: (event: LiveEvents[Name]) => void): void;
  connect(token: string, done: Done): void;
  /** Reaches everybody in the session, the sender too. */
  signal(signal: { readonly type: 'msg'; readonly data: string }, done: Done): void;
  publish(publisher: LiveView, done: Done): void;
  unpublish(publisher: LiveView): void;
  /** Shows a stream at the end of this element of the page. */
  subscribe(stream: LiveStream, element: object, options: SubscriberOptions, done: Done): LiveView;
  disconnect(): void;
}

/**
 * What the script of the live service leaves as `videoSession`. For another service somebody writes
 * such a script over its own client, and sets the script's address.
 */
export interface LiveService {
  createSession(apiKey: string, sessionId: string): LiveConnection;
  /** Shows the own camera, or stands for the microphone. */
  createPublisher(element: object, options: PublisherOptions, done: Done): LiveView;
}

/** What lets somebody into a session; one that lacks anything asks the session server for all. */
export interface LiveCredentials {
  readonly SAMPLE_SERVER_BASE_URL: string;
  readonly API_KEY: string;
  readonly SESSION_ID: string;
  readonly TOKEN: string;
}

/** What a session server answers. */
export interface SessionReply {
  readonly apiKey: string;
  readonly sessionId: string;
  readonly token: string;
}
