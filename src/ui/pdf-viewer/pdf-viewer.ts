/*
 * Loads the PDF at `src` with pdf.js and shows it as one canvas per page inside the host element.
 * An effect starts anew with each address: its cleanup destroys the old loading task and empties
 * the host, and the next document waits for that through the module-wide `released`. Once loaded,
 * `show` appends a canvas of the right size for each page, and an IntersectionObserver has it
 * drawn when it comes near the visible part.
 */
import {
  Component,
  effect,
  ElementRef,
  inject,
  input,
  output,
  ViewEncapsulation,
} from '@angular/core';
import {
  getDocument,
  GlobalWorkerOptions,
  type PDFDocumentLoadingTask,
  type PDFDocumentProxy,
} from 'pdfjs-dist/legacy/build/pdf.mjs';

// Set once, when the module loads and before any getDocument call, so that each viewer uses this
// same worker.
GlobalWorkerOptions.workerPort = new Worker(new URL('./pdf.worker', import.meta.url), {
  type: 'module',
});
/** Resolves when the last document was closed: all share one worker, which takes one at a time. */
let released: Promise<unknown> = Promise.resolve();

/**
 * The slash at the end matters: pdf.js appends file names directly to these folder addresses.
 */
const assets = (folder: string) => new URL(`pdf/${folder}/`, document.baseURI).href;

/** The pages of a PDF below each other, for phones too, whose frames show none. */
@Component({
  selector: 'app-pdf-viewer',
  template: '',
  styleUrl: './pdf-viewer.css',
  encapsulation: ViewEncapsulation.None,
  host: { tabindex: '0' }, // scrolls by keyboard
})
export class PdfViewer {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly src = input.required<string>();
  /** Tells that the first page shows. */
  readonly opened = output();
  readonly failed = output<unknown>();

  constructor() {
    effect((end) => {
      const url = this.src();
      let isLeft = false;
      let task: PDFDocumentLoadingTask | undefined;
      // Runs before the effect's next run and when the component goes. Without a task nothing was
      // opened, so `released` keeps the promise of the document before.
      end(() => {
        isLeft = true;
        if (task) released = task.destroy();
        this.host.replaceChildren();
      });
      const open = async () => {
        task = getDocument({ url, cMapUrl: assets('cmaps'), wasmUrl: assets('wasm') });
        try {
          await this.show(await task.promise);
        } catch (error) {
          // Destroying a task that is still loading rejects its promise; a document that was left
          // must not count as failed.
          if (!isLeft) this.failed.emit(error);
        }
      };
      // The address may change again during the wait, so `isLeft` is checked only when the worker
      // is free.
      void released.then(() => (isLeft ? undefined : open()));
    });
  }

  /** Lays out all pages at once and draws each when it comes near. */
  private async show(file: PDFDocumentProxy): Promise<void> {
    // Pages may finish in any order; the first one drawn emits `opened`, the others don't.
    let isShown = false;
    const draw = async (canvas: HTMLCanvasElement) => {
      const page = await file.getPage(Number(canvas.dataset['page']));
      // A canvas 1200 pixels wide for a page of width 600 gives a scale of 2.
      const scale = canvas.width / page.getViewport({ scale: 1 }).width;
      const { items } = await page.getTextContent();
      // Text inside a canvas isn't painted, but screen readers can read it.
      canvas.textContent = items.map((item) => ('str' in item ? item.str : '')).join(' ');
      await page.render({ canvas, viewport: page.getViewport({ scale }) }).promise;
      if (!isShown) this.opened.emit();
      isShown = true;
    };
    const near = new IntersectionObserver(
      (entries) => {
        for (const { isIntersecting, target } of entries) {
          if (!isIntersecting) continue;
          // Each page is drawn once; scrolling back finds the finished canvas.
          near.unobserve(target);
          draw(target as HTMLCanvasElement).catch((error: unknown) => this.failed.emit(error));
        }
      },
      { root: this.host, rootMargin: '300px' },
    );
    for (let n = 1; n <= file.numPages; n++) {
      const { width, height } = (await file.getPage(n)).getViewport({ scale: 1 });
      const canvas = document.createElement('canvas');
      // Counts device pixels, to stay sharp: a host 400 wide at a ratio of 2 gives 800, and a page
      // of 600 by 900 then gets a height of 1200.
      canvas.width = this.host.clientWidth * devicePixelRatio;
      canvas.height = (canvas.width * height) / width;
      canvas.dataset['page'] = String(n);
      this.host.append(canvas);
      near.observe(canvas);
    }
  }
}
