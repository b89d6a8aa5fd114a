/*
 * Holds two pages that only wrap OutsideSite with a heading, a place and an address. Each reads
 * its address from Build when it is created, and OutsideSite opens it during its own
 * initialisation, so showing either page is enough to open the site.
 */
import { Component, inject } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { Build } from '#core/build';
import { OutsideSite } from './outside-site';

/** The page that opens the game for several players. */
@Component({
  selector: 'app-workplace-index',
  template: `
    <app-outside-site heading="MULTIPLAYER_GAME" place="multiplayergame" [address]="address" />
  `,
  imports: [OutsideSite],
})
export class MultiPlayerGameComponent extends BaseComponent {
  protected readonly address = inject(Build).multiPlayerGameUrl;
}

/** The page that opens the company's community. */
@Component({
  selector: 'app-workplace-index',
  template: '<app-outside-site heading="WORKPLACE" place="workplace" [address]="address" />',
  imports: [OutsideSite],
})
export class WorkPlaceComponent extends BaseComponent {
  protected readonly address = inject(Build).workPlaceUrl;
}
