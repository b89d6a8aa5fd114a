import { Component } from '@angular/core';
import { CallRoom } from './call-room';

/** The page for voice calls. */
@Component({
  selector: 'app-audio-stream',
  template: '<app-call-room kind="AUDIO" title="AUDIO_STREAM" />',
  imports: [CallRoom],
})
export class AudioStreamComponent {}
