/** An error of the live service. `name` is the browser's for a missing device or permission. */
export interface LiveFault {
  readonly name: string;
  readonly message: string;
}

type Done = (fault?: LiveFault) => void;

/** A participant of a session. */
export interface LiveParty {
  readonly connectionId: string;
  /** Milliseconds, as a number. */
  readonly creationTime: number;
}

/** The sound and picture that a participant sends. */
export interface LiveStream {
  readonly streamId: string;
  hasAudio: boolean;
  hasVideo: boolean;
}

/** The events of a session. New participants also get events for streams that are there already. */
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
  /** The participant's name, which is shown and read out. */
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

/** The place in the page where a stream plays. */
export interface LiveView {
  /** The stream; missing until it has started. */
  readonly stream?: LiveStream;
  setBackgroundImage(address: string): void;
  /** Removes the view, and switches off its camera and microphone. */
  destroy(): void;
}

/** A session that isn't connected yet. */
export interface LiveConnection {
  /** The page's own participant; missing until it is connected. */
  readonly connection?: LiveParty;
  isConnected(): boolean;
  /** Several may listen to the same. */
  on<Name extends keyof LiveEvents>(name: Name, handler: (event: LiveEvents[Name]) => void): void;
  connect(token: string, done: Done): void;
  /** Sends data to everybody in the session, the sender included. */
  signal(signal: { readonly type: 'msg'; readonly data: string }, done: Done): void;
  publish(publisher: LiveView, done: Done): void;
  unpublish(publisher: LiveView): void;
  /** Shows a stream in the page, at the end of this element. */
  subscribe(stream: LiveStream, element: object, options: SubscriberOptions, done: Done): LiveView;
  disconnect(): void;
}

/**
 * The global `videoSession` that the live service's script defines. To use another service, write a
 * script that offers the same, and set its address.
 */
export interface LiveService {
  createSession(apiKey: string, sessionId: string): LiveConnection;
  /** Shows the user's own camera, or stands for his microphone. */
  createPublisher(element: object, options: PublisherOptions, done: Done): LiveView;
}

/** The keys for a session. If one is missing, the session server is asked for them. */
export interface LiveCredentials {
  readonly SAMPLE_SERVER_BASE_URL: string;
  readonly API_KEY: string;
  readonly SESSION_ID: string;
  readonly TOKEN: string;
}

/** The reply of the session server. */
export interface SessionReply {
  readonly apiKey: string;
  readonly sessionId: string;
  readonly token: string;
}
