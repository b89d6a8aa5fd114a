/*
 * Keeps one current live session and turns the service's callbacks into promises and two handlers.
 * Opening closes the previous session, loads the service's script if needed, attaches the
 * listeners and then connects; sending needs a session that was opened before. Both listeners
 * compare their own session with the current one, so events of a closed or replaced session are
 * dropped.
 */
import { DestroyRef, inject, Injectable } from '@angular/core';
import { ScriptLoaderService } from '#core/script-loader.service';
import type { LiveConnection, LiveFault, LiveParty, LiveService } from '#protocol/coaching/live';
import { environment } from '#protocol/environment';

export interface LiveHandlers {
  /** A message has come, maybe one's own. */
  heard(text: string, from: LiveParty, isOwn: boolean): void;
  /** The connection is gone. */
  lost(reason: string): void;
}

/** The only code that knows the outside service of live sessions. It ends with its page. */
@Injectable()
export class LiveSession {
  private readonly scripts = inject(ScriptLoaderService);
  private session?: LiveConnection;
  /**
   * Tells open() that the page went away while it was waiting for the script.
   */
  private isLeft = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.isLeft = true;
      this.close();
    });
  }

  async open(sessionID: string, token: string, handlers: LiveHandlers): Promise<void> {
    this.close();
    const service = await this.load();
    // Destroying the page closes just the session that exists by then, so one created afterwards
    // would stay connected. The promise still resolves here, though there is no session.
    if (this.isLeft) return;
    const session = service.createSession(environment.videoSession.API_KEY, sessionID);
    this.session = session;
    // Before it connects, or the first events are missed.
    session.on('signal:msg', ({ data = '', from }) => {
      const isOwn = from.connectionId === session.connection?.connectionId;
      // Blank text is dropped, as " " trims to "". Other text is handed on untrimmed, so " hi "
      // keeps its spaces.
      if (data.trim() && this.session === session) handlers.heard(data, from, isOwn);
    });
    session.on('sessionDisconnected', ({ reason }) => {
      if (this.session === session) handlers.lost(reason);
    });
    await settled((done) => session.connect(token, done));
  }

  async send(text: string): Promise<void> {
    const { session } = this;
    if (!session) throw new Error('There is no live session');
    await settled((done) => session.signal({ type: 'msg', data: text }, done));
  }

  close(): void {
    const { session } = this;
    // Cleared before disconnecting, so that an event caused by closing no longer matches the
    // current session and isn't reported as a loss.
    this.session = undefined;
    session?.disconnect();
  }

  private async load(): Promise<LiveService> {
    const known = () => (globalThis as { videoSession?: LiveService }).videoSession;
    if (!known()) await this.scripts.loadScript('body', environment.videoSession.scriptUrl, true);
    // Looked up again, since a script can finish loading without having set the global.
    const service = known();
    if (!service) throw new Error('The live service can’t be reached');
    return service;
  }
}

/**
 * Runs work that reports through a callback and gives a promise for it: a call without a fault
 * resolves, one with a fault rejects with its name and message.
 */
function settled(work: (done: (fault?: LiveFault) => void) => void): Promise<void> {
  return new Promise((resolve, reject) => {
    work((fault) => {
      if (fault) reject(new Error(`${fault.name}: ${fault.message}`));
      else resolve();
    });
  });
}
