import { Component } from '@angular/core';
import { CallRoom } from './call-room';

/** The page for video calls. */
@Component({
  selector: 'app-video-stream',
  template: '<app-call-room kind="VIDEO" title="VIDEO_STREAM" />',
  imports: [CallRoom],
})
export class VideoStreamComponent {}
