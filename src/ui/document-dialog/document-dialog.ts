import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, input, linkedSignal, output, ViewEncapsulation } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Device } from '#core/device/device';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { openExternal } from '#core/open-external';
import { OpenDialog } from '../dialog-frame/open-dialog';
import { LoadFailed } from '../load-failed/load-failed';
import { PdfViewer } from '../pdf-viewer/pdf-viewer';
import { Tally } from '../progress/progress';
import { type DocumentLook, lookOf } from './document-look';
import { SafePipe } from './safe.pipe';

/** A document over the page that it belongs to: a PDF, a picture, a film, sound, or what a frame can show. */
@Component({
  selector: 'app-document-dialog',
  templateUrl: './document-dialog.html',
  styleUrl: './document-dialog.css',
  imports: [LoadFailed, NgTemplateOutlet, OpenDialog, PdfViewer, SafePipe, Tally, TranslatePipe],
  encapsulation: ViewEncapsulation.None,
})
export class DocumentDialog {
  private readonly device = inject(Device);
  private readonly errorHandler = inject(GlobalErrorHandler);

  readonly address = input.required<string>();
  readonly name = input.required<string>();
  /** What kind of document it is, where the address may not tell. */
  readonly look = input<DocumentLook>();
  readonly closed = output();
  /**
   * Tells where it has opened: here, or in a window of its own, since it couldn't show here. Films
   * and sounds tell it whenever they begin to play.
   */
  readonly opened = output<'here' | 'outside'>();
  /** A film or sound has played to its end. */
  readonly played = output();

  protected readonly shown = linkedSignal<DocumentLook | 'failed' | 'other'>(
    () => this.look() ?? lookOf(this.address()),
  );

  protected fail(error: unknown): void {
    this.errorHandler.logError(error, 'DocumentDialog', 'PdfViewer', 'show');
    this.shown.set('failed');
  }

  protected openOutside(): void {
    openExternal(this.device, this.address());
    this.opened.emit('outside');
  }
}
