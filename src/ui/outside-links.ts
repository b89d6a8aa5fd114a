import { Directive, inject } from '@angular/core';
import { Device } from '#core/device/device';
import { openExternal } from '#core/open-external';

/** Links in somebody's text: those to other sites leave the client open, and on phones leave the app. */
@Directive({ selector: '[appOutsideLinks]', host: { '(click)': 'follow($event)' } })
export class OutsideLinks {
  private readonly device = inject(Device);

  protected follow(click: Event): void {
    const link = click.target instanceof Element ? click.target.closest('a') : null;
    if (!link?.href || link.origin === location.origin) return;
    click.preventDefault();
    openExternal(this.device, link.href);
  }
}
