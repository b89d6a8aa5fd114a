/*
 * Shows the portal's heading and leaves the rest to `ContactFacts`, which reads the settings
 * itself. As `linksPhone` isn't passed, it keeps its default, false. The bread crumb is added
 * once, when the page is created.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { ContactFacts } from './contact-facts';

/** The portal's contact page, for customers and visitors. */
@Component({
  selector: 'app-index',
  template: `
    <div class="page-head">
      <h1>{{ 'Get In Touch' | translate }}</h1>
    </div>
    <app-contact-facts />
  `,
  imports: [ContactFacts, TranslatePipe],
})
export class Contactb2cComponent extends BaseComponent {
  protected readonly page = openPage('contact');

  constructor() {
    super();
    const trail = this._base._breadCrumbService;
    const icon = 'breadCrumb_contact';
    trail.add('Contact', '/contact', 'Get In Touch', 'contact', icon, true, true);
  }
}
