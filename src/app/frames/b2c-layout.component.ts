import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';

/** The frame of the B2C portal, also for visitors who aren't signed in. */
@Component({
  selector: 'app-b2c-layout',
  template: `
    <header class="m-header"></header>
    <router-outlet />
  `,
  imports: [RouterOutlet],
  host: { class: 'm-page' },
})
export class B2cLayoutComponent {}
