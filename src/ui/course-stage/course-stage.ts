import { Component, DestroyRef, type ElementRef, inject, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { CourseLauncher } from '#data/course-launch/course-launcher';
import { PageRun } from '#data/course-launch/page-run';
import { DocumentDialog } from '../document-dialog/document-dialog';
import { SafePipe } from '../document-dialog/safe.pipe';

/** Where a course plays that runs in the page itself. Pages that launch courses have one. */
@Component({
  selector: 'app-course-stage',
  template: `
    @if (run.frame(); as address) {
      <section class="course-stage" id="webURLHolder" [attr.aria-label]="name">
        <header>
          <h2>{{ name }}</h2>
          <button nz-button nzType="primary" type="button" (click)="end()">
            {{ 'DONE' | translate }}
          </button>
        </header>
        <iframe #frame allowfullscreen [src]="address | safe" [title]="name"></iframe>
      </section>
    }
    @if (launcher.document(); as document) {
      <app-document-dialog
        [address]="document.address"
        [name]="document.name"
        (closed)="document.close()"
      />
    }
  `,
  imports: [DocumentDialog, NzButtonModule, SafePipe, TranslatePipe],
  host: { '(window:pagehide)': 'removeFrame()' },
})
export class CourseStage {
  protected readonly launcher = inject(CourseLauncher);
  protected readonly run = inject(PageRun);
  private readonly frame = viewChild<ElementRef<HTMLIFrameElement>>('frame');

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.end();
      this.launcher.document()?.close();
    });
  }

  protected get name(): string {
    return this.launcher.framed()?.name ?? '';
  }

  protected end(): void {
    this.removeFrame();
    this.launcher.framed()?.close();
  }

  /** A package sets its last values while its frame goes, so they are there afterwards. */
  protected removeFrame(): void {
    this.frame()?.nativeElement.remove();
  }
}
