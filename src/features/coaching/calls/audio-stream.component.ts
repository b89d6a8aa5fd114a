import { Component } from '@angular/core';
import { CallRoom } from './call-room';

/** Calls by voice. */
@Component({
  selector: 'app-audio-stream',
  template: '<app-call-room kind="AUDIO" title="AUDIO_STREAM" />',
  imports: [CallRoom],
})
export class AudioStreamComponent {}
