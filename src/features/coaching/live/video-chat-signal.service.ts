/*
 * Connects a plain HTML form in the page to the live session: a submit sends the text of the field
 * through LiveSession, which holds the connection. Creating the session doesn't connect it.
 */
import { DOCUMENT, inject, Injectable } from '@angular/core';
import type { LiveConnection } from '#protocol/coaching/live';
import { environment } from '#protocol/environment';
import { LiveSession } from './live-session';

/** Sends the text of the page's own form, by a session from the build's settings. */
@Injectable()
export class VideoChatSignalService {
  private readonly document = inject(DOCUMENT);
  private readonly live = inject(LiveSession);

  initSession(): Promise<LiveConnection> {
    const session = this.live.createBy(environment.VideoSessionConfig);
    this.fnInitEvents();
    return session;
  }

  /**
   * The form and field are looked up once, so they must be in the page by now.
   */
  fnInitEvents(): void {
    const field = this.document.querySelector<HTMLInputElement>('#msgTxt');
    this.document.querySelector('form')?.addEventListener('submit', (event) => {
      // Otherwise the browser would submit the form itself and load a new page.
      event.preventDefault();
      if (field) void this.send(field);
    });
  }

  private async send(field: HTMLInputElement): Promise<void> {
    try {
      await this.live.send(field.value);
      // Reached only after a successful send, so a failed text stays for another try.
      field.value = '';
    } catch (error) {
      const { message, name } = error as Error;
      console.error('Error sending signal:', name, message);
    }
  }
}
