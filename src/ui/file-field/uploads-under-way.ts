import { PercentPipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { FileStore } from '#core/file-store';
import { Tally } from '../progress/progress';

/** How far each file is on its way to the server. It belongs into a form's bar, which stays in sight. */
@Component({
  selector: 'app-uploads-under-way',
  template: `
    @for (upload of uploads(); track upload.file) {
      <p role="status">
        {{ upload.file.name }}
        <app-tally [of]="20" [share]="upload.share" />
        {{ upload.share | percent }}
      </p>
    }
  `,
  styles: '@layer page { p { display: flex; align-items: center; gap: var(--s1); margin: 0; } }',
  host: { style: 'display: contents' },
  imports: [PercentPipe, Tally],
})
export class UploadsUnderWay {
  protected readonly uploads = inject(FileStore).uploads;
}
