import { DestroyRef, inject, Service } from '@angular/core';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { LibraryTopicService } from './library-topic.service';

/** Milliseconds after which a window has surely loaded its document. */
const patience = 600_000;

/** Copies that the server has made to be read here. It deletes each once it hears that it can go. */
@Service()
export class DocumentCopies {
  private readonly errors = inject(GlobalErrorHandler);
  private readonly library = inject(LibraryTopicService);
  /** The copies that the server still has, each with its tenant's id. */
  private readonly kept = new Map<string, number | string>();

  constructor() {
    const leave = () => {
      for (const copy of this.kept.keys()) this.remove(copy, true);
    };
    addEventListener('pagehide', leave);
    inject(DestroyRef).onDestroy(() => removeEventListener('pagehide', leave));
  }

  keep(copy: string, domainID: number | string): void {
    this.kept.set(copy, domainID);
  }

  /** With `isLast` the request outlives the page. */
  remove(copy: string, isLast = false): void {
    const domainID = this.kept.get(copy);
    if (domainID === undefined) return;
    this.kept.delete(copy);
    this.library.deletePreviewUrl(copy, domainID, isLast).subscribe({
      error: (error: unknown) => {
        this.errors.logError(error, 'librarytopic', 'Preview Url', 'Preview Url');
      },
    });
  }

  /** For a copy that shows in another window, which doesn't tell when it has loaded. */
  removeLater(copy: string): void {
    setTimeout(() => this.remove(copy), patience);
  }
}
