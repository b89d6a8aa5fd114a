import { Component } from '@angular/core';
import { CallRoom } from './call-room';

/** Calls by camera and voice. */
@Component({
  selector: 'app-video-stream',
  template: '<app-call-room kind="VIDEO" title="VIDEO_STREAM" />',
  imports: [CallRoom],
})
export class VideoStreamComponent {}
