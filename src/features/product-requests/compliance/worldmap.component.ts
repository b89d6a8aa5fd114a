/*
 * Shows the request map under a heading of its own and enters the page in the compliance trail
 * when it is created. From a width of 768 pixels, the chart takes the window's height less 296
 * pixels, but at least 320: a window 900 pixels high gives it 604.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { enterComplianceTrail } from './compliance-trail';
import { RequestMap } from './request-map';

/** The dashboard's map as a page of its own. */
@Component({
  selector: 'app-worldmap',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'REQUESTS_BY_COUNTRY' | translate }}</h1>
        <p>{{ 'REQUESTS_BY_COUNTRY_TEXT' | translate }}</p>
      </div>
    </div>
    <app-request-map />
  `,
  styles: `
    @layer page {
      @media (width >= 768px) {
        app-request-map {
          --chart-height: max(320px, 100vh - 296px);
        }
      }
    }
  `,
  imports: [RequestMap, TranslatePipe],
})
export class WorldmapComponent extends BaseComponent {
  protected readonly page = openPage('WorldmapModule', { component: 'WorldmapComponent' });

  constructor() {
    super();
    enterComplianceTrail(['REQUESTS_BY_COUNTRY', '/worldmap']);
  }
}
