/*
 * Prepares the b2b contact page from the tenant's settings, which are read once when the page is
 * created. The template gets finished values: a website with its scheme, and numbers that are
 * empty if the tenant doesn't show them. `settings`, `numbers` and the fields after them are
 * initialized in this order and depend on it.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { withScheme } from '#core/open-external';
import { openPage } from '#core/open-page';
import { OutsideLink } from '#ui/outside-link';
import { SafeHtmlPipe } from '#ui/rich-text/safe-html.pipe';

/** How to reach the tenant. */
@Component({
  selector: 'app-index',
  templateUrl: './contact.component.html',
  imports: [OutsideLink, SafeHtmlPipe, TranslatePipe],
})
export class ContactComponent extends BaseComponent {
  protected readonly page = openPage('contact');
  protected readonly settings = this._base._appSessionObject.readSettings(
    'tfMailTo',
    'txtEmailTo',
    'txtVisit',
    'txtWebsiteURLAdditionalText',
    'rbtShowPhoneAndFax',
    'txtPhone',
    'txtFax',
  );
  /**
   * Two settings work together: `No` empties the list, otherwise a number needs its own tick,
   * `Phone` or `Fax`.
   */
  private readonly numbers =
    this.settings.rbtShowPhoneAndFax === 'No'
      ? []
      : this._base._appSessionObject.settingValues('chkShowPhoneOrFax');
  protected readonly phone = this.numbers.includes('Phone') ? this.settings.txtPhone : '';
  protected readonly fax = this.numbers.includes('Fax') ? this.settings.txtFax : '';
  protected readonly website = withScheme(this.settings.txtVisit);

  constructor() {
    super();
    const trail = this._base._breadCrumbService;
    const icon = 'breadCrumb_contact';
    trail.add('Contact', '/contact', 'Get In Touch', 'contact', icon, true, true);
  }
}
