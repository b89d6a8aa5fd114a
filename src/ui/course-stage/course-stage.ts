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
    inject(DestroyRef).onDestroy(() => {
      this.removeFrame();
      this.launcher.leaveStage();
    });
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
