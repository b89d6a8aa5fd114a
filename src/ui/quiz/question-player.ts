import { Component, computed, inject, input } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { tenantFile } from '#core/file-address';
import { enAppSession } from '#protocol/session-keys';
import { playedLook } from '../document-dialog/document-look';
import { plainText } from '../rich-text/plain-text';

/** The film or sound of a question or option, if its file is one. No button may hold it. */
@Component({
  selector: 'app-question-player',
  template: `
    @switch (look()) {
      @case ('film') {
        <video
          controls
          playsinline
          preload="metadata"
          [src]="address()"
          [attr.aria-label]="label()"
        ></video>
      }
      @case ('sound') {
        <audio controls preload="metadata" [src]="address()" [attr.aria-label]="label()"></audio>
      }
    }
  `,
  host: { style: 'display: contents' },
})
export class QuestionPlayer {
  private readonly session = inject(AppSessionObject);

  readonly file = input<string>();
  /** What it belongs to; may hold HTML. */
  readonly name = input<string>();

  protected readonly look = computed(() => playedLook(this.file() ?? ''));
  protected readonly label = computed(() => plainText(this.name()) || null);
  protected readonly address = computed(() =>
    tenantFile(this.session.text(enAppSession.domainUrl), this.file() ?? ''),
  );
}
