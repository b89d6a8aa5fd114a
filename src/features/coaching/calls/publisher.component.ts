/*
 * Shows the user's own camera or microphone in a call and sends it to the live session. After the
 * first render create() builds the view with the sound and picture settings that mode asks for,
 * then publish() hands it to the session, at once if that is connected and again whenever it
 * reports a connection. The parent hears through hasVideo that a picture is being sent; without
 * one, a still picture fills the view. Destroying the component withdraws and destroys the view,
 * and isGone silences whatever finishes later.
 */
import {
  afterNextRender,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ModalService } from '#core/modal.service';
import type { LiveConnection, LiveView } from '#protocol/coaching/live';
import { environment } from '#protocol/environment';
import { settled } from '../live/live-session';
import { VideoSessionService } from '../live/video-session.service';
import { flagsOf, missingDevice, viewSize } from './call-views';

/** The user's own camera or microphone, which are switched off with this view. */
@Component({
  selector: 'app-publisher',
  template: `
    <div #publisherDiv></div>
    @if (problem(); as text) {
      <p role="alert">{{ text | translate }}</p>
    }
  `,
  imports: [TranslatePipe],
})
export class PublisherComponent {
  private readonly modalService = inject(ModalService);
  private readonly videoSession = inject(VideoSessionService);
  private readonly element = viewChild.required<ElementRef<HTMLElement>>('publisherDiv');

  readonly session = input<LiveConnection>();
  readonly mode = input('');
  readonly hasVideo = output();

  protected readonly problem = signal('');
  protected readonly publishing = signal(false);
  private publisher?: LiveView;
  private isGone = false;

  constructor() {
    afterNextRender(() => void this.create());
    inject(DestroyRef).onDestroy(() => {
      this.isGone = true;
      if (!this.publisher) return;
      this.session()?.unpublish(this.publisher);
      this.publisher.destroy();
    });
  }

  async publish(): Promise<void> {
    const { publisher } = this;
    const session = this.session();
    if (!publisher || !session || this.isGone) return;
    try {
      await settled((done) => session.publish(publisher, done));
      this.publishing.set(true);
      if (publisher.stream?.hasVideo) this.hasVideo.emit();
      else publisher.setBackgroundImage(environment.voicePictureUrl);
    } catch (error) {
      this.tell(error as Error);
    }
  }

  private async create(): Promise<void> {
    // Browsers leave out mediaDevices on pages that were not loaded securely, so no view could be
    // made there.
    if (!('mediaDevices' in navigator)) {
      this.problem.set('CALL_NEEDS_HTTPS');
      return;
    }
    const { audio, video } = flagsOf(this.mode());
    // A flag that is undefined adds no key at all, which leaves the choice to the library.
    const options = {
      ...viewSize,
      showControls: true,
      ...(audio !== undefined && { publishAudio: audio }),
      ...(video !== undefined && { publishVideo: video }),
      name: 'Publisher',
    };
    const element = this.element().nativeElement;
    try {
      // The view is stored as soon as createPublisher returns, not when done is called, so the
      // catch below and the destroy handler can reach one that is still starting.
      await settled((done) => {
        this.publisher = this.videoSession.getOT().createPublisher(element, options, done);
      });
    } catch (error) {
      this.publisher?.destroy(); // it shows nothing
      // Without this, the destroy handler would unpublish and destroy the same view a second time.
      this.publisher = undefined;
      this.tell(error as Error);
      return;
    }
    const session = this.session();
    if (session?.isConnected()) void this.publish();
    session?.on('sessionConnected', () => void this.publish());
  }

  private tell(error: Error): void {
    if (this.isGone) return;
    const text = missingDevice(error);
    if (text) this.problem.set(text);
    else void this.modalService.error(error.message);
  }
}
