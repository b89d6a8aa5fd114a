/*
 * Shows the stream of one other participant inside the component's own element. After the first
 * render it subscribes through the session with the sound and picture that mode asks for, then
 * either emits hasVideo or sets a still picture. Destroying the component destroys the view, and
 * isGone keeps a late answer from opening a dialog or emitting.
 */
import {
  afterNextRender,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { ModalService } from '#core/modal.service';
import type { LiveConnection, LiveStream, LiveView } from '#protocol/coaching/live';
import { environment } from '#protocol/environment';
import { settled } from '../live/live-session';
import { flagsOf, viewSize } from './call-views';

/** Another participant of the call. */
@Component({ selector: 'app-subscriber', template: '<div #subscriberDiv></div>' })
export class SubscriberComponent {
  private readonly modalService = inject(ModalService);
  private readonly element = viewChild.required<ElementRef<HTMLElement>>('subscriberDiv');

  readonly session = input.required<LiveConnection>();
  readonly stream = input.required<LiveStream>();
  readonly mode = input('');
  readonly hasVideo = output();

  private view?: LiveView;
  private isGone = false;

  constructor() {
    afterNextRender(() => void this.subscribe());
    inject(DestroyRef).onDestroy(() => {
      this.isGone = true;
      this.view?.destroy();
    });
  }

  private async subscribe(): Promise<void> {
    const stream = this.stream();
    const { audio, video } = flagsOf(this.mode());
    // These write to the stream object that the parent passed in, so other holders of it see the
    // change. An undefined flag leaves the stream's own value.
    if (audio !== undefined) stream.hasAudio = audio;
    if (video !== undefined) stream.hasVideo = video;
    const options = {
      ...viewSize,
      ...(audio !== undefined && { subscribeToAudio: audio }),
      ...(video !== undefined && { subscribeToVideo: video }),
      name: 'Subscriber',
    };
    const element = this.element().nativeElement;
    try {
      await settled((done) => {
        this.view = this.session().subscribe(stream, element, options, done);
      });
    } catch (error) {
      if (!this.isGone) void this.modalService.error((error as Error).message);
    }
    // The wait above may outlast the component, whose view is destroyed by then.
    if (this.isGone) return;
    if (this.view?.stream?.hasVideo) this.hasVideo.emit();
    else this.view?.setBackgroundImage(environment.voicePictureUrl);
  }
}
