import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { pageSide } from '#core/page-address';

/** The frame of learners and administrators. */
@Component({
  selector: 'app-default-layout',
  template: `
    <header class="m-header"></header>
    <router-outlet />
  `,
  imports: [RouterOutlet],
  host: { class: 'm-page', '[class.admin_menu_base]': 'isAdmin' },
})
export class DefaultLayoutComponent {
  protected readonly isAdmin = pageSide() === 'admin';
}
