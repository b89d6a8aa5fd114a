/*
 * Shows a heading and a link for one outside address, and opens that address as soon as the inputs
 * are set. Both the automatic opening and the link use the result of outsideAddress. Browsers go
 * through openExternal or the plain link, while phones take the device's own window on both paths.
 */
import { Component, computed, inject, input, type OnInit } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BreadcrumbService } from '#core/breadcrumb.service';
import { Device } from '#core/device/device';
import { openExternal, outsideAddress } from '#core/open-external';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';

/**
 * Opens another site in a new window. Since browsers may block that without a click, there is a
 * link, too.
 */
@Component({
  selector: 'app-outside-site',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ heading() | translate }}</h1>
        <p>{{ 'OUTSIDE_SITE_TEXT' | translate }}</p>
      </div>
    </div>
    <a
      class="ant-btn ant-btn-primary"
      rel="noopener"
      target="_blank"
      [href]="url()"
      (click)="follow($event)"
    >
      {{ 'OPEN_OUTSIDE_SITE' | translate }}
    </a>
  `,
  imports: [TranslatePipe],
})
export class OutsideSite implements OnInit {
  private readonly device = inject(Device);
  private readonly say = injectSay();
  private readonly trail = inject(BreadcrumbService);
  protected readonly page = openPage('outsidesite');

  readonly heading = input.required<string>();
  readonly address = input.required<string>();
  /** The last word in the address of this page. */
  readonly place = input.required<string>();
  protected readonly url = computed(() => outsideAddress(this.address()));

  /**
   * Required inputs can't be read in the constructor yet, so the trail and the opening wait until
   * here.
   */
  ngOnInit(): void {
    const title = this.say(this.heading());
    const place = this.place();
    this.trail.add(title, `/${place}`, title, place, `breadCrumb_${place}`, true, true);
    if (this.device.isPhone) this.showAbove();
    else openExternal(this.device, this.url());
  }

  /**
   * In a browser the link's href and target do the work. On a phone the default must be stopped,
   * or the click would follow the link as well as open the device's window.
   */
  protected follow(click: Event): void {
    if (!this.device.isPhone) return;
    click.preventDefault();
    this.showAbove();
  }

  /** Phones open the site over the app. */
  private showAbove(): void {
    this.device.openWindow(this.url(), () => undefined);
  }
}
