import { HttpClient } from '@angular/common/http';
import { DestroyRef, inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ScriptLoaderService } from '#core/script-loader.service';
import type {
  LiveConnection,
  LiveCredentials,
  LiveFault,
  LiveParty,
  LiveService,
  SessionReply,
} from '#protocol/coaching/live';
import { environment } from '#protocol/environment';

export interface LiveHandlers {
  /** Called when a message has arrived, which may be the user's own. */
  heard(text: string, from: LiveParty, isOwn: boolean): void;
  /** Called when the connection is lost. */
  lost(reason: string): void;
}

interface Unsent {
  readonly text: string;
  readonly resolve: () => void;
  readonly reject: (reason: Error) => void;
}

/**
 * The connection to the live service. It ends with the page, and no other code uses the service.
 */
@Injectable()
export class LiveSession {
  private readonly http = inject(HttpClient);
  private readonly scripts = inject(ScriptLoaderService);
  private connection?: LiveConnection;
  private token = '';
  private isLeft = false;
  /** Messages that aren't sent yet, oldest first. */
  private readonly unsent = new Set<Unsent>();

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.isLeft = true;
      this.close();
    });
  }

  /** The live service's script, which has loaded once a session was created. */
  get service(): LiveService {
    const { videoSession } = globalThis as { videoSession?: LiveService };
    if (!videoSession) throw new Error('The live service can’t be reached');
    return videoSession;
  }

  get session(): LiveConnection | undefined {
    return this.connection;
  }

  /** Creates a session, in place of the one before. */
  async create(apiKey: string, sessionID: string, token: string): Promise<LiveConnection> {
    const { videoSessionScriptUrl } = environment;
    if (!('videoSession' in globalThis)) {
      await this.scripts.loadScript('body', videoSessionScriptUrl, true);
    }
    const session = this.service.createSession(apiKey, sessionID);
    this.close();
    this.connection = session;
    this.token = token;
    return session;
  }

  /** Creates a session with these keys. If one is missing, the session server is asked for all. */
  async createBy(credentials: LiveCredentials): Promise<LiveConnection> {
    const { API_KEY, SAMPLE_SERVER_BASE_URL, SESSION_ID, TOKEN } = credentials;
    if (API_KEY && SESSION_ID && TOKEN) return this.create(API_KEY, SESSION_ID, TOKEN);
    const { href } = new URL(`${SAMPLE_SERVER_BASE_URL}/session`, location.origin);
    const reply = await firstValueFrom(this.http.get<SessionReply | null>(href));
    if (!reply?.token) throw new Error('The session server gave no token');
    return this.create(reply.apiKey, reply.sessionId, reply.token);
  }

  /** Connects to the session. Listeners must be added before, or they miss the first events. */
  async connect(): Promise<LiveConnection> {
    const { connection, token } = this;
    if (!connection) throw new Error('There is no live session');
    // If the user has left the page meanwhile, the session isn't joined.
    if (!this.isLeft) await settled((done) => connection.connect(token, done));
    return connection;
  }

  async open(sessionID: string, token: string, handlers: LiveHandlers): Promise<void> {
    const session = await this.create(environment.VideoSessionConfig.API_KEY, sessionID, token);
    session.on('signal:msg', ({ data = '', from }) => {
      if (this.connection !== session) return;
      const isOwn = from.connectionId === session.connection?.connectionId;
      if (isOwn) this.arrived(data);
      if (data.trim()) handlers.heard(data, from, isOwn);
    });
    session.on('sessionDisconnected', ({ reason }) => {
      if (this.connection !== session) return;
      this.dropUnsent();
      handlers.lost(reason);
    });
    await this.connect();
  }

  async send(text: string): Promise<void> {
    const { connection } = this;
    if (!connection) throw new Error('There is no live session');
    await new Promise<void>((resolve, reject) => {
      const message = { text, resolve, reject };
      this.unsent.add(message);
      settled((done) => connection.signal({ type: 'msg', data: text }, done))
        .then(resolve, reject)
        .finally(() => this.unsent.delete(message));
    });
  }

  /**
   * Marks a message as sent when it comes back, since the service's own reply may get lost with the
   * connection.
   */
  private arrived(text: string): void {
    const message = [...this.unsent].find((one) => one.text === text);
    if (!message) return;
    this.unsent.delete(message);
    message.resolve();
  }

  /** Gives up messages that weren't sent, since the service won't reply for them any more. */
  private dropUnsent(): void {
    for (const { reject } of this.unsent) reject(new Error('The connection has ended'));
  }

  private close(): void {
    const { connection } = this;
    this.connection = undefined;
    this.dropUnsent();
    connection?.disconnect();
  }
}

/** Waits for the live service. If it fails, the error keeps the service's name for it. */
export function settled(work: (done: (fault?: LiveFault) => void) => void): Promise<void> {
  return new Promise((resolve, reject) => {
    work((fault) => {
      if (fault) reject(Object.assign(new Error(fault.message), { name: fault.name }));
      else resolve();
    });
  });
}
