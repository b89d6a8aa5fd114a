import { Component, inject, input, type OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BreadcrumbService } from '#core/breadcrumb.service';
import { Device } from '#core/device/device';
import { openExternal } from '#core/open-external';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { OutsideLink } from '#ui/outside-link';

/** Opens a site beside the client. Browsers may refuse that without a click, so a link is there too. */
@Component({
  selector: 'app-outside-site',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ heading() | translate }}</h1>
        <p>{{ 'OUTSIDE_SITE_TEXT' | translate }}</p>
      </div>
    </div>
    <a class="ant-btn ant-btn-primary" [appOutside]="address()">{{
      'OPEN_OUTSIDE_SITE' | translate
    }}</a>
  `,
  imports: [OutsideLink, TranslatePipe],
})
export class OutsideSite implements OnInit {
  private readonly device = inject(Device);
  private readonly say = injectSay();
  private readonly trail = inject(BreadcrumbService);
  protected readonly page = openPage('outsidesite');

  readonly heading = input.required<string>();
  readonly address = input.required<string>();
  /** The word of the page's own address. */
  readonly place = input.required<string>();

  ngOnInit(): void {
    const title = this.say(this.heading());
    const place = this.place();
    this.trail.add(title, `/${place}`, title, place, `breadCrumb_${place}`, true, true);
    openExternal(this.device, this.address());
  }
}
