import { Component, ViewEncapsulation } from '@angular/core';
import { RouterOutlet } from '@angular/router';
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
export class CoachingFrame {}
