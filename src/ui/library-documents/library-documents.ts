import { Component, inject, input, output, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { tenantFile } from '#core/file-address';
import { GlobalErrorHandler } from '#core/global-error-handler';
import type { LogPlace } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { openExternal, openWhenReady } from '#core/open-external';
import { LibraryTopicService } from '#data/courses/library-topic.service';
import {
  type LibraryDocumentRecord,
  unwrapDocumentPath,
  wrapDocumentPath,
} from '#protocol/courses/library';
import { isOff } from '#protocol/is-on';
import { enAppSession } from '#protocol/session-keys';
import { DocumentDialog } from '../document-dialog/document-dialog';
import type { DocumentLook } from '../document-dialog/document-look';
import { documentLook } from './document-kind';

/** Some tell how often the learner has opened it, some only that he has. */
export function wasSeen({ IsDownloaded }: Pick<LibraryDocumentRecord, 'IsDownloaded'>): boolean {
  return !isOff(IsDownloaded || 0);
}

type OpenedDocument = Pick<LibraryDocumentRecord, 'downloadurl' | 'id' | 'IsDownloaded' | 'name'>;

/** Opens documents of the library. The server makes a copy for each look, and counts the first. */
@Component({
  selector: 'app-library-documents',
  template: `
    @if (shown(); as document) {
      <app-document-dialog
        [address]="document.address"
        [look]="document.look"
        [name]="document.name"
        (played)="updateViewCount()"
        (closed)="shown.set(undefined)"
      />
    }
  `,
  imports: [DocumentDialog],
})
export class LibraryDocuments {
  private readonly alertService = inject(AlertService);
  private readonly device = inject(Device);
  private readonly errorHandler = inject(GlobalErrorHandler);
  private readonly library = inject(LibraryTopicService);
  private readonly session = inject(AppSessionObject);

  readonly page = input.required<PageVisit>();
  /** Where a view that couldn't be counted is logged. */
  readonly countPlace = input.required<LogPlace>();
  /** The server has counted a view, so its list says something else now. */
  readonly counted = output();

  protected readonly shown = signal<
    { address: string; look: DocumentLook; name: string } | undefined
  >(undefined);
  /** The one that shows, until its view is counted. */
  private uncounted?: OpenedDocument;

  /** Shows it here, or in a window when the dialog can't. */
  async downloadDocument(document: OpenedDocument): Promise<void> {
    const look = documentLook(document.downloadurl);
    if (!look) {
      await this.open(document);
      return;
    }
    const address = await this.attempt(async () => {
      // The copy doesn't last until the viewer's code has arrived.
      if (look === 'pdf') await (await import('../pdf-viewer/pdf-viewer')).workerStarted;
      return this.copyOf(document);
    });
    if (!address) return;
    this.shown.set({ address, look, name: document.name });
    this.uncounted = wasSeen(document) ? undefined : document;
    if (look === 'pdf' || look === 'picture') await this.updateViewCount();
  }

  /** Opens a copy to keep, which counts as a view. */
  async saveAsDocument(document: OpenedDocument): Promise<void> {
    if (!(await this.open(document)) || wasSeen(document)) return;
    await this.count(document, 'downloadDocument');
  }

  protected async updateViewCount(): Promise<void> {
    const document = this.uncounted;
    this.uncounted = undefined; // who plays a film twice has seen it once
    if (document) await this.count(document);
  }

  private async count({ id }: OpenedDocument, operation?: string): Promise<void> {
    const [module, component, usual] = this.countPlace();
    try {
      await firstValueFrom(this.library.incrementDocCount(id, this.page().visitor.domainID));
    } catch (error) {
      this.errorHandler.logError(error, module, component, operation ?? usual);
      return;
    }
    this.counted.emit();
  }

  private open(document: OpenedDocument): Promise<boolean | undefined> {
    return this.attempt(async () => {
      const address = this.copyOf(document);
      if (this.device.isPhone) openExternal(this.device, await address);
      else await openWhenReady(address);
      return true;
    });
  }

  /** The address of a new copy, which the server deletes two seconds later. */
  private async copyOf({ downloadurl }: OpenedDocument): Promise<string> {
    if (!downloadurl) throw new Error('The document has no file');
    const { domainID, domainUrl } = this.page().visitor;
    const scheme = this.session.text(enAppSession.domainProtoCol);
    const path = (scheme + downloadurl.replaceAll('\\', '/')).replace(domainUrl, '');
    const copy = await firstValueFrom(this.library.getPreviewUrl(wrapDocumentPath(path), domainID));
    setTimeout(() => {
      this.library.deletePreviewUrl(copy, domainID).subscribe({ error: this.logFailure });
    }, 2000);
    const known = unwrapDocumentPath(copy).replaceAll('\\', '/');
    const { host } = new URL(domainUrl);
    return known.startsWith(`${host}/`) ? scheme + known : tenantFile(domainUrl, known);
  }

  private attempt<Result>(action: () => Promise<Result>): Promise<Result | undefined> {
    return this.page().run('Preview Url', () =>
      action().catch((error: unknown) => {
        this.logFailure(error);
        const hasNetwork = this.device.isOnline();
        this.alertService.error(hasNetwork ? 'SOMETHING_WENT_WRONG' : 'Please check Internet.');
        return undefined;
      }),
    );
  }

  private readonly logFailure = (error: unknown) => {
    this.errorHandler.logError(error, 'librarytopic', 'Preview Url', 'Preview Url');
  };
}
