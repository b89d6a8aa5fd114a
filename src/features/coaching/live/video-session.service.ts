import { inject, Injectable } from '@angular/core';
import type { LiveConnection, LiveCredentials, LiveService } from '#protocol/coaching/live';
import { environment } from '#protocol/environment';
import { LiveSession } from './live-session';

const sets: Readonly<Partial<Record<string, LiveCredentials>>> = environment.videoSessions;

/**
 * Creates sessions of a kind: "TEXT", "AUDIO" or "VIDEO". Any other word stands for the default
 * one.
 */
@Injectable()
export class VideoSessionService {
  private readonly live = inject(LiveSession);

  getOT(): LiveService {
    return this.live.service;
  }

  /** Creates a session. It isn't connected yet, so that listeners can be added first. */
  initSession(kind = 'DEFAULT'): Promise<LiveConnection> {
    return this.live.createBy(sets[kind] ?? environment.videoSessions.DEFAULT);
  }

  connect(): Promise<LiveConnection> {
    return this.live.connect();
  }
}
