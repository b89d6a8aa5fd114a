/*
 * Starts what runs for as long as the app does, and hosts the outlet for the routed pages. Several
 * services are asked for only so that they exist, with no field to hold them; the three fields are
 * those that the template can read. The constructor ends by beginning the start-up.
 */
import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { SessionTimeoutService } from '#core/session-timeout.service';
import { HrefDirective } from '#ui/fields/empty-links';
import { MovedPress } from '#ui/fields/moved-press';
import { SecondPress } from '#ui/fields/second-press';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { ModalComponent } from '#ui/modal/modal.component';
import { Tally } from '#ui/progress/progress';
import { KeptFocus } from './frames/kept-focus';
import { PageCode } from './page-code';
import { PhoneEvents } from './phone-events';
import { StartUp } from './start-up';
import { TabUser } from './tab-user';
import { VersionWatch } from './version-watch';
import { WindowTitle } from './window-title';

/** Root component: the page that the address names, and what may lie over it. */
@Component({
  selector: 'app-root',
  templateUrl: './app.component.html',
  hostDirectives: [HrefDirective, MovedPress, SecondPress],
  imports: [LoadFailed, ModalComponent, RouterOutlet, Tally, TranslatePipe],
})
export class AppComponent {
  protected readonly pageCode = inject(PageCode);
  protected readonly startUp = inject(StartUp);
  protected readonly version = inject(VersionWatch);

  constructor() {
    // Puts the service on the window, where code without an injector can reach it.
    window.SessionTimeoutService = inject(SessionTimeoutService);
    // Asking for it is enough: a root service is created on its first injection.
    inject(KeptFocus);
    inject(PhoneEvents).watch();
    inject(TabUser);
    inject(WindowTitle);
    // Comes last, so that the services above already exist when the start-up begins.
    this.startUp.begin();
  }
}
