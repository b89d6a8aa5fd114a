import { Component, DestroyRef, inject, input, output, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { escapeHash, tenantFile } from '#core/file-address';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { isThere } from '#core/is-there';
import type { LogPlace } from '#core/load';
import type { PageVisit } from '#core/open-page';
import { closeEmptied, openExternal, openWhenReady } from '#core/open-external';
import { lastingReason, WindowBlocked } from '#core/refusal';
import { DocumentCopies } from '#data/courses/document-copies';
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

/**
 * Whether the learner has opened a document. Some replies count that, others only say yes or no.
 */
export function wasSeen({ IsDownloaded }: Pick<LibraryDocumentRecord, 'IsDownloaded'>): boolean {
  return !isOff(IsDownloaded || 0);
}

/** The copy that the server has made for one look at a document. */
interface Copy {
  readonly address: string;
  /** The copy's name at the server. */
  readonly name: string;
}

type OpenedDocument = Pick<LibraryDocumentRecord, 'downloadurl' | 'id' | 'IsDownloaded' | 'name'>;

interface Shown {
  readonly copy: Copy;
  readonly id: OpenedDocument['id'];
  readonly look: DocumentLook;
  readonly name: string;
  /** The document, until its view is counted. */
  uncounted?: OpenedDocument;
}

/** Opens documents of the library. The server makes a copy for each look, and counts the first. */
@Component({
  selector: 'app-library-documents',
  template: `
    @if (shown(); as document) {
      <app-document-dialog
        [address]="document.copy.address"
        [look]="document.look"
        [name]="document.name"
        (opened)="follow(document, $event)"
        (played)="updateViewCount(document)"
        (closed)="close()"
      />
    }
  `,
  imports: [DocumentDialog],
})
export class LibraryDocuments {
  private readonly alertService = inject(AlertService);
  private readonly copies = inject(DocumentCopies);
  private readonly device = inject(Device);
  private readonly errorHandler = inject(GlobalErrorHandler);
  private readonly library = inject(LibraryTopicService);
  private readonly session = inject(AppSessionObject);

  readonly page = input.required<PageVisit>();
  /** Where a view that couldn't be counted is logged. */
  readonly countPlace = input.required<LogPlace>();
  /** Tells that its list says something else now: a view was counted, or a document is gone. */
  readonly changed = output();

  protected readonly shown = signal<Shown | undefined>(undefined);
  /** Whether the copy shows in a window of its own, since the dialog can't show it. */
  private isOutside = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.close());
  }

  /** Shows a document here, or in a window when the dialog can't. */
  async downloadDocument(document: OpenedDocument): Promise<void> {
    const look = documentLook(document.downloadurl);
    if (!look) {
      if (await this.open(document)) this.library.noteOpened(document.id);
      return;
    }
    const copy = await this.attempt(() => this.copyOf(document));
    if (!copy) return;
    const uncounted = wasSeen(document) ? undefined : document;
    const { id, name } = document;
    this.shown.set({ copy, id, look, name, uncounted });
  }

  /** Opens a copy to keep, which counts as a view. */
  async saveAsDocument(document: OpenedDocument): Promise<void> {
    const isOpen = await this.open(document);
    if (isOpen && !wasSeen(document)) await this.count(document, 'downloadDocument');
  }

  protected async follow(shown: Shown, place: 'here' | 'outside'): Promise<void> {
    const { copy, id, look } = shown;
    if (place === 'outside') {
      this.isOutside = true;
      this.copies.removeLater(copy.name);
      if (!(await isThere(copy.address))) return;
    }
    this.library.noteOpened(id);
    if (['pdf', 'picture'].includes(look)) await this.updateViewCount(shown);
  }

  protected close(): void {
    const { copy } = this.shown() ?? {};
    if (copy && !this.isOutside) this.copies.remove(copy.name);
    this.isOutside = false;
    this.shown.set(undefined);
  }

  protected async updateViewCount(shown: Shown): Promise<void> {
    const { uncounted } = shown;
    shown.uncounted = undefined; // who plays a film twice has seen it once
    if (uncounted) await this.count(uncounted);
  }

  /** Tries it thrice, or who has seen a long film would have to see it again. */
  private async count(document: OpenedDocument, operation?: string, tries = 3): Promise<void> {
    const [module, component, usual] = this.countPlace();
    const { domainID } = this.page().visitor;
    try {
      await firstValueFrom(this.library.incrementDocCount(document.id, domainID));
    } catch (error) {
      this.errorHandler.logError(error, module, component, operation ?? usual);
      const again = () => void this.count(document, operation, tries - 1);
      if (tries > 1) this.page().after(3000, again);
      return;
    }
    this.changed.emit();
  }

  /** Resolves with whether the copy is there. */
  private async open(document: OpenedDocument): Promise<boolean> {
    const opened = await this.attempt(async () => {
      const known = this.copyOf(document).then((copy) => {
        this.copies.removeLater(copy.name);
        return copy.address;
      });
      const tab = this.device.isPhone ? undefined : await openWhenReady(known);
      const address = await known;
      if (!tab) openExternal(this.device, address);
      return { address, tab };
    });
    if (!opened) return false;
    const asked = performance.now();
    const found = await isThere(opened.address);
    const took = performance.now() - asked;
    // The tab asks for the file anew, which may take longer. If it closes before, the file never comes.
    const isQuick = found !== 'unknown' && took < 3000;
    if (opened.tab && isQuick) void closeEmptied(opened.tab, 4000 + 2 * took);
    return Boolean(found);
  }

  private async copyOf({ downloadurl }: OpenedDocument): Promise<Copy> {
    if (!downloadurl) throw new Error('The document has no file');
    const { domainID, domainUrl } = this.page().visitor;
    const scheme = this.session.text(enAppSession.domainProtoCol);
    const path = (scheme + downloadurl.replaceAll('\\', '/')).replace(domainUrl, '');
    const name = await firstValueFrom(this.library.getPreviewUrl(wrapDocumentPath(path), domainID));
    this.copies.keep(name, domainID);
    const known = escapeHash(unwrapDocumentPath(name).replaceAll('\\', '/'));
    const { host } = new URL(domainUrl);
    const isWhole = known.startsWith(`${host}/`);
    return { name, address: isWhole ? scheme + known : tenantFile(domainUrl, known) };
  }

  private attempt<Result>(action: () => Promise<Result>): Promise<Result | undefined> {
    return this.page().run('Preview Url', () =>
      action().catch((error: unknown) => {
        this.errorHandler.logError(error, 'librarytopic', 'Preview Url', 'Preview Url');
        const gone = lastingReason(error);
        const blocked = error instanceof WindowBlocked ? error.message : undefined;
        const failure = this.device.isOnline() ? 'SOMETHING_WENT_WRONG' : 'Please check Internet.';
        this.alertService.error(gone ?? blocked ?? failure);
        if (gone) this.changed.emit();
        return undefined;
      }),
    );
  }
}
