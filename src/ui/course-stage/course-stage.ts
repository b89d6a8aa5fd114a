import {
  afterRenderEffect,
  Component,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { GuardsCheckEnd, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { Device } from '#core/device/device';
import { CourseLauncher } from '#data/courses/launch/course-launcher';
import { DocumentDialog } from '../document-dialog/document-dialog';
import { SafePipe } from '../document-dialog/safe.pipe';
import { CoversPage } from './covers-page';
import { backPriority, DeviceStage } from './device-stage';

/** Where a course plays that runs in the page itself. Pages that launch courses have one. */
@Component({
  selector: 'app-course-stage',
  template: `
    @if (launcher.framed(); as course) {
      <section appCoversPage class="course-stage" id="webURLHolder" [attr.aria-label]="course.name">
        <header>
          <h2>{{ course.name }}</h2>
          <button class="ant-btn ant-btn-primary" type="button" (click)="end()">
            {{ 'DONE' | translate }}
          </button>
        </header>
        <iframe #frame allowfullscreen [src]="course.address | safe" [title]="course.name"></iframe>
      </section>
    }
    @if (launcher.onPhone(); as course) {
      <app-device-stage [course]="course" />
    }
    @if (launcher.document(); as document) {
      <app-document-dialog
        [address]="document.address"
        [name]="document.name"
        (opened)="document.opened?.()"
        (closed)="document.close()"
      />
    }
  `,
  imports: [CoversPage, DeviceStage, DocumentDialog, SafePipe, TranslatePipe],
  host: { '(window:pagehide)': 'removeFrame()', '(window:pageshow)': '!$event.persisted || end()' },
})
export class CourseStage {
  protected readonly launcher = inject(CourseLauncher);
  private readonly frame = viewChild<ElementRef<HTMLIFrameElement>>('frame');

  constructor() {
    effect(() => this.launcher.framed()?.opened?.()); // other sites don't tell what shows in it
    let before: Element | null = null;
    effect(() => {
      if (this.launcher.framed()) before = document.activeElement;
    });
    afterRenderEffect(() => {
      // The course covers the page no more: the focus returns to the button that has opened it.
      if (!this.launcher.framed() && before instanceof HTMLElement) before.focus();
    });
    effect(() => {
      if (this.launcher.framed()?.hasFinished?.()) untracked(() => this.end());
    });
    const device = inject(Device);
    effect((whenGone) => {
      if (this.launcher.framed()) whenGone(device.onBack(backPriority, () => this.end()));
    });
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((step) => {
        // Once this page is destroyed, its frame has gone already. If the next page can't be loaded,
        // the course has ended all the same: its package takes itself for closed.
        if (step instanceof GuardsCheckEnd && step.shouldActivate) this.end();
      });
    inject(DestroyRef).onDestroy(() => {
      this.removeFrame();
      this.launcher.leaveStage();
    });
  }

  protected end(): void {
    // Some packages set their last values only when they are about to be left. Browsers tell them of
    // that when the window closes, but not when a frame is removed.
    const page = this.frame()?.nativeElement.contentWindow;
    if (page) announceLeaving(page);
    this.removeFrame();
    this.launcher.framed()?.close();
  }

  /** A package sets its last values while its frame goes, so they are there afterwards. */
  protected removeFrame(): void {
    this.frame()?.nativeElement.remove();
  }
}

/** Tells a page and those in its frames that they are about to be left. */
function announceLeaving(page: Window): void {
  try {
    page.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  } catch {
    // another site's page can't be told
  }
  for (let at = 0; at < page.length; at++) announceLeaving(page[at] as Window);
}
