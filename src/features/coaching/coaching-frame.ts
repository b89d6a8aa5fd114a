import { Location } from '@angular/common';
import { Component, DestroyRef, inject, ViewEncapsulation } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { Device } from '#core/device/device';
import { AlertComponent } from '#ui/alert/alert.component';

/** The look of the coaching edition around its pages, which have no header and no menu. */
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
    // There is no trail to follow, so the phone's back button does what the browser's does.
    const location = inject(Location);
    inject(DestroyRef).onDestroy(inject(Device).onBack(99, () => location.back()));
  }
}
