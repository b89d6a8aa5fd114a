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
import { SafePipe } from './safe.pipe';

type Kind = 'pdf' | 'picture' | 'failed' | 'other';

/** What a file is, by the end of its name. */
function kindOf(address: string): Kind {
  const path = URL.parse(address, location.origin)?.pathname ?? '';
  if (/\.pdf$/i.test(path)) return 'pdf';
  return /\.(bmp|gif|jpe?g|png|svg|webp)$/i.test(path) ? 'picture' : 'other';
}

/** A document over the page that it belongs to: a PDF, a picture, or what a frame can show. */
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
  readonly closed = output();

  protected readonly kind = linkedSignal(() => kindOf(this.address()));

  protected fail(error: unknown): void {
    this.errorHandler.logError(error, 'DocumentDialog', 'PdfViewer', 'show');
    this.kind.set('failed');
  }

  protected openOutside(): void {
    openExternal(this.device, this.address());
  }
}
