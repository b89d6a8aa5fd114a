/*
 * Reads the tenant's contact details once on creation and prepares them for the template. The
 * fields build on each other from top to bottom: the settings decide which numbers are allowed,
 * and these decide whether phone and fax are filled or empty. Their order must therefore stay.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { openExternal, withScheme } from '#core/open-external';
import { OutsideLink } from '#ui/outside-link';
import { OutsideLinks } from '#ui/outside-links';
import { SafeHtmlPipe } from '#ui/rich-text/safe-html.pipe';

/** The tenant's address, telephone number and the like, from its settings. */
@Component({
  selector: 'app-contact-facts',
  templateUrl: './contact-facts.html',
  imports: [OutsideLink, OutsideLinks, SafeHtmlPipe, TranslatePipe],
})
export class ContactFacts {
  private readonly device = inject(Device);
  private readonly session = inject(AppSessionObject);

  /** Whether the number is a link. Otherwise phones show a button that calls it. */
  readonly linksPhone = input(false);

  protected readonly settings = this.session.readSettings(
    'tfMailTo',
    'txtEmailTo',
    'txtVisit',
    'txtWebsiteURLAdditionalText',
    'rbtShowPhoneAndFax',
    'txtPhone',
    'txtFax',
  );
  /**
   * `No` hides both numbers, whatever is ticked. With any other value the ticks decide: if `Phone`
   * alone is ticked, `fax` becomes an empty string.
   */
  private readonly numbers =
    this.settings.rbtShowPhoneAndFax === 'No'
      ? []
      : this.session.settingValues('chkShowPhoneOrFax');
  protected readonly phone = this.numbers.includes('Phone') ? this.settings.txtPhone : '';
  protected readonly fax = this.numbers.includes('Fax') ? this.settings.txtFax : '';
  protected readonly website = withScheme(this.settings.txtVisit);
  protected readonly canDial = this.device.platform === 'android';

  /**
   * Opens a `tel:` address by way of the device, as for other targets outside the app.
   */
  protected dialerNumber(phone: string): void {
    openExternal(this.device, `tel:${phone}`);
  }
}
