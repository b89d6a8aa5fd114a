import { Location } from '@angular/common';
import { Component, DestroyRef, inject, ViewEncapsulation } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { Device } from '#core/device/device';
import { AlertComponent } from '#ui/alert/alert.component';

/** The frame of the coaching edition's pages, which have no header and menu. */
@Component({
  selector: 'app-coaching-frame',
  template: `
    <main class="coaching">
      <app-alert />
      <router-outlet />
    </main>
  `,
  styleUrl: './coaching-styles.css',
  imports: [AlertComponent, RouterOutlet],
  encapsulation: ViewEncapsulation.None,
})
export class CoachingFrame {
  constructor() {
    // Without a breadcrumb trail, the phone's back button works as the browser's does.
    const location = inject(Location);
    inject(DestroyRef).onDestroy(inject(Device).onBack(99, () => location.back()));
  }
}
