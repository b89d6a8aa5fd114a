/*
 * Prepares what the template shows around a visitor's page. The settings are read from the session
 * in one go, then joined by values derived from them, so that the template needs no tests on raw
 * texts.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseHelper } from '#core/base.component';
import { MultiTenancy } from '#core/multi-tenancy';
import { environment } from '#protocol/environment';
import { AlertComponent } from '../alert/alert.component';
import { withYear } from '#protocol/with-year';
import { LanguageChoice } from './language-choice';

/** What surrounds a page for visitors: the tenant's logos, languages, picture and footer. */
@Component({
  selector: 'app-plain-frame',
  templateUrl: './plain-frame.html',
  imports: [AlertComponent, LanguageChoice, TranslatePipe],
  host: { '[attr.title]': 'null' }, // no tooltip
})
export class PlainFrame {
  private readonly base = inject(BaseHelper);
  private readonly tenancy = inject(MultiTenancy);

  readonly title = input.required<string>();

  protected readonly poweredBy = environment.poweredBy;
  protected readonly logos = this.base._commonService;
  protected readonly settings = computed(() => {
    const isKnown = Boolean(this.tenancy.currentDomainModel); // some pages look it up themselves
    const settings = this.base._appSessionObject.readSettings(
      'txtProjectTitle',
      'txtTopRightText',
      'txtCopyright',
      'brLandingPageBackground',
      'rbtLoginTopBar',
      'rbtPoweredByCorvaneInfo',
    );
    // Top bar and powered-by note are on unless their setting is "no" in upper or lower case: an
    // empty text leaves them on, "NO" turns them off. The note also needs a known tenant. The
    // spread comes first, so the raw settings stay available beside the derived ones.
    return {
      ...settings,
      copyright: withYear(settings.txtCopyright),
      hasTopBar: settings.rbtLoginTopBar.toLowerCase() !== 'no',
      isPoweredBy: isKnown && settings.rbtPoweredByCorvaneInfo.toLowerCase() !== 'no',
    };
  });
}
