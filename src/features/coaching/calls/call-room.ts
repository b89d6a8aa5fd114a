/*
 * Runs one call: it opens a live session, shows the user's own view and one for each other stream,
 * and lets the user reconnect or sign out. start gets the connection, attaches its events and
 * stores it, which makes the views appear, and then connects. The events keep the list of streams
 * up to date until a disconnection or an error leads to end, which clears the state and offers
 * another attempt. The signals session, streams and isOut decide what the template shows.
 */
import { Component, DestroyRef, inject, input, type OnInit, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { LoginService } from '#core/login.service';
import { MultiTenancy } from '#core/multi-tenancy';
import { openPage } from '#core/open-page';
import type { LiveConnection, LiveStream } from '#protocol/coaching/live';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { PageLink } from '#ui/page-link';
import { LiveSession } from '../live/live-session';
import { VideoSessionService } from '../live/video-session.service';
import { PublisherComponent } from './publisher.component';
import { SubscriberComponent } from './subscriber.component';

/** A call with the user himself and all others in it. */
@Component({
  selector: 'app-call-room',
  template: `
    <a appLink="/quenby/chat">{{ 'TO_CHAT' | translate }}</a>
    <h1>{{ title() | translate }}</h1>
    <p>{{ 'CALL_OPEN_TO_ALL' | translate }}</p>
    @if (isOut()) {
      <app-load-failed
        title="CALL_ENDED"
        text="CALL_ENDED_TEXT"
        button="CONNECT_AGAIN"
        (retry)="start()"
      />
    } @else if (session(); as session) {
      <div class="views">
        <app-publisher [session]="session" [mode]="kind()" (hasVideo)="tellVideo()" />
        @for (stream of streams(); track stream.streamId) {
          <app-subscriber
            [session]="session"
            [stream]="stream"
            [mode]="kind()"
            (hasVideo)="tellVideo()"
          />
        }
      </div>
      @if (!streams().length) {
        <p role="status">{{ 'CALL_ALONE' | translate }}</p>
      }
    } @else {
      <app-waiting lines="1" />
    }
    <div class="ways">
      <button class="ant-btn" type="button" (click)="logout()">{{ 'SIGN_OUT' | translate }}</button>
    </div>
  `,
  styles: `
    @layer page {
      .views {
        display: flex;
        flex-wrap: wrap;
        gap: var(--s2);
        margin-block: var(--s3);
      }
      .views > * {
        width: 250px;
      }
    }
  `,
  host: { '[attr.title]': 'null' }, // the title is shown within, not as a tooltip
  imports: [LoadFailed, PageLink, PublisherComponent, SubscriberComponent, TranslatePipe, Waiting],
  providers: [LiveSession, VideoSessionService],
})
export class CallRoom extends BaseComponent implements OnInit {
  private readonly life = inject(DestroyRef);
  private readonly loginService = inject(LoginService);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly videoSession = inject(VideoSessionService);

  readonly kind = input.required<'AUDIO' | 'VIDEO'>();
  readonly title = input.required<string>();

  protected readonly page = openPage('CallRoom', { menuRights: false });
  protected readonly session = signal<LiveConnection | undefined>(undefined);
  protected readonly streams = signal<readonly LiveStream[]>([]);
  /** Whether the call has ended, or couldn't begin. */
  protected readonly isOut = signal(false);

  /**
   * The required input kind has no value in the constructor yet, so the call starts here.
   */
  ngOnInit(): void {
    void this.start();
  }

  protected async start(): Promise<void> {
    // On a retry the session is unset, so this brings back the waiting sign.
    this.isOut.set(false);
    try {
      const session = await this.videoSession.initSession(this.kind());
      // Attached before connect is called, so that streams announced right after connecting are
      // not missed. Each change makes a new array, as the signal tells changes by identity.
      session.on('streamCreated', ({ stream }) => this.streams.update((all) => [...all, stream]));
      session.on('streamDestroyed', ({ stream }) =>
        this.streams.update((all) => all.filter(({ streamId }) => streamId !== stream.streamId)),
      );
      session.on('sessionDisconnected', () => {
        if (this.session() === session) this.end(); // else the call has ended already
      });
      // Set before connecting, so the views can appear while the connection is still being made.
      this.session.set(session);
      await this.videoSession.connect();
    } catch (error) {
      // An attempt can fail after the user has left the page, who then gets neither a report nor a
      // message.
      if (this.life.destroyed) return;
      this.page.report(error, 'initSession');
      this.end();
      // The page already offers the retry, so nothing waits for this message to be closed.
      void this._base._modalService.error('CALL_UNABLE');
    }
  }

  protected tellVideo(): void {
    this.page.tell('hasVideo', { hasVideo: { type: 'success', text: 'HAS_VIDEO', stays: 4000 } });
  }

  protected logout(): void {
    void this.page.run('logout', async () => {
      // The order counts: the device is reported while the user is still signed in, then the
      // session ends, the tenant is set up again, and the sign-in page opens last. A step that
      // throws keeps the later ones from running.
      await this._base._loggingService.setDeviceInfo('LOGOUT');
      await this.loginService.logout();
      await this.multiTenancy.initMultiTenancy(this.multiTenancy.domainName);
      await this._base._navigation.router.navigateByUrl('/quenby/login');
    });
  }

  /** Removes the views, which switches off camera and microphone. */
  private end(): void {
    this.session.set(undefined);
    this.streams.set([]);
    this.isOut.set(true);
  }
}
