import { computed, Directive, inject, input } from '@angular/core';
import { Device } from '#core/device/device';
import { openExternal, outsideAddress } from '#core/open-external';

/** A link that leads out of the client: into a new tab, or into the phone's own browser. */
@Directive({
  selector: 'a[appOutside]',
  host: {
    target: '_blank',
    rel: 'noopener',
    '[attr.href]': 'address()',
    '(click)': 'follow($event)',
  },
})
export class OutsideLink {
  private readonly device = inject(Device);

  readonly appOutside = input.required<string>();
  protected readonly address = computed(() => outsideAddress(this.appOutside()) || null);

  protected follow(click: Event): void {
    if (!this.device.isPhone) return;
    click.preventDefault();
    openExternal(this.device, this.appOutside());
  }
}
