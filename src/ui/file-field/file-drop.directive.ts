import { Directive, inject, output, signal } from '@angular/core';
import { DomSanitizer, type SafeUrl } from '@angular/platform-browser';

export interface DroppedFile {
  readonly file: File;
  /** An address of the file in this browser, made when it is read; whoever does frees it. */
  readonly url: SafeUrl;
}

/** Takes files that are dropped on its element, which shows that it would. */
@Directive({
  selector: '[appDrag]',
  host: {
    '[class.over]': 'isOver()',
    '(dragover)': 'show($event, true)',
    '(dragleave)': 'show($event, false)',
    '(drop)': 'take($event)',
  },
})
export class FileDropDirective {
  private readonly sanitizer = inject(DomSanitizer);

  readonly files = output<readonly DroppedFile[]>();

  protected readonly isOver = signal(false);

  protected show(event: Event, isOver: boolean): void {
    event.preventDefault(); // else the browser leaves the page for the file
    event.stopPropagation();
    this.isOver.set(isOver);
  }

  protected take(event: DragEvent): void {
    this.show(event, false);
    const { sanitizer } = this;
    const files = [...(event.dataTransfer?.files ?? [])].map((file) => ({
      file,
      get url() {
        return sanitizer.bypassSecurityTrustUrl(URL.createObjectURL(file));
      },
    }));
    if (files.length) this.files.emit(files);
  }
}
