import {
  afterNextRender,
  Component,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  input,
  untracked,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Device, type PackageFrame } from '#core/device/device';
import type { Shown } from '#data/courses/launch/course-launcher';
import { CoversPage } from './covers-page';

/** The back button's priority, above all others: from a course it can only lead to its end. */
export const backPriority = 99_999;

/** Where a downloaded package runs: over the whole screen, until it or the learner ends it. */
@Component({
  selector: 'app-device-stage',
  template: `
    <section appCoversPage class="course-stage" [attr.aria-label]="course().name">
      <header>
        <h2>{{ course().name }}</h2>
        <button class="ant-btn ant-btn-primary" type="button" (click)="end()">
          {{ 'DONE' | translate }}
        </button>
      </header>
      <div id="url-wrapper" #wrapper [class.ios]="device.platform === 'ios'"></div>
    </section>
  `,
  imports: [CoversPage, TranslatePipe],
})
export class DeviceStage {
  protected readonly device = inject(Device);
  private readonly wrapper = viewChild.required<ElementRef<HTMLElement>>('wrapper');
  private frame?: PackageFrame;
  private hasEnded = false;

  readonly course = input.required<Shown>();

  constructor() {
    const before = document.activeElement;
    afterNextRender(() => this.play());
    effect(() => {
      // The package waits for its call to return.
      if (this.course().hasFinished?.()) untracked(() => void this.end());
    });
    const release = this.device.onBack(backPriority, () => void this.end());
    inject(DestroyRef).onDestroy(() => {
      release();
      void this.end();
      // The course still covers it.
      setTimeout(() => before instanceof HTMLElement && before.focus());
    });
  }

  private play(): void {
    const { address, api, orientation = '' } = this.course();
    const to = orientation.toLowerCase();
    if (to === 'landscape' || to === 'portrait') void this.hold(to);
    if (api) this.frame = this.device.showPackage(this.wrapper().nativeElement, address, api);
  }

  /**
   * Ends the run once, whether the package or the learner asks for it. Removes the package first,
   * since it sets its last values while it goes.
   */
  protected async end(): Promise<void> {
    if (this.hasEnded) return;
    this.hasEnded = true;
    const { close } = this.course();
    await this.frame?.end().catch(console.error);
    await this.hold('portrait');
    close();
  }

  /** Locks the screen's orientation, which some phones can't. */
  private hold(to: 'landscape' | 'portrait'): Promise<void> {
    return this.device.lockOrientation(to).catch(() => undefined);
  }
}
