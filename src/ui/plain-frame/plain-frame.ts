import { Component, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseHelper } from '#core/base.component';
import { MultiLingualService } from '#core/multi-lingual.service';
import { MultiTenancy } from '#core/multi-tenancy';
import { environment } from '#protocol/environment';
import { enAppSession } from '#protocol/session-keys';
import { AlertComponent } from '../alert/alert.component';
import { withYear } from '#protocol/with-year';

/** What surrounds a page for visitors: the tenant's logos, languages, picture and footer. */
@Component({
  selector: 'app-plain-frame',
  templateUrl: './plain-frame.html',
  imports: [AlertComponent, TranslatePipe],
  host: { '[attr.title]': 'null' }, // no tooltip
})
export class PlainFrame {
  private readonly base = inject(BaseHelper);
  private readonly multiLingual = inject(MultiLingualService);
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
      'rbtShowLanguageDropdown',
    );
    return {
      ...settings,
      copyright: withYear(settings.txtCopyright),
      hasTopBar: settings.rbtLoginTopBar.toLowerCase() !== 'no',
      isPoweredBy: isKnown && settings.rbtPoweredByCorvaneInfo.toLowerCase() !== 'no',
    };
  });
  protected readonly language = signal(
    this.base._appSessionObject.text(enAppSession.defaultLanguage) || 'en',
  );
  /** The languages to choose from; none when there is no choice. */
  protected readonly languages = computed(() => {
    const offered = this.base._appSessionObject.list(enAppSession.languageMaster);
    const isOffered = this.settings().rbtShowLanguageDropdown.toUpperCase() === 'YES';
    return isOffered && offered.length > 1 ? offered : [];
  });

  protected choose(code: string): void {
    this.language.set(code);
    this.multiLingual
      .changeLanguage(code)
      .catch(() => this.base._alertService.error('SOMETHING_WENT_WRONG'));
  }
}
